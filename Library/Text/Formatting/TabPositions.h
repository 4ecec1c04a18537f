// The tab stops of a paragraph, in the order in which they were added: positions don't sort
// them. Paragraphs hold the notifying class.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/NotifySource.h"
#include "Text/Formatting/ITabPositions.h"

// The list itself, which tells nobody of its edits: the hooks are empty until a derived class
// overrides them. An override of a "before" hook still sees the old list, and one of an "after"
// hook the new one.
class CTabPositions : public ITabPositions {
public:
    void CopyFrom(const ITabPositions* source) override;
    int Count() const override { return tabs.Size(); }
    // The reference points into the list's own array, so don't hold it across an edit.
    const CTabPos& Get(int index) const override { return tabs[checked(index)]; }
    void Add(const CTabPos& tab) override;
    void DeleteAt(int index) override;
    void DeleteAll() override;
    // Gives the index of the nearest tab at or behind the position, or -1 if there is none. It
    // looks at all tabs, since they are unsorted.
    int FindTabIndexByStartPosition(int position) const override;
    void Set(const CTabPos& tab, int index) override;

    // Loads are silent: the paragraph reports them.
    void Serialize(Brv::CArchive& archive) override;
    // Here the index equals Count(), as the tab is still to come. After a deletion the index is
    // that of a tab that is no longer there.
    virtual void SendNotifyBeforeAdd(int /*index*/) {}
    virtual void SendNotifyAfterAdd(int /*index*/) {}
    virtual void SendNotifyBeforeDeleteAt(int /*index*/) {}
    virtual void SendNotifyAfterDeleteAt(int /*index*/) {}
    virtual void SendNotifyBeforeChangeAll() {}
    virtual void SendNotifyAfterChangeAll() {}
    virtual void SendNotifyBeforeChange(int /*index*/) {}
    virtual void SendNotifyAfterChange(int /*index*/) {}

    // For owners that report the change themselves.
    void CopyFromWithoutNotify(const ITabPositions* source);
    // Order counts: the same tabs added in another sequence make a different list.
    bool IsEqual(const ITabPositions* other) const;
    static void SerializeTabPos(CTabPos& tab, Brv::CArchive& archive, int version);

private:
    Brv::CArray<CTabPos> tabs;

    int checked(int index) const;
};

// Forwards each hook to the sinks, with itself as the source. Objects can't be copied; CopyFrom
// carries over the tabs alone and leaves the sinks of both sides as they are.
class CTabPositionsWithNotify : public CTabPositions, public CNotifySourceImpl<INotifySource<ITabPositionsNotification>> {
public:
    CTabPositionsWithNotify() = default;
    CTabPositionsWithNotify(const CTabPositionsWithNotify&) = delete;
    CTabPositionsWithNotify& operator=(const CTabPositionsWithNotify&) = delete;

    void SendNotifyBeforeAdd(int index) override { notifySinks(&TSink::NotifyBeforeAdd, this, index); }
    void SendNotifyAfterAdd(int index) override { notifySinks(&TSink::NotifyAfterAdd, this, index); }
    void SendNotifyBeforeDeleteAt(int index) override { notifySinks(&TSink::NotifyBeforeDeleteAt, this, index); }
    void SendNotifyAfterDeleteAt(int index) override { notifySinks(&TSink::NotifyAfterDeleteAt, this, index); }
    void SendNotifyBeforeChangeAll() override { notifySinks(&TSink::NotifyBeforeChangeAll, this); }
    void SendNotifyAfterChangeAll() override { notifySinks(&TSink::NotifyAfterChangeAll, this); }
    void SendNotifyBeforeChange(int index) override { notifySinks(&TSink::NotifyBeforeChange, this, index); }
    void SendNotifyAfterChange(int index) override { notifySinks(&TSink::NotifyAfterChange, this, index); }
};
