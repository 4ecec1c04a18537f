/*
 * Edits a list of tab stops and calls a hook before and after each edit. The hooks do nothing in
 * the base class; the derived one forwards them to its sinks. Indexes are checked before the first
 * hook, so a bad one is refused before anybody hears of a change. Loading and
 * CopyFromWithoutNotify go round the hooks.
 */
#include "Text/Formatting/TabPositions.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TabPositions";

} // namespace

void CTabPositions::Add(const CTabPos& tab)
{
    // The new tab goes to the end, so both hooks get the count from before the addition.
    const int index = tabs.Size();
    SendNotifyBeforeAdd(index);
    tabs.Add(tab);
    SendNotifyAfterAdd(index);
}

void CTabPositions::DeleteAt(int index)
{
    checked(index);
    SendNotifyBeforeDeleteAt(index);
    tabs.DeleteAt(index);
    SendNotifyAfterDeleteAt(index);
}

void CTabPositions::DeleteAll()
{
    if (tabs.IsEmpty()) {
        return;
    }
    SendNotifyBeforeChangeAll();
    tabs.DeleteAll();
    SendNotifyAfterChangeAll();
}

int CTabPositions::FindTabIndexByStartPosition(int position) const
{
    int nearest = -1;
    for (int i = 0; i < tabs.Size(); i++) {
        // With tabs at 30, 10 and 20 and position 15, index 0 is taken first and then gives way to
        // index 2. Of equal positions the first one stays.
        if (tabs[i].Position >= position && (nearest == -1 || tabs[i].Position < tabs[nearest].Position)) {
            nearest = i;
        }
    }
    return nearest;
}

void CTabPositions::Set(const CTabPos& tab, int index)
{
    checked(index);
    SendNotifyBeforeChange(index);
    tabs[index] = tab;
    SendNotifyAfterChange(index);
}

void CTabPositions::CopyFrom(const ITabPositions* source)
{
    // An equal list causes no notification. The comparison also refuses a null source before any
    // hook has run.
    if (IsEqual(source)) {
        return;
    }
    SendNotifyBeforeChangeAll();
    CopyFromWithoutNotify(source);
    SendNotifyAfterChangeAll();
}

void CTabPositions::CopyFromWithoutNotify(const ITabPositions* source)
{
    Brv::Require(source != nullptr, unitName);
    // Without this, DeleteAll would empty the source before it is read.
    if (source == this) {
        return;
    }
    const int count = source->Count();
    tabs.SetBufferSize(count);
    tabs.DeleteAll();
    for (int i = 0; i < count; i++) {
        tabs.Add(source->Get(i));
    }
}

void CTabPositions::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        // Gives the list its final size, so that the loop below can read into the elements as it
        // writes from them.
        tabs.SetSize(archive.ReadCount(sizeof(CTabPos)));
    } else {
        archive << tabs.Size();
    }
    for (CTabPos& tab : tabs) {
        SerializeTabPos(tab, archive, version);
    }
}

void CTabPositions::SerializeTabPos(CTabPos& tab, Brv::CArchive& archive, int)
{
    archive.SerializeSmallValue(tab.Alignment);
    archive.SerializeSmallValue(tab.Leader);
    archive.Serialize(tab.Position);
}

int CTabPositions::checked(int index) const
{
    Brv::Require(index >= 0 && index < tabs.Size(), unitName);
    return index;
}

bool CTabPositions::IsEqual(const ITabPositions* other) const
{
    Brv::Require(other != nullptr, unitName);
    bool isSame = tabs.Size() == other->Count();
    for (int i = 0; isSame && i < tabs.Size(); i++) {
        isSame = tabs[i] == other->Get(i);
    }
    return isSame;
}
