// The tab stops of a paragraph, in the order in which they were added.
#pragma once

#include "BrevoObjects/Object.h"

// The engine gives the two settings their meaning.
struct CTabPos {
    int Alignment = 0;
    int Leader = 0;
    int Position = -1;

    bool operator==(const CTabPos&) const = default;
};

class ITabPositions : public virtual Brv::IObject {
public:
    virtual void CopyFrom(const ITabPositions* source) = 0;
    virtual int Count() const = 0;
    virtual const CTabPos& Get(int index) const = 0;
    virtual void Add(const CTabPos& tab) = 0;
    virtual void DeleteAt(int index) = 0;
    virtual void DeleteAll() = 0;
    // The nearest stop at or behind the position, or -1.
    virtual int FindTabIndexByStartPosition(int position) const = 0;
    virtual void Set(const CTabPos& tab, int index) = 0;
};

// The int is the index of the stop concerned.
class ITabPositionsNotification {
public:
    virtual void NotifyBeforeAdd(ITabPositions*, int) {}
    virtual void NotifyAfterAdd(ITabPositions*, int) {}
    virtual void NotifyBeforeDeleteAt(ITabPositions*, int) {}
    virtual void NotifyAfterDeleteAt(ITabPositions*, int) {}
    virtual void NotifyBeforeChangeAll(ITabPositions*) {}
    virtual void NotifyAfterChangeAll(ITabPositions*) {}
    virtual void NotifyBeforeChange(ITabPositions*, int) {}
    virtual void NotifyAfterChange(ITabPositions*, int) {}

protected:
    ~ITabPositionsNotification() = default;
};
