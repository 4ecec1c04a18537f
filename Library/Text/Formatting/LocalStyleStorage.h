// The style storage of one page: what the page has added, over the storage of the document.
//
//   texts of the page -> own styles and lists -> those of the document
//
// Texts find a style under one identifier wherever it is. Saving the page moves all that it has
// added into the document under the same identifiers, so its texts need no change; pointers to
// styles that were given out before end with it.
//
// A page can name styles that nobody knows: it was saved, and the document-wide data was not. Others
// stand for them then, found last; no paragraph style among them is stored or brought into the document.
// So such a page can be read and edited, goes on naming the styles, and shows them once the document has
// them after all.
//
// A storage is made and loaded without a document and bound to it by Init. Until then only what
// is its own is found, and most operations are internal errors.
#pragma once

#include "Text/Formatting/ListRegister.h"
#include "Text/Formatting/StyleRegister.h"

#include <memory>

class CLocalStyleStorage : public IStyleStorage, public CStyleStorageNotifySource {
public:
    CLocalStyleStorage() : CStyleStorageNotifySource(this) {}
    explicit CLocalStyleStorage(const IGlobalStyleStorage* global);

    const IParagraphStyle* GetParagraphStyleById(CParagraphStyleId id) const override;
    const IFontStyle* GetFontStyleById(CFontStyleId id) const override;
    const IParagraphStyle* AddParagraphStyle(const IParagraphStyle* source) override;
    // The document's styles come first.
    int GetParagraphStyleCount() const override;
    const IParagraphStyle* GetParagraphStyle(int index) const override;
    void GetAllParagraphStylesByRole(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& found) const override;
    void GetAllParagraphStylesByRole(TParagraphRole role, int level, Brv::CArray<const IParagraphStyle*>& found) const override;
    const IFontStyle* GetFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) const override;
    const IFontStyle* AddFontStyleByFormatting(const IParagraphStyle* style, const IFontFormatting* formatting,
        unsigned overriddenFields) override;
    void GetAllFontStylesByParagraphStyle(const IParagraphStyle* style, Brv::CArray<const IFontStyle*>& found) const override;
    void DeleteAllStyles() override;
    const IListInstance* AddListInstance(const IListInstance* source) override;
    const IListInstance* GetListInstanceById(Brv::CUnicodeString id) const override;
    const IListTemplate* GetListTemplateById(Brv::CUnicodeString id) const override;
    const IGlobalStyleStorage* GetGlobalStyleStorage() const override { return globalStorage; }

    virtual void DeleteAllLists() { lists.DeleteAll(); }
    virtual void Clean();
    void Serialize(Brv::CArchive& archive) override;
    void UnregisterStyleRole(IParagraphStyle* style) override;
    void RegisterStyleRole(IParagraphStyle* style) override;

    // Null ends the binding; from one document to another there is no way.
    void Init(const IGlobalStyleStorage* global);
    // For each paragraph style that the texts of the page name, and each font style in its paragraphs. From
    // then on they are found. Only while there is a document.
    void StandInFor(const CParagraphStyleId& paragraphStyle);
    void StandInFor(const CFontStyleId& fontStyle, const CParagraphStyleId& paragraphStyle);
    // For the same font styles, before the storage is stored. One that came into a paragraph of another style could
    // not be guessed from there: the page keeps it. Only for a storage that has stand-ins.
    bool HasStandIns() const { return standIns != nullptr; }
    void KeepStandIn(const CFontStyleId& fontStyle, const CParagraphStyleId& paragraphStyle);
    // Whether there is nothing to save into the document.
    bool IsEmpty() const;
    // The storage must be the one that this is bound to.
    void SaveLocalStylesChangesToGlobalStorage(IGlobalStyleStorage* global);
    // Saves, and makes new styles in the document from then on. New lists stay here.
    void BeginDirectTranslationToGlobalStorage(IGlobalStyleStorage* global);
    void EndDirectTranslationToGlobalStorage() { directTranslationStorage = nullptr; }

    // Raises an internal error unless everything is found where it belongs.
    void Check() const;

private:
    Brv::CPtr<const IGlobalStyleStorage> globalStorage;
    IGlobalStyleStorage* directTranslationStorage = nullptr;
    CStyleRegister styles{ this };
    // Null where the document knows all styles, as for nearly every page.
    std::unique_ptr<CStyleRegister> standIns;
    CListRegister lists{ this };

    const IGlobalStyleStorage& document() const;
    bool isInDocument(const CParagraphStyleId& id) const { return document().GetParagraphStyleById(id) != nullptr; }
    // Whether there can be no more than something that stands for it.
    bool isUnknown(const CParagraphStyleId& id) const { return styles.FindParagraphStyle(id) == nullptr && !isInDocument(id); }
    CStyleRegister& needStandIns();
    void bindFontStyles(const CParagraphStyleId& id);
    void deleteSavedStyles();
    void storeStyles(Brv::CArchive& archive) const;
    void loadStyles(Brv::CArchive& archive, int version);
};
