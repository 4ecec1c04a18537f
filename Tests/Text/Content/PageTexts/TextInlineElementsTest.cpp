/*
 * Checks that an inline element has only the data that belongs to its current type, and that
 * elements and entry field parameters come back from an archive as they were stored. The archive
 * test stores one element of each type and reads them in the same order. The last test cuts a
 * current record down to an older form by hand.
 */
#include "Text/Content/PageTexts/TextInlineElements.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/Golden.h"
#include "Support/Styles.h"
#include "Text/Content/TextStorage.h"

#include <gtest/gtest.h>

namespace {

const auto pictureId = Testing::MakeId<CPageElementId>(L"{62096102-C646-11D2-9690-008048D53AE3}");

using CElementPtr = Brv::CPtr<CTextInlineElement>;

CElementPtr makeElement(TTextInlineElementType type)
{
    const CElementPtr element(new CTextInlineElement);
    element->SetType(type);
    return element;
}

// One element of each type.
Testing::CBytes storedElements()
{
    const CElementPtr picture = makeElement(TIE_PICTURE);
    picture->SetPicturePageElementId(pictureId);
    const CElementPtr field = makeElement(TIE_ENTRY_FIELD);
    // The numbers 3 to 6 differ from each other, so values swapped in the record would show.
    field->EntryFieldParams()->SetUnderlineType(static_cast<TEntryFieldUnderlineType>(3));
    field->EntryFieldParams()->SetStartPos(4);
    field->EntryFieldParams()->SetLength(5);
    const CElementPtr mark = makeElement(TIE_CHECK_MARK);
    mark->CheckMarkParams()->SetSize(6);
    return Testing::StoreWith([&](Brv::CArchive& archive) { archive << picture << field << mark; });
}

} // namespace

TEST(TextInlineElements, HaveTheDataOfTheirType)
{
    const Brv::CPtr<CTextStorage> page(new CTextStorage);
    page->Init(1, nullptr);
    IPageElement* const picture = page->CreatePicture(DocumentProcessing::CBlockId());
    CTextInlineElement element;
    EXPECT_EQ(element.GetType(), TIE_PICTURE);
    EXPECT_TRUE(element.GetPicturePageElementId().IsNull());
    element.SetPicturePageElementId(picture->GetPageElementId());
    // The element holds just the id. Until it has a storage to look the id up in, there is no
    // picture to return.
    EXPECT_EQ(element.GetPictureElement(), nullptr);
    element.SetTextStorage(page->Link());
    EXPECT_EQ(element.GetPictureElement(), picture);

    element.SetType(TIE_ENTRY_FIELD);
    ASSERT_NE(element.EntryFieldParams(), nullptr);
    EXPECT_EQ(element.EntryFieldParams()->GetStartPos(), -1);
    EXPECT_EQ(element.EntryFieldParams()->GetLength(), -1);
    EXPECT_EQ(element.CheckMarkParams(), nullptr);
    // An entry field takes a picture id without complaint, but no picture is found by it, and the
    // id is null after the next change of type.
    element.SetPicturePageElementId(picture->GetPageElementId());
    EXPECT_EQ(element.GetPictureElement(), nullptr);

    element.SetType(TIE_CHECK_MARK);
    EXPECT_EQ(element.EntryFieldParams(), nullptr);
    ASSERT_NE(element.CheckMarkParams(), nullptr);
    EXPECT_EQ(element.CheckMarkParams()->GetSize(), -1);
    EXPECT_TRUE(element.GetPicturePageElementId().IsNull());

    EXPECT_INTERNAL_ERROR_IN(element.SetType(static_cast<TTextInlineElementType>(3)), L"Text/TextInlineElements");
}

TEST(TextInlineElements, SurviveArchives)
{
    const Testing::CBytes bytes = storedElements();
    Testing::ExpectGolden("InlineElements", bytes);
    CElementPtr picture;
    CElementPtr field;
    CElementPtr mark;
    // Shared by the plain reading and the damaged one. It must read in the order in which
    // storedElements writes.
    const auto load = [&](Brv::CArchive& archive) { archive >> picture >> field >> mark; };
    Testing::LoadWith(bytes, load);
    EXPECT_TRUE(picture->GetPicturePageElementId() == pictureId);
    EXPECT_EQ(field->EntryFieldParams()->GetUnderlineType(), 3);
    EXPECT_EQ(field->EntryFieldParams()->GetStartPos(), 4);
    EXPECT_EQ(field->EntryFieldParams()->GetLength(), 5);
    EXPECT_EQ(mark->CheckMarkParams()->GetSize(), 6);
    Testing::ExpectSurvivesDamage(bytes, load);
}

TEST(TextInlineElements, ReadEntryFieldsWithoutStart)
{
    CEntryFieldParams params;
    params.SetLength(5);
    // Version, underline type, start and length.
    Testing::CBytes bytes = Testing::StoredBytes(params);
    bytes[0] = 0;
    // Version and underline type take one byte each, so the four bytes of the start are 2 to 5.
    // Cutting them out leaves version 0, the type and the length 5.
    bytes.erase(bytes.begin() + 2, bytes.begin() + 6);
    // Values unlike the expected ones, so the reading itself has to set the start back to -1 and
    // the length to 5.
    params.SetStartPos(4);
    params.SetLength(0);
    Testing::LoadBytes(bytes, params);
    EXPECT_EQ(params.GetStartPos(), -1);
    EXPECT_EQ(params.GetLength(), 5);
}
