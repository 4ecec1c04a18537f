/*
 * Keeps a document in memory and moves it to and from its files. Pages and document data each go
 * through an archive, by way of saveFile and loadFile. Page objects are made on demand and kept by
 * identifier; they take their styles from the global data, which therefore exists first. A page
 * reads its file only when its content is asked for.
 */
#include "DocumentFolder.h"

#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "ObjectLibrary/FileReplacement.h"
#include "ObjectLibrary/Format.h"

#include <algorithm>

using namespace Brv;

// An archive writes and reads any object, in any file.
template<class TSerialize>
static void saveFile(const CUnicodeString& path, TSerialize serialize)
{
    CFileReplacement replacement(path);
    CArchive archive(&replacement.File(), CArchive::Storing, 0x10000);
    serialize(archive);
    // The archive is closed before Commit so that nothing remains to be written when the new file
    // takes effect. If serialize throws, Commit is not reached.
    archive.Close();
    replacement.Commit();
}

template<class TSerialize>
static void loadFile(const CUnicodeString& path, TSerialize serialize)
{
    CFile file(path, CFile::ReadExisting);
    CArchive archive(&file, CArchive::Loading, 0x10000);
    serialize(archive);
}

void CFolderPage::CContent::Create(unsigned id, const IGlobalStyleStorage* styles)
{
    Variants = CreateObject<ITextVariantsStorage>(L"Text.TextVariantsStorageClass");
    Text = CreateObject<ITextStorage>(L"Text.TextStorage");
    Text->Init(id, styles);
    Structure = CreateObject<IPageStructure>(L"Text::PageStructure");
    OwnValues = CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
}

void CFolderPage::CContent::Serialize(CArchive& archive)
{
    // The same calls store and load, so their order is the file format: changing it makes existing
    // page files unreadable. Create must have made the four objects before.
    archive.SerializeVersion(0);
    Variants->Serialize(archive);
    Text->Serialize(archive);
    Structure->Serialize(archive);
    OwnValues->Serialize(archive);
}

CPtr<DocumentProcessing::ILayout> CFolderPage::GetLayout() const
{
    return CreateObject<DocumentProcessing::ILayout>(L"DocumentProcessing.Layout");
}

void CFolderPage::Create()
{
    content.Create(id, styles);
    Save();
}

void CFolderPage::Save()
{
    // Writes what is in memory without calling load, so the page must be loaded or just created;
    // Unload empties these pointers.
    saveFile(path, [this](CArchive& archive) { content.Serialize(archive); });
}

const CFolderPage::CContent& CFolderPage::load() const
{
    if (!IsLoaded()) {
        CContent loaded;
        loaded.Create(id, styles);
        loadFile(path, [&](CArchive& archive) { loaded.Serialize(archive); });
        // Assigned only after the whole file is read. If reading throws, the page still counts as
        // not loaded and the next question tries again.
        content = loaded;
    }
    return content;
}

CDocumentFolder::CDocumentFolder(const CUnicodeString& path) :
    path(path),
    globalData(CreateObject<IDocumentGlobalData>(L"Text.DocumentGlobalData"))
{
    if (FileSystem::AccessFile(documentPath(), FileSystem::FileExists)) {
        loadFile(documentPath(), [this](CArchive& archive) { load(archive); });
    }
}

void CDocumentFolder::load(CArchive& archive)
{
    archive >> pageIds >> *globalData;
    if (archive.GetUnreadLength() > 0) {
        archive >> lastPageId;
        return;
    }
    // An older folder doesn't tell. The files of deleted pages are still there.
    for (const unsigned id : pageIds) {
        lastPageId = std::max(lastPageId, id);
    }
    // With pages 2 and 1 listed and a file page-3 left over, the last identifier becomes 3 and the
    // next page gets 4. The search ends at the first number without a file.
    while (FileSystem::AccessFile(pagePath(lastPageId + 1), FileSystem::FileExists)) {
        lastPageId++;
    }
}

unsigned CDocumentFolder::AddPage()
{
    lastPageId++;
    page(lastPageId)->Create();
    // Listed only after Create has written the page file, so a failure there leaves the list as it
    // was.
    pageIds.Add(lastPageId);
    return lastPageId;
}

void CDocumentFolder::SetPageIds(const CArray<unsigned>& newPageIds)
{
    // lastPageId stays as it is, so identifiers of pages left out are not given again.
    newPageIds.CopyTo(pageIds);
    Save();
}

void CDocumentFolder::Save()
{
    // lastPageId must stay at the end: load recognizes a file without it by having nothing left to
    // read.
    saveFile(documentPath(), [this](CArchive& archive) { archive << pageIds << *globalData << lastPageId; });
}

CUnicodeString CDocumentFolder::documentPath() const
{
    return FileSystem::Merge(path, L"document");
}

CUnicodeString CDocumentFolder::pagePath(unsigned pageId) const
{
    return FileSystem::Merge(path, L"page-" + UnicodeStr(pageId, 10));
}

CFolderPage* CDocumentFolder::page(unsigned pageId)
{
    // The reference is to the map's own entry, empty for a new identifier, so the assignment below
    // also stores the page. Entries are not removed, and the pointer given out stays valid as long
    // as the folder.
    CPtr<CFolderPage>& found = pages[pageId];
    if (found == nullptr) {
        found = new CFolderPage(pagePath(pageId), pageId, globalData->GetGlobalStyleStorage());
    }
    return found;
}
