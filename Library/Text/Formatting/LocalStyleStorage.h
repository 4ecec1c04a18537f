// The style storage of one page: what the page has added, over the storage of the document.
//
//   texts of the page -> own styles and lists -> those of the document
//
// Texts find a style under one identifier wherever it is. Saving the page moves all that it has
// added into the document under the same identifiers, so its texts need no change; pointers to
// styles that were given out before end with it.
//
// A storage is made and loaded without a document and bound to it by Init. Until then only what
// is its own is found, and most operations are internal errors.
#pragma once

#include "Text/Formatting/ListRegister.h"
#include "Text/Formatting/StyleRegister.h"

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
    void DeleteAllStyles() override { styles.DeleteAll(); }
    const IListInstance* AddListInstance(const IListInstance* source) override;
    const IListInstance* GetListInstanceById(Brv::CUnicodeString id) const override;
    const IListTemplate* GetListTemplateById(Brv::CUnicodeString id) const override;
    const IGlobalStyleStorage* GetGlobalStyleStorage() const override { return globalStorage; }

    virtual void DeleteAllLists() { lists.DeleteAll(); }
    virtual void Clean();
    void Serialize(Brv::CArchive& archive) override;
    void UnregisterStyleRole(IParagraphStyle* style) override;
    void RegisterStyleRole(IParagraphStyle* style) override;

    // Binds to a document, which must know every paragraph style that the page refers to. Null
    // ends the binding; from one document to another there is no way.
    void Init(const IGlobalStyleStorage* global);
    // Whether there is nothing to save.
    bool IsEmpty() const { return styles.IsEmpty() && lists.IsEmpty(); }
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
    CListRegister lists{ this };

    const IGlobalStyleStorage& document() const;
    bool isInDocument(const IParagraphStyle* style) const { return document().GetParagraphStyleById(style->GetId()) != nullptr; }
    template<class TAction>
    void forEachListOfDocumentStyle(TAction action) const;
    void storeStyles(Brv::CArchive& archive) const;
    void loadStyles(Brv::CArchive& archive, int version);
};
