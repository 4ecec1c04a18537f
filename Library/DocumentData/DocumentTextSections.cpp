#include "DocumentData/DocumentTextSections.h"

#include "Interfaces/RecordHelpers.h"

namespace OldText {

namespace {

constexpr const wchar_t* unitName = L"DocumentData/DocumentSectionsImpl";

// Asks each item once, first the one that had the last answer.
template<class TItem, class TFind>
IDocumentTextStream* findFromLast(const Brv::CObjectArray<TItem>& items, int& lastFound, TFind find)
{
    for (int i = 0; i < items.Size(); i++) {
        const int index = (lastFound + i) % items.Size();
        IDocumentTextStream* const stream = find(items[index].Ptr());
        if (stream != nullptr) {
            lastFound = index;
            return stream;
        }
    }
    return nullptr;
}

Brv::CUnicodeString findPaired(const Brv::CMap<Brv::CUnicodeString, CPairedParagraphWithStyleId>& pairs,
    const Brv::CUnicodeString& id, int* styleId)
{
    CPairedParagraphWithStyleId paired;
    if (pairs.Lookup(id, paired) && styleId != nullptr) {
        *styleId = paired.StyleId;
    }
    return paired.Paragraph;
}

} // namespace

void CPairedParagraphWithStyleId::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(Paragraph);
    archive.Serialize(StyleId);
}

int CDocumentTextStreamImpl::FindParagraphIndexById(const Brv::CUnicodeString& id) const
{
    for (int i = 0; i < paragraphIds.Size(); i++) {
        if (paragraphIds[i] == id) {
            return i;
        }
    }
    return -1;
}

Brv::CUnicodeString CDocumentTextStreamImpl::GetPreviousCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const
{
    return findPaired(pairsBySecond, id, styleId);
}

Brv::CUnicodeString CDocumentTextStreamImpl::GetNextCarriedParagraph(const Brv::CUnicodeString& id, int* styleId) const
{
    return findPaired(pairsByFirst, id, styleId);
}

void CDocumentTextStreamImpl::GetAllCarriedParagraphPairs(Brv::CArray<CParagraphPair>& pairs) const
{
    pairs.DeleteAll();
    for (int i = pairsByFirst.GetFirstPosition(); i != Brv::NotFound; i = pairsByFirst.GetNextPosition(i)) {
        const CPairedParagraphWithStyleId& paired = pairsByFirst.GetValue(i);
        pairs.Add({ pairsByFirst.GetKey(i), paired.Paragraph, paired.StyleId });
    }
}

void CDocumentTextStreamImpl::SetCarriedParagraphPair(const CParagraphPair& pair)
{
    Brv::Require(!pair.First.IsEmpty() && !pair.Second.IsEmpty() && pair.First != pair.Second, unitName);
    const Brv::CUnicodeString oldSecond = GetNextCarriedParagraph(pair.First, nullptr);
    const Brv::CUnicodeString oldFirst = GetPreviousCarriedParagraph(pair.Second, nullptr);
    pairsBySecond.Delete(oldSecond);
    pairsByFirst.Delete(oldFirst);
    pairsByFirst.Set(pair.First, { pair.Second, pair.StyleId });
    pairsBySecond.Set(pair.Second, { pair.First, pair.StyleId });
}

void CDocumentTextStreamImpl::DeleteAllCarriedParagraphPairs()
{
    pairsBySecond.DeleteAll();
    pairsByFirst.DeleteAll();
}

void CDocumentTextStreamImpl::DeleteCarriedParagraphPair(const Brv::CUnicodeString& first, const Brv::CUnicodeString& second)
{
    Brv::Require(!first.IsEmpty() && !second.IsEmpty(), unitName);
    if (GetNextCarriedParagraph(first, nullptr) == second) {
        pairsByFirst.Delete(first);
        pairsBySecond.Delete(second);
    }
}

void CDocumentTextStreamImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(2);
    archive.SerializeSmallValue(role);
    archive.SerializeSmallValue(runningTitleId);
    if (version == 0) {
        runningTitleId = 0;
    }
    archive.Serialize(paragraphIds);
    archive.Serialize(pairsBySecond);
    if (archive.IsLoading()) {
        pairsByFirst.DeleteAll();
        for (int i = pairsBySecond.GetFirstPosition(); i != Brv::NotFound; i = pairsBySecond.GetNextPosition(i)) {
            const CPairedParagraphWithStyleId& paired = pairsBySecond.GetValue(i);
            pairsByFirst.Set(paired.Paragraph, { pairsBySecond.GetKey(i), paired.StyleId });
        }
    }
    if (version >= 2) {
        archive.Serialize(prevParagraphId);
        archive.Serialize(nextParagraphId);
    } else {
        prevParagraphId = {};
        nextParagraphId = {};
    }
}

IDocumentTextStream* CDocumentTextSectionImpl::FindStreamByParagraphId(const Brv::CUnicodeString& id)
{
    return findFromLast(items, lastFound, [&](CDocumentTextStreamImpl* stream) {
        return stream->FindParagraphIndexById(id) != -1 ? stream : nullptr;
    });
}

void CDocumentTextSectionImpl::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    SerializeObjectArray(items, archive);
    if (version >= 1) {
        SerializeAttributes(archive, *this);
    } else {
        ChangeAttributes(~0u, 0);
    }
}

void CDocumentTextSectionsImpl::DeleteAll()
{
    items.DeleteAll();
    lastFound = 0;
}

IDocumentTextStream* CDocumentTextSectionsImpl::FindStreamByParagraphId(const Brv::CUnicodeString& id)
{
    return findFromLast(items, lastFound, [&](CDocumentTextSectionImpl* section) { return section->FindStreamByParagraphId(id); });
}

void CDocumentTextSectionsImpl::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        lastFound = 0;
    }
    SerializeObjectArray(items, archive);
}

} // namespace OldText
