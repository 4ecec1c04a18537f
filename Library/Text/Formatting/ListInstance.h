// One list of a document. It uses a template of its storage and finds it by identifier.
//
//   no template     template null, template identifier empty
//   template        both there, and the storage finds the one under the other
//   unresolved      the identifier alone, while the storage of a page has no document's behind it
//
// The object under the identifier changes when another page brings the template into the document,
// so the storage is asked for it anew.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Formatting/IStyleStorage.h"

class CListInstance : public IListInstance {
public:
    explicit CListInstance(const COwnerLink<IStyleStorage>& storage);
    CListInstance(const COwnerLink<IStyleStorage>& storage, Brv::CUnicodeString id);

    const IListTemplate* GetListTemplate() const override;
    // The storage must know this very template.
    void SetListTemplate(const IListTemplate* newTemplate) override;
    Brv::CUnicodeString GetId() const override { return id; }

    void Serialize(Brv::CArchive& archive) override;
    // Finds the template again after the storage was bound to the document's.
    void Init();

private:
    // Paragraphs can hold the instance longer than the storage lives.
    const COwnerLink<IStyleStorage> storage;
    Brv::CUnicodeString id;
    Brv::CUnicodeString templateId = UndefinedListTemplateId;
    mutable Brv::CPtr<const IListTemplate> listTemplate;

    // The storage, once it is bound to the document's; else null.
    IStyleStorage* boundStorage() const;
    void resolveTemplate();
};
