// The archive form of a page's content.
//
//   version 6 | page rectangle | has styles | styles of the page
//   int32 count | recognized texts
//   int32 count | { type as a small value, page element } ...
//   int32 count | texts of each text block
//   { is there | running title } of the header and of the footer
//
// Each list is ascending by identifier, so that equal content gives equal bytes. What refers to an
// element names it: the elements find each other when all are there.
#include "Text/Content/TextStorage.h"

#include "BrevoObjects/Sorting.h"
#include "Text/Content/Pictures/TextBarcode.h"
#include "Text/Content/Pictures/TextPicture.h"
#include "Text/Content/Tables/TextTable.h"

namespace {

constexpr const wchar_t* unitName = L"Text/TextStorageArchive";

// Orders objects by the identifier that the given method returns. Swap exchanges the pointers
// alone, so the objects stay where the map has them.
template<class T, auto GetIdentifier>
struct CIdentifierComparator {
    bool Predicate(const T* a, const T* b) const { return (a->*GetIdentifier)() < (b->*GetIdentifier)(); }
    void Swap(T*& a, T*& b) const { std::swap(a, b); }
};

using CRecognizedTextComparator = CIdentifierComparator<CRecognizedText, &CRecognizedText::GetId>;
using CPageElementComparator = CIdentifierComparator<CPageElement, &CPageElement::GetPageElementId>;
using CTextsOfTextBlockComparator = CIdentifierComparator<CTextsOfTextBlock, &CTextsOfTextBlock::GetBlockId>;

// Collects bare pointers from the map, sorts them and writes the count, then hands each object to
// the store action. The map keeps the objects alive meanwhile. Its keys are not written, so an
// object has to carry its own identifier in what it serializes.
template<class TComparator, class TKey, class T, class TStore>
void storeSorted(Brv::CArchive& archive, const Brv::CMap<TKey, Brv::CPtr<T>>& map, TStore store)
{
    Brv::CArray<T*> objects;
    ForEachObject(map, [&](T& object) { objects.Add(&object); });
    const TComparator comparator;
    Brv::doQuickSort(objects.Ptr(), objects.Size(), &comparator);
    archive << objects.Size();
    for (T* const object : objects) {
        store(object);
    }
}

// A negative count fails here, before a loop could take it for an empty list and read on from the
// wrong place.
int readCount(Brv::CArchive& archive)
{
    int count = 0;
    archive >> count;
    Brv::Require(count >= 0, unitName);
    return count;
}

// The flag goes first, so that a page without the title costs one value and loading knows whether
// a title follows.
void storeRunningTitle(Brv::CArchive& archive, CRunningTitleText* title)
{
    archive << (title != nullptr);
    if (title != nullptr) {
        title->Serialize(archive);
    }
}

} // namespace

// Loading replaces all the content. The sinks hear of it once while the old content is still there
// and again when the new is complete. Storing returns early and notifies nobody.
void CTextStorage::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(6);
    if (!archive.IsLoading()) {
        store(archive);
        return;
    }
    notifySinks(&ITextStorageNotification::NotifyBeforeLoadFromArchive, this);
    deleteAll();
    load(archive, version);
    notifySinks(&ITextStorageNotification::NotifyAfterLoadFromArchive, this);
}

void CTextStorage::store(Brv::CArchive& archive)
{
    archive << content.PageRect << content.HasStyles;
    // Has to come before the styles are written, as it works on the same style storage.
    keepStandIns();
    content.StyleStorage->Serialize(archive);
    const auto storeObject = [&](Brv::IObject* object) { object->Serialize(archive); };
    storeSorted<CRecognizedTextComparator>(archive, content.RecognizedTexts, storeObject);
    // The type goes ahead of the element, because loading must make an object of the right class
    // before that object can read itself.
    storeSorted<CPageElementComparator>(archive, content.Elements, [&](CPageElement* element) {
        archive.WriteSmallValue(element->GetPageElementType());
        element->Serialize(archive);
    });
    storeSorted<CTextsOfTextBlockComparator>(archive, content.TextsOfBlocks, storeObject);
    storeRunningTitle(archive, content.Header);
    storeRunningTitle(archive, content.Footer);
}

// Reads in the order in which store writes, less what the version lacks. An archive of version 1,
// for example, gives a number to skip, the rectangle, the styles, the recognized texts, the
// elements and the texts of blocks, but no style flag and no running titles.
void CTextStorage::load(Brv::CArchive& archive, int version)
{
    if (version < 2) {
        // Read to get past it: the rectangle stands behind this number.
        int unused = 0;
        archive >> unused;
    }
    archive >> content.PageRect;
    if (version >= 3) {
        archive >> content.HasStyles;
    }
    content.StyleStorage->Serialize(archive);
    loadRecognizedTexts(archive);
    loadElements(archive);
    if (version >= 1) {
        loadTextsOfBlocks(archive);
    } else {
        // Works from the recognized texts and the elements, so both lists must be in the storage
        // by now.
        makeTextsOfBlocks();
    }
    if (version == 4) {
        // Running titles were planned, and never there.
        bool hasHeader = false;
        bool hasFooter = false;
        archive >> hasHeader >> hasFooter;
        // Version 4 has the two flags but no form for a title behind them. If one is set, what
        // follows can't be read.
        if (hasHeader || hasFooter) {
            archive.RaiseBadArchive();
        }
    } else if (version >= 5) {
        content.Header = loadRunningTitle(archive, version);
        content.Footer = loadRunningTitle(archive, version);
    }
    // Comes last, since it goes through the paragraphs of the elements and of both running titles.
    standInForUnknownStyles();
}

