// A paragraph style of a storage: a name and a role, paragraph parameters, and the base font from
// which its other font styles take what they don't override.
//
// The storage sets the base font once, right after it made or loaded the style.
#pragma once

#include "Text/Formatting/FontStyle.h"
#include "Text/Formatting/ParagraphParams.h"

class CParagraphStyle : public IParagraphStyle, public IParagraphParamsNotification {
public:
    // To be loaded: the record holds the identifier.
    explicit CParagraphStyle(CStyleStorageNotifySource* source);
    CParagraphStyle(CStyleStorageNotifySource* source, const CParagraphStyleId& id);
    // The other's identifier and content, without its base font.
    CParagraphStyle(CStyleStorageNotifySource* source, const IParagraphStyle* other);
    CParagraphStyle(const CParagraphStyle&) = delete;
    CParagraphStyle& operator=(const CParagraphStyle&) = delete;
    ~CParagraphStyle() override { params->Unadvise(this); }

    using IParagraphStyle::BaseFont;
    using IParagraphStyle::Params;

    // Keeps the identifier.
    void CopyFrom(const IParagraphStyle* source) override;
    const CParagraphStyleId& GetId() const override { return id; }
    IParagraphParams* Params() override { return params; }
    IFontStyle* BaseFont() override { return baseFont; }
    IListStyleParams* ListStyleParams() override { return nullptr; }
    TParagraphRole GetParagraphRole() const override { return role; }
    int GetRoleLevel() const override { return roleLevel; }
    void SetParagraphRole(TParagraphRole newRole, int newLevel) override;
    Brv::CUnicodeString GetName() const override { return name; }
    void SetName(Brv::CUnicodeString newName) override;

    void NotifyAfterChange(IParagraphParams* changed, unsigned fields) override;
    void Serialize(Brv::CArchive& archive) override;

    void SetBaseFont(IFontStyle* font);
    // Whether it, or what it was copied from, only stands for a style that a page names and nobody knows.
    bool IsStandIn() const { return isStandIn; }
    void SetStandIn() { isStandIn = true; }
    bool IsOf(const CStyleStorageNotifySource& source) const { return link.Find() == &source; }

private:
    const COwnerLink<CStyleStorageNotifySource> link;
    const Brv::CPtr<CParagraphParamsWithNotify> params;
    CParagraphStyleId id;
    Brv::CPtr<IFontStyle> baseFont;
    TParagraphRole role = PR_DEFAULT;
    int roleLevel = -1;
    Brv::CUnicodeString name;
    bool isStandIn = false;
};
