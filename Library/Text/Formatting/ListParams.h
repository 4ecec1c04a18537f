// Which list a paragraph belongs to, and where in it.
//
//   empty         no instance, empty identifier, no numbers
//   bound         the instance, its identifier, a number for each level 0 .. level of the item
//   unresolved    as bound, the instance missing: the storage of a page has no document's behind
//                 it yet; Init finds the instance
//
// The identifier says which list it is. The object under it changes when a page's lists move
// into the document, so the storage is asked for it anew. Paragraphs hold the notifying class.
#pragma once

#include "BrevoObjects/FastArray.h"
#include "Interfaces/NotifySource.h"
#include "Text/Formatting/IStyleStorage.h"

class CListParams : public IListParams {
public:
    explicit CListParams(IStyleStorage* storage) : storage(storage) {}
    CListParams(const CListParams&) = delete;
    CListParams& operator=(const CListParams&) = delete;

    bool IsEmpty() const override { return listInstance == nullptr; }
    // Reported even when there is nothing to clean.
    void Clean() override;
    // A list of another storage is copied into this one's when it has none under the identifier.
    void CopyFrom(const IListParams* source) override;
    const IListInstance* GetListInstance() const override;
    void SetListInstance(const IListInstance* instance) override;
    int GetLevelIndex() const override { return realListNumbers.Size() - 1; }
    // The levels that come new get the number -1.
    void SetLevelIndex(int level) override;
    int GetRealListNumber(int level) const override;
    void SetRealListNumber(int level, int number) override;

    // A load is one change.
    void Serialize(Brv::CArchive& archive) override;
    virtual void SendNotifyBeforeChange() {}
    virtual void SendNotifyAfterChange() {}

    // For owners that report the change themselves.
    void CleanWithouNotify();
    void CopyFromWithouNotify(const IListParams* source);
    // As new.
    bool IsPlain() const { return instanceId.IsEmpty() && realListNumbers.IsEmpty(); }
    // Whether both would be stored as the same bytes.
    bool IsEqual(const IListParams* other) const;

    // Finds the instance again after the storage was loaded, bound or saved. A list that is gone
    // leaves empty parameters.
    void Init();
    // For a text that changes its storage.
    void SetStyleStorage(IStyleStorage* newStorage) { storage = newStorage; }

private:
    static constexpr int maximumLevels = 9;
    using CNumbers = Brv::CFastArray<int, maximumLevels>;

    Brv::CPtr<IStyleStorage> storage;
    mutable Brv::CPtr<const IListInstance> listInstance;
    Brv::CUnicodeString instanceId = UndefinedListInstanceId;
    CNumbers realListNumbers;

    void resolveInstance();
    static Brv::CUnicodeString instanceIdOf(const IListParams* params);
    const IListInstance* ownInstance(const IListInstance* instance, const Brv::CUnicodeString& id) const;
};

class CListParamsWithNotify : public CListParams, public CNotifySourceImpl<INotifySource<IListParamsNotification>> {
public:
    using CListParams::CListParams;

    void SendNotifyBeforeChange() override { notifySinks(&IListParamsNotification::NotifyBeforeChange, this); }
    void SendNotifyAfterChange() override { notifySinks(&IListParamsNotification::NotifyAfterChange, this); }
};
