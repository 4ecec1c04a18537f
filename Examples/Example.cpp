// The library at work: a program loads it, writes a text, edits it with a listener and undo,
// saves it and reads it back. It knows interfaces and the names of classes, nothing else.

#include "UndoHistory.h"

#include "Interfaces/NotifySource.h"
#include "Interfaces/Undoable.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"
#include "Platform/ExecutableEntry.h"
#include "Text/Formatting/IListHelper.h"
#include "Text/Model/IAbstractText.h"

#include <algorithm>
#include <cstdio>

using namespace Brv;

static void print(const CUnicodeString& line)
{
    std::printf("%s\n", CString(line, 65001).Ptr());
}

static bool isBold(const IAbstractTextParagraph* paragraph, int position)
{
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    paragraph->GetCharParams(position, params);
    return params->FontFormatting()->IsBold(FMM_EDITABLE);
}

// A list item as one line, with *bold* characters and each link behind those that carry it.
static void printItem(const IAbstractTextParagraph* paragraph)
{
    CUnicodeString line;
    // The library keeps lengths and leaves their unit to its clients: here it is one space.
    for (int i = 0; i < paragraph->ParagraphParams()->GetLeftIndent(); i++) {
        line += L' ';
    }
    line += CreateObject<IListHelper>(L"Text.ListHelper")->FormatListParams(paragraph->ListParams()) + L" ";
    for (int from = 0; from < paragraph->Length();) {
        const int to = std::min(paragraph->NextGroup(from, CPF_Hyperlink, FF_BOLD), paragraph->Length());
        const CUnicodeString part = paragraph->Text().Mid(from, to - from);
        line += isBold(paragraph, from) ? L"*" + part + L"*" : part;
        const CPtr<IHyperlink> link = paragraph->GetHyperlink(from);
        if (link != nullptr) {
            line += L" <" + link->GetTarget() + L">";
        }
        from = to;
    }
    print(line);
}

static void load(IAbstractText* text, const CUnicodeString& path)
{
    CFile file(path, CFile::ReadExisting);
    CArchive archive(&file, CArchive::Loading, 4096);
    archive >> *text;
}

// Each character takes the font and the language of the one before it.
static void type(IAbstractTextParagraph* paragraph, const CUnicodeString& content)
{
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    for (int i = 0; i < content.Length(); i++) {
        paragraph->GetCharParamsForInsert(paragraph->Length(), params);
        paragraph->Insert(paragraph->Length(), content[i], params);
    }
}

// A new item after the last one, which gives it its style and its list.
static IAbstractTextParagraph* addItem(IAbstractText* text)
{
    IAbstractTextParagraph* const last = text->Item(text->Count() - 1);
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    last->GetCharParamsForInsert(last->Length(), params);
    IAbstractTextParagraph* const item = last->InsertParagraphBreak(last->Length(), params);
    item->ListParams()->SetRealListNumber(0, text->Count());
    return item;
}

static void makeBold(IAbstractTextParagraph* paragraph, int from, int count)
{
    const CPtr<ICharParams> params = CreateObject<ICharParams>(L"Text::CharParams");
    paragraph->GetCharParams(from, params);
    params->FontFormatting()->SetBold(true, FMM_ALL);
    // The masks say what is set: of the parameters nothing, of the font its weight.
    paragraph->SetCharParams(from, count, params, 0, FF_BOLD, false);
}

// Prints each paragraph that changes. A listener overrides only what it wants to hear of.
class CChangePrinter : public ITextNotification {
public:
    // Other characters.
    void NotifyAfterParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* paragraph, int, int, int) override
    {
        printItem(paragraph);
    }
    // The same characters with other parameters.
    void NotifyAfterParagraphRangeChange(IAbstractText*, IAbstractTextParagraph* paragraph, int, int) override
    {
        printItem(paragraph);
    }
};

int BrevoMain(int, wchar_t**)
{
    // 1. Load the library. From now on its classes can be created by name.
    const CUnicodeString folder = FileSystem::GetDrivePath(FileSystem::GetEXEFileName());
    LoadModule(FileSystem::Merge(folder, L"libDocumentModel.so"));

    // 2. Write a text. The template brings the styles, the list and a first, empty item.
    const CPtr<IAbstractText> text = CreateObject<IAbstractText>(L"Text::AbstractText");
    load(text, FileSystem::Merge(folder, L"Example.template"));
    type(text->Item(0), L"Scan all pages.");
    type(addItem(text), L"Read the manual.");

    // 3. Watch it. The history records every change from now on; the listener hears of each, and
    // of those that are taken back. An object is asked for its further interfaces by a cast.
    const CPtr<CUndoHistory> history(new CUndoHistory);
    IUndoable* const undoable = CheckedCast<IUndoable>(text);
    undoable->AttachUndoStack(history);
    CChangePrinter printer;
    const auto* const source = CheckedCast<INotifySource<ITextNotification>>(text);
    source->Advise(&printer, 0);

    // 4. Edit it.
    print(L"Making a word bold");
    makeBold(text->Item(0), 5, 3);
    print(L"Linking the manual");
    const CPtr<IHyperlink> link = CreateObject<IHyperlink>(L"Text::Hyperlink");
    link->SetTarget(L"https://example.com/manual");
    link->SetScheme(HS_HTTPS);
    text->Item(1)->SetHyperlink(9, 6, link);
    print(L"Shortening both items");
    history->BeginGroup();
    text->Item(0)->Delete(4, 10);
    text->Item(1)->Delete(4, 11);
    history->EndGroup();
    print(L"Undoing that in one step");
    history->Undo();

    source->Unadvise(&printer);
    // The text holds the history and its events hold the text: one side must let go.
    undoable->AttachUndoStack(nullptr);

    // 5. Save it. An archive writes objects into any file.
    const CUnicodeString path = FileSystem::Merge(folder, L"Example.text");
    {
        CFile file(path, CFile::WriteEmptied);
        CArchive archive(&file, CArchive::Storing, 4096);
        archive << *text;
        archive.Close();
        file.Close();
    }

    // 6. Read it back into a new object.
    const CPtr<IAbstractText> reopened = CreateObject<IAbstractText>(L"Text::AbstractText");
    load(reopened, path);
    print(L"Read back from " + FileSystem::GetNameExt(path));
    for (int i = 0; i < reopened->Count(); i++) {
        printItem(reopened->Item(i));
    }
    return 0;
}
