// A paragraph style: paragraph formatting, a base font, a role and a name under one identifier.
#pragma once

#include "Text/Formatting/IFontStyle.h"
#include "Text/Formatting/IListParams.h"
#include "Text/Formatting/IParagraphParams.h"

// What a style is for. Clients give the roles their meaning; the storages keep 14 of them.
enum TParagraphRole : int {
    PR_FIRST = 0,
    // The role of a new style.
    PR_DEFAULT = 11,
    PR_COUNT = 14
};

class IParagraphStyle : public virtual Brv::IObject {
public:
    virtual void CopyFrom(const IParagraphStyle* source) = 0;
    virtual const CParagraphStyleId& GetId() const = 0;
    virtual IParagraphParams* Params() = 0;
    virtual IFontStyle* BaseFont() = 0;
    // Null: styles have no list settings.
    virtual IListStyleParams* ListStyleParams() = 0;
    virtual TParagraphRole GetParagraphRole() const = 0;
    virtual int GetRoleLevel() const = 0;
    virtual void SetParagraphRole(TParagraphRole role, int level) = 0;
    virtual Brv::CUnicodeString GetName() const = 0;
    virtual void SetName(Brv::CUnicodeString name) = 0;

    const IParagraphParams* Params() const { return const_cast<IParagraphStyle*>(this)->Params(); }
    const IFontStyle* BaseFont() const { return const_cast<IParagraphStyle*>(this)->BaseFont(); }
};
