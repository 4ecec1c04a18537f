// What later versions of the engine added to a document: data of any class for each page, and the
// fonts of its PDF file. Class name "Vandrel.ExtendedDocumentInfo".
//
// Documents and pages each have a state number, which grows when they are stored after a change.
#pragma once

#include "BrevoObjects/Map.h"
#include "Interfaces/IArray.h"
#include "ObjectLibrary/String.h"

class IExtendedPageData : public virtual Brv::IObject {
public:
    virtual unsigned GetId() const = 0;
    // Null when there is none.
    virtual const Brv::IObject* GetSynthesisInfo() const = 0;
    virtual void SetSynthesisInfo(Brv::CPtr<const Brv::IObject> info) = 0;
    virtual int GetStateId() const = 0;
};

class IExtendedPagesData : public IArray<IExtendedPageData> {
public:
    // Null when there is none.
    virtual IExtendedPageData* FindPageDataById(unsigned id) const = 0;
    virtual IExtendedPageData* AddPageData(unsigned id) = 0;
    // The last page takes the place.
    virtual void RemovePageData(unsigned id) = 0;
};

class IExtendedDocumentInfo : public virtual Brv::IObject {
public:
    using CFontNames = Brv::CMap<Brv::CString, Brv::CUnicodeString>;

    virtual IExtendedPagesData* GetExtendedPagesData() = 0;
    virtual void GetPagesIds(Brv::CArray<unsigned>& ids) const = 0;
    virtual void SetPagesIds(const Brv::CArray<unsigned>& ids) = 0;
    virtual int GetStateId() const = 0;
    virtual void GetPDFFontToFontNameMap(CFontNames& names) const = 0;
    virtual void SetPDFFontToFontNameMap(const CFontNames& names) = 0;
};