void CTextStorage::loadRecognizedTexts(Brv::CArchive& archive)
{
    const int count = readCount(archive);
    for (int i = 0; i < count; i++) {
        const Brv::CPtr<CRecognizedText> text(new CRecognizedText);
        text->Serialize(archive);
        text->Init(pageData);
        enterRecognizedText(text);
    }
}

void CTextStorage::loadElements(Brv::CArchive& archive)
{
    const int count = readCount(archive);
    for (int i = 0; i < count; i++) {
        // The type must be read before the element is made, and the element made before it can
        // read the rest.
        const Brv::CPtr<CPageElement> element = createElement(static_cast<TPageElementType>(archive.ReadSmallValue()));
        element->Serialize(archive);
        enterElement(element);
    }
    // Cells name their content by identifier, and an inner table can come later in the list than
    // its holder. So the check waits until all elements are entered, and it comes before any of
    // them is told to load.
    if (hasTableInItself()) {
        archive.RaiseBadArchive();
    }
    forEachText([](CText& text) { text.RecordLikeStorage(); });
    forEachElement([](CPageElement& element) { element.Load(); });
}

// Whether a table stands in one of its own cells, if only by way of others. Its cell would keep it for ever.
bool CTextStorage::hasTableInItself()
{
    Brv::CArray<CTextTable*> tables;
    forEachElement([&](CPageElement& element) {
        if (element.GetPageElementType() == PET_TABLE) {
            tables.Add(static_cast<CTextTable*>(&element));
        }
    });
    const auto forEachInner = [this](CTextTable* table, auto action) {
        for (int i = 0; i < table->CellCount(); i++) {
            // What the cell gives serves for its identifier alone; the element itself is looked up
            // in the storage. An empty cell, an unknown identifier and an element that is no table
            // all end as null and are passed over.
            const IPageElement* const stub = table->Cell(i)->GetElement();
            IPageElement* const content = stub != nullptr ? GetPageElement(stub->GetPageElementId()) : nullptr;
            if (auto* const inner = dynamic_cast<CTextTable*>(content)) {
                action(inner);
            }
        }
    };
    Brv::CMap<CTextTable*, int> holderCounts;
    for (CTextTable* const table : tables) {
        // Cells are counted, not holders: a table named by two cells of one holder has 2 here, and
        // is counted down twice below.
        forEachInner(table, [&](CTextTable* inner) { holderCounts.GetOrCreateValue(inner)++; });
    }
    // Tables that stand in no other are taken away, then those that stood in them only. A ring stays.
    Brv::CArray<CTextTable*> outerTables;
    for (CTextTable* const table : tables) {
        if (holderCounts.GetFirstPosition(table) == Brv::NotFound) {
            outerTables.Add(table);
        }
    }
    // The list grows while it is walked, so the size is asked anew each time and an index is used.
    // The table is passed by value, which keeps it valid when adding moves the buffer.
    for (int i = 0; i < outerTables.Size(); i++) {
        forEachInner(outerTables[i], [&](CTextTable* inner) {
            if (--holderCounts.Get(inner) == 0) {
                // Taken out at zero, so that in the end an empty map means that no ring was found.
                holderCounts.Delete(inner);
                outerTables.Add(inner);
            }
        });
    }
    return !holderCounts.IsEmpty();
}

Brv::CPtr<CPageElement> CTextStorage::createElement(TPageElementType type)
{
    switch (type) {
    case PET_TEXT:
        return new CText(this);
    case PET_TABLE:
        return new CTextTable(this);
    case PET_PICTURE:
        return new CTextPicture(this);
    case PET_BARCODE:
        return new CTextBarcode(this);
    }
    // A type that is none of these ends here and not in a null, so loadElements uses the result
    // unchecked.
    Brv::InternalError(unitName);
}

void CTextStorage::loadTextsOfBlocks(Brv::CArchive& archive)
{
    const int count = readCount(archive);
    for (int i = 0; i < count; i++) {
        const Brv::CPtr<CTextsOfTextBlock> texts(new CTextsOfTextBlock(this));
        texts->Serialize(archive);
        // The block identifier comes with the record, so the key is known only after reading.
        content.TextsOfBlocks.Set(texts->GetBlockId(), texts);
    }
}

// The oldest pages have one text in each text block.
void CTextStorage::makeTextsOfBlocks()
{
    forEachText([this](CText& text) {
        // Gives the identifier to look for; the object that goes into the record is the storage's
        // own.
        const IRecognizedText* const named = text.GetRecognizedText();
        Brv::Require(named != nullptr, unitName);
        IRecognizedText* const recognizedText = GetRecognizedText(named->GetId());
        Brv::Require(recognizedText != nullptr, unitName);
        const CBlockId block = recognizedText->GetBlockId();
        // A second text in the same block contradicts the form of these pages and fails.
        Brv::Require(GetTextsOfTextBlock(block) == nullptr, unitName);
        content.TextsOfBlocks.Set(block, new CTextsOfTextBlock(this, recognizedText, &text));
    });
}

Brv::CPtr<CRunningTitleText> CTextStorage::loadRunningTitle(Brv::CArchive& archive, int version)
{
    bool isThere = false;
    archive >> isThere;
    if (!isThere) {
        return nullptr;
    }
    const Brv::CPtr<CRunningTitleText> title(new CRunningTitleText(this));
    if (version >= 6) {
        title->Serialize(archive);
    } else {
        // Version 5 stored a bare text in place of a whole title. It is read into the text of one
        // item made for it.
        title->Create()->Text()->Serialize(archive);
    }
    return title;
}
