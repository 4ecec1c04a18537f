// A paragraph's place in a list: the list, the level of the item, and its number at each level
// down to that one.
#pragma once

#include "Text/Formatting/IListTemplate.h"

class IListParams : public virtual Brv::IObject {
public:
    virtual bool IsEmpty() const = 0;
    virtual void Clean() = 0;
    virtual void CopyFrom(const IListParams* source) = 0;
    virtual const IListInstance* GetListInstance() const = 0;
    virtual void SetListInstance(const IListInstance* instance) = 0;
    // 0 to 8, or -1 for a paragraph that is no list item.
    virtual int GetLevelIndex() const = 0;
    virtual void SetLevelIndex(int level) = 0;
    virtual int GetRealListNumber(int level) const = 0;
    virtual void SetRealListNumber(int level, int number) = 0;
};

class IListParamsNotification {
public:
    virtual void NotifyBeforeChange(IListParams*) {}
    virtual void NotifyAfterChange(IListParams*) {}

protected:
    ~IListParamsNotification() = default;
};

// The list settings that a paragraph style can carry.
class IListStyleParams : public virtual Brv::IObject {
public:
    virtual bool IsEmpty() const = 0;
    virtual void Clean() = 0;
    virtual Brv::CUnicodeString GetListTemplateId() const = 0;
    virtual void SetListTemplate(const IListTemplate* listTemplate) = 0;
    virtual int GetLevelIndex() const = 0;
    virtual void SetLevelIndex(int level) = 0;
};
