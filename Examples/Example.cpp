// The library at work: a program has three pages recognized, opens them as one document, edits it, saves
// it and opens it again. It knows interfaces and the names of classes, nothing else.

#include "DocumentFolder.h"
#include "Recognition.h"
#include "UndoHistory.h"

#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Format.h"
#include "Platform/ExecutableEntry.h"
#include "Text/Content/Elements/IDocumentElement.h"
#include "Text/Content/PageTexts/IText.h"
#include "Text/Content/Recognition/IRecognizedCharParams.h"
#include "Text/Document/IDocumentStructure.h"
#include "Text/Formatting/IListHelper.h"
#include "Text/Structure/Sections/IPageSection.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

using namespace Brv;

static void print(const CUnicodeString& line)
{
    std::printf("%s\n", CString(line, 65001).Ptr());
}

static CPtr<IDocumentStructure> open(IDocumentSupplier& supplier)
{
    return CreateObject<IDocumentStructureCreator>(L"Text.DocumentStructureCreator")->CreateStructureRW(&supplier);
}

// The only main text of the document.
static IDocumentStream* mainTextOf(IDocumentStructure* document)
{
    return document->Item(0)->GetMainText()->DocumentStream();
}

static ITextParagraph* paragraphOf(IDocumentStreamObject* object)
{
    return CheckedCast<ITextParagraph>(object->GetElement());
}

// Has the pages recognized, and leads the main text of the document through theirs.
static void scan(CDocumentFolder& folder, const std::vector<std::vector<const wchar_t*>>& pages)
{
    for (std::size_t i = 0; i < pages.size(); i++) {
        folder.AddPage();
    }
    const CPtr<IDocumentStructure> document = open(folder);
    document->BuildStructure(DSM_Building);
    IDocumentStream* const mainText = document->AddNewSection()->CreateMainText()->DocumentStream();
    for (int i = 0; i < document->Pages()->Count(); i++) {
        IPage* const page = document->Pages()->Page(i);
        document->LoadPage(page);
        const IPageStream* const stream = AddRecognizedText(page, pages[i]);
        mainText->AddPageStream(page->GetId(), stream->GetId(), stream->GetTextOrientation(),
            page->GetStructureRW()->Item(0)->GetId());
    }

    // The first paragraph of the second page goes on with the last one of the first page.
    document->BuildStructure(DSM_Ordinary);
    IDocumentStream* const stream = mainTextOf(document);
    const CPtr<IDocumentStreamObject> secondPage = stream->FindFirstObjectOnPage(document->Pages()->Page(1));
    ITextParagraph* const cutParagraph = paragraphOf(stream->Prev(secondPage));
    cutParagraph->Delete(cutParagraph->Length(), 1);

    document->SaveAllChanges();
    document->UnloadAllPages();
}

// Bold words stand between stars.
static CUnicodeString textWithStars(const ITextParagraph* paragraph)
{
    CUnicodeString text;
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    for (int start = 0, end = 0; start < paragraph->Length(); start = end) {
        end = std::min(paragraph->NextGroup(start, 0, FF_BOLD), paragraph->Length());
        paragraph->GetCharParams(start, params);
        const CUnicodeString star = params->FontFormatting()->IsBold(FMM_EDITABLE) ? L"*" : L"";
        text += star + paragraph->Text().Mid(start, end - start) + star;
    }
    return text;
}

// "  2-3  1. Put the pages into the feeder."
static void printObject(IDocumentStreamObject* object)
{
    ITextParagraph* const paragraph = paragraphOf(object);
    CUnicodeString pages = UnicodeStr(object->Page(0)->GetId(), 10);
    if (object->PageCount() > 1) {
        pages += L"-" + UnicodeStr(object->Page(object->PageCount() - 1)->GetId(), 10);
    }
    const CUnicodeString number = CreateObject<IListHelper>(L"Text.ListHelper")->FormatListParams(paragraph->ListParams());
    const CUnicodeString text = textWithStars(paragraph);
    print(Format(L"  %-4s %s%s%s", pages.Ptr(), number.Ptr(), number.IsEmpty() ? L"" : L" ", text.Ptr()));
}

// Where the first letter of the page stands on its image. Recognition is kept with the text.
static void printFirstLetter(IDocumentStructure* document, IPage* page)
{
    const CPtr<IDocumentStreamObject> object = mainTextOf(document)->FindFirstObjectOnPage(page);
    const CPtr<IRecognizedCharParams> letter = CreateObject<IRecognizedCharParams>(L"Text.RecognizedCharParams");
    paragraphOf(object)->GetRecognizedCharParams(0, letter);
    print(Format(L"Page %u begins at %d, %d of its image", page->GetId(), letter->GetRect().left, letter->GetRect().top));
}

