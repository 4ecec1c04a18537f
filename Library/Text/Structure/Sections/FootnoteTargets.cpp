/*
 * Keeps the map from targets to footnotes in step with the set that each footnote carries. Link
 * and Unlink change both sides; Add builds the map from the sets, and Delete takes entries out of
 * the map alone.
 */
#include "Text/Structure/Sections/FootnoteTargets.h"

using Brv::CPtr;
using Brv::CUnicodeString;

namespace {

// The action runs while a set is being walked, so it must not delete from the set of the footnote
// it is given.
template<class TAction>
void forEachTarget(IFootnotes* footnotes, TAction action)
{
    for (int i = 0; i < footnotes->Count(); i++) {
        IFootnote* const footnote = footnotes->Item(i);
        const Brv::CHashTable<CUnicodeString>& targets = footnote->Params()->GetTargets();
        for (int k = targets.GetFirstPosition(); k != Brv::NotFound; k = targets.GetNextPosition(k)) {
            action(targets.GetValue(k), footnote);
        }
    }
}

} // namespace

IFootnote* CFootnoteTargets::Find(const CUnicodeString& target) const
{
    CPtr<IFootnote> footnote;
    footnotes.Lookup(target, footnote);
    return footnote;
}

void CFootnoteTargets::GetAll(Brv::CArray<CUnicodeString>& targets) const
{
    targets.DeleteAll();
    for (int i = footnotes.GetFirstPosition(); i != Brv::NotFound; i = footnotes.GetNextPosition(i)) {
        targets.Add(footnotes.GetKey(i));
    }
}

void CFootnoteTargets::Link(const CUnicodeString& target, IFootnote* footnote)
{
    // Looked up before the map changes, and held because the map may give up the last reference to
    // it.
    const CPtr<IFootnote> former(Find(target));
    footnote->Params()->GetTargets().Set(target);
    footnotes.Set(target, footnote);
    // Linking a target to the same footnote again must not remove what was just set.
    if (former != nullptr && former != footnote) {
        // Else the target could lead there again when it is loaded next time.
        former->Params()->GetTargets().Delete(target);
    }
}

bool CFootnoteTargets::Unlink(const CUnicodeString& target)
{
    const CPtr<IFootnote> footnote(Find(target));
    if (footnote == nullptr) {
        return false;
    }
    footnotes.Delete(target);
    footnote->Params()->GetTargets().Delete(target);
    return true;
}

void CFootnoteTargets::Add(IFootnotes* added)
{
    forEachTarget(added, [this](const CUnicodeString& target, IFootnote* footnote) { Link(target, footnote); });
}

void CFootnoteTargets::Delete(IFootnotes* deleted)
{
    // The footnotes keep their own sets, so Add can link them again later.
    forEachTarget(deleted, [this](const CUnicodeString& target, IFootnote*) { footnotes.Delete(target); });
}
