// The library at work: a program loads it, creates objects by class name, edits them with
// notification and undo, saves them and reads them back.

#include "DocumentNotes.h"
#include "UndoHistory.h"

#include "Interfaces/IScalarProperty.h"
#include "ObjectLibrary/File.h"
#include "ObjectLibrary/FileSystem.h"
#include "ObjectLibrary/Format.h"
#include "Platform/ExecutableEntry.h"

#include <cstdio>

using namespace Brv;

// The class name is all that a program needs to know of a value's class.
template<class T>
static CPtr<IObject> createValue(const wchar_t* className, T value)
{
    const CPtr<IScalarProperty<T>> property = CreateObject<IScalarProperty<T>>(className);
    property->Set(value);
    return property;
}

static CPtr<IObject> createText(const CUnicodeString& text)
{
    return createValue(L"Properties.StringProperty", text);
}

static CPtr<IObject> createNumber(int number)
{
    return createValue(L"Properties.IntProperty", number);
}

static void print(const CUnicodeString& line)
{
    std::printf("%s\n", CString(line, 65001).Ptr());
}

// Values are recognised by their interfaces; a set can hold further sets.
static void printProperties(const IPropertySet* set, const CUnicodeString& indent)
{
    CArray<CUnicodeString> names;
    set->GetPropertyNames(names);
    for (const CUnicodeString& name : names) {
        const IObject* const value = set->GetProperty(name);
        if (const auto* const number = dynamic_cast<const IScalarProperty<int>*>(value)) {
            print(indent + name + L": " + UnicodeStr(number->Get(), 10));
        } else if (const auto* const text = dynamic_cast<const IScalarProperty<CUnicodeString>*>(value)) {
            print(indent + name + L": " + text->Get());
        } else if (const auto* const nested = dynamic_cast<const IPropertySet*>(value)) {
            print(indent + name + L":");
            printProperties(nested, indent + L"    ");
        }
    }
}

class CTitlePrinter : public INotesNotification {
public:
    void NotifyAfterChange(const CDocumentNotes& notes) override
    {
        print(L"    title: " + CheckedCast<IScalarProperty<CUnicodeString>>(notes.Properties()->GetProperty(L"Title"))->Get());
    }
};

int BrevoMain(int, wchar_t**)
{
    // 1. Load the library. From now on its classes can be created by name.
    const CUnicodeString folder = FileSystem::GetDrivePath(FileSystem::GetEXEFileName());
    LoadModule(FileSystem::Merge(folder, L"libDocumentModel.so"));

    // 2. Create objects. A property set can be the value of another one.
    const CPtr<IPropertySet> scan = CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
    scan->SetProperty(L"Device", createText(L"Flatbed"));
    scan->SetProperty(L"Resolution", createNumber(300));
    const CPtr<CDocumentNotes> notes(new CDocumentNotes);
    notes->Set(L"Title", createText(L"Report"));
    notes->Set(L"Pages", createNumber(12));
    notes->Set(L"Scan", scan);

    // 3. Edit them. The history records every change from now on; the sink hears of each, and
    // of those that are taken back.
    const CPtr<CUndoHistory> history(new CUndoHistory);
    notes->AttachUndoStack(history);
    CTitlePrinter printer;
    notes->Advise(&printer, 0);
    print(L"Editing the title twice");
    notes->Set(L"Title", createText(L"Annual report"));
    notes->Set(L"Title", createText(L"Anual reprot"));
    print(L"Undoing the last edit");
    history->Undo();
    notes->Unadvise(&printer);
    // The notes hold the history and its events hold the notes: one side must let go.
    notes->AttachUndoStack(nullptr);

    // 4. Save them. An archive writes objects into any file.
    const CUnicodeString path = FileSystem::Merge(folder, L"Example.notes");
    {
        CFile file(path, CFile::WriteEmptied);
        CArchive archive(&file, CArchive::Storing, 4096);
        archive << *notes;
        archive.Close();
        file.Close();
    }

    // 5. Read them back into a new object.
    const CPtr<CDocumentNotes> reopened(new CDocumentNotes);
    CFile file(path, CFile::ReadExisting);
    CArchive archive(&file, CArchive::Loading, 4096);
    archive >> *reopened;
    print(L"Read back from " + FileSystem::GetNameExt(path));
    printProperties(reopened->Properties(), L"    ");
    return 0;
}