// The whole main text. When pages are loaded automatically, only those that are needed are in memory.
static void printMainText(IDocumentStructure* document)
{
    IDocumentStream* const mainText = mainTextOf(document);
    for (CPtr<IDocumentStreamObject> object = mainText->First(); object != nullptr; object = mainText->Next(object)) {
        printObject(object);
        if (document->GetLoadMode() == DSM_AutoLoading) {
            document->UnloadUnusedPages();
        }
    }
}

// A list with the numbers "1.", "2."... Styles and lists belong to the document.
static const IListInstance* makeList(IDocumentStructure* document)
{
    IGlobalStyleStorage* const styles = document->GlobalStyleStorageRW();
    IListTemplate* const numbers = styles->CreateListTemplate();
    IListLevel* const level = numbers->AddLevel();
    level->SetNumberingStyle(NS_DECIMAL);
    level->SetTemplateText(L"%0.");
    IListInstance* const list = styles->CreateListInstance();
    list->SetListTemplate(numbers);
    return list;
}

// Characters have their formatting from font styles, and those belong to a paragraph style.
static void makeBold(IDocumentStructure* document, ITextParagraph* paragraph, int position, int count)
{
    const IParagraphStyle* const style = document->GlobalStyleStorageRW()->CreateParagraphStyle();
    paragraph->SetParagraphStyle(style);
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    params->SetFontStyle(style->BaseFont());
    paragraph->SetCharParams(0, paragraph->Length(), params, CPF_FontStyle, 0, false);

    params->FontFormatting()->SetBold(true, FMM_ALL);
    paragraph->SetCharParams(position, count, params, 0, FF_BOLD, false);
}

int BrevoMain(int, wchar_t**)
{
    // 1. Load the library. From now on its classes can be created by name.
    const CUnicodeString programFolder = FileSystem::GetDrivePath(FileSystem::GetEXEFileName());
    LoadModule(FileSystem::Merge(programFolder, L"libDocumentModel.so"));

    // 2. Have the pages recognized into an empty folder.
    const CUnicodeString path = FileSystem::Merge(programFolder, L"Example.document");
    std::filesystem::remove_all(FileSystem::NativePath(path).Ptr());
    std::filesystem::create_directory(FileSystem::NativePath(path).Ptr());
    CDocumentFolder folder(path);
    scan(folder, {
        { L"Scanning a book", L"Put the book on the glass and " },
        { L"then close the lid, always gently.", L"Press the button.", L"Open the lid." },
        { L"Turn the page.", L"All pages are one document now." },
    });

    // 3. Read them as one text. Pages are loaded on the way.
    const CPtr<IDocumentStructure> document = open(folder);
    document->BuildStructure(DSM_AutoLoading);
    print(L"Three pages, read as one text");
    printMainText(document);

    // 4. Edit it. Each change is recorded by the undo history that the pages get.
    document->BuildStructure(DSM_Ordinary);
    const CPtr<CUndoHistory> history(new CUndoHistory);
    for (int i = 0; i < document->Pages()->Count(); i++) {
        document->LoadPage(document->Pages()->Page(i));
        history->Add(document->Pages()->Page(i));
    }
    IDocumentStream* const mainText = mainTextOf(document);
    print(L"Numbering the steps");
    CPtr<IDocumentStreamObject> object = mainText->Next(mainText->First());
    const IListInstance* const list = makeList(document);
    for (int number = 1; number <= 4; number++) {
        IListParams* const params = paragraphOf(object)->ListParams();
        params->SetListInstance(list);
        params->SetLevelIndex(0);
        params->SetRealListNumber(0, number);
        printObject(object);
        object = mainText->Next(object);
    }
    print(L"Making a word bold");
    object = mainText->Next(mainText->First());
    makeBold(document, paragraphOf(object), 50, 6);
    printObject(object);
    print(L"Shortening the one that crosses a page break");
    {
        const CUndoStackGroup command(history);
        paragraphOf(object)->Delete(25, 31);
    }
    printObject(object);
    print(L"Undoing that");
    history->Undo();
    printObject(object);

    // 5. Save it. The history keeps its pages in memory until it ends.
    history->End();
    document->SaveAllChanges();

    // 6. Open it again, as another program would.
    CDocumentFolder sameFolder(path);
    const CPtr<IDocumentStructure> reopened = open(sameFolder);
    reopened->BuildStructure(DSM_AutoLoading);
    print(L"Read back from " + FileSystem::GetNameExt(path));
    printMainText(reopened);
    printFirstLetter(reopened, reopened->Pages()->Page(2));
    return 0;
}
