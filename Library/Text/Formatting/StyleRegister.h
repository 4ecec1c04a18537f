// The styles that a storage owns, the document's or a page's.
//
//   paragraph styles   in the order in which they came, by identifier, by role and level
//   font styles        paragraph style identifier -> its font styles; by identifier
//
// The font styles of an owned paragraph style begin with its base font. A page also keeps font
// styles for paragraph styles of the document: such a list has no base font and is never empty.
// An operation that fails leaves the styles as they were.
#pragma once

#include "BrevoObjects/IdentifiedObjects.h"
#include "BrevoObjects/RaisedFlag.h"
#include "Text/Formatting/FontStyleList.h"
#include "Text/Formatting/ParagraphStyle.h"
#include "Text/Formatting/RoleRegister.h"

class CStyleRegister {
public:
    using TFontStyles = Brv::CMap<CParagraphStyleId, CFontStyleList>;

    // The styles report to the source of the storage.
    explicit CStyleRegister(CStyleStorageNotifySource* source) : source(source) {}
    CStyleRegister(const CStyleRegister&) = delete;
    CStyleRegister& operator=(const CStyleRegister&) = delete;

    bool IsEmpty() const { return fontStyles.IsEmpty(); }
    const CIdentifiedObjects<CParagraphStyle>& ParagraphStyles() const { return paragraphStyles; }
    const TFontStyles& FontStyles() const { return fontStyles; }
    CRoleRegister& Roles() { return roles; }
    const CRoleRegister& Roles() const { return roles; }
    // Null when there is none.
    CParagraphStyle* FindParagraphStyle(const CParagraphStyleId& id) const { return paragraphStyles.Find(id); }
    CFontStyle* FindFontStyle(const CFontStyleId& id) const;
    bool HasFontStyles(const CParagraphStyleId& paragraphStyleId) const { return findList(paragraphStyleId) != nullptr; }
    // The font style that overrides the base font by these fields of the formatting, or null.
    // Fields of 0 stand for all in which the two differ; without any it is the base font itself.
    const IFontStyle* FindFontStyle(const IParagraphStyle* paragraphStyle, const IFontFormatting* formatting,
        unsigned fields) const;
    void AppendFontStyles(const IParagraphStyle* paragraphStyle, Brv::CArray<const IFontStyle*>& styles) const;

    // These report nothing.
    CParagraphStyle* CreateParagraphStyle();
    CParagraphStyle* CreateParagraphStyle(const CParagraphStyleId& id, const CFontStyleId& baseFontId);
    // A copy under the same identifier, with a base font of its own.
    CParagraphStyle* AddParagraphStyle(const IParagraphStyle* original);
    CFontStyle* AddFontStyle(const IParagraphStyle* paragraphStyle, const IFontFormatting* formatting, unsigned fields);
    // One that looks like the base font.
    void AddFontStyle(const IParagraphStyle* paragraphStyle, const CFontStyleId& id);
    // Takes over what a page has made, under the same identifiers. Font styles of a paragraph style that
    // neither of the two has stay with the page.
    void Merge(const CStyleRegister& page);
    // The paragraph style and its font styles, or the font styles alone.
    void Delete(const CParagraphStyleId& id);
    void DeleteAll();

    // A paragraph style and its font styles. A loaded one takes the place of what was there under
    // its identifier.
    void Store(Brv::CArchive& archive, const CParagraphStyle* style) const;
    void Load(Brv::CArchive& archive);
    // Fills an empty register by such calls. The styles enter the register of roles at the end, also
    // of a load that fails: an archive can repeat styles, and to take each out again takes long.
    template<class TLoad>
    void LoadAll(TLoad load);
    // The font styles alone, for a paragraph style of the document. Loaded ones have to be bound to it.
    static void StoreFontStyles(Brv::CArchive& archive, const CFontStyleList& styles);
    void LoadFontStyles(Brv::CArchive& archive, const CParagraphStyleId& paragraphStyleId);

    void Check() const;

private:
    CStyleStorageNotifySource* const source;
    CIdentifiedObjects<CParagraphStyle> paragraphStyles;
    TFontStyles fontStyles;
    Brv::CMap<CFontStyleId, CFontStyle*> fontStylesById;
    CRoleRegister roles;
    bool isLoading = false;

    const CFontStyleList* findList(const CParagraphStyleId& id) const;
    const IFontStyle* baseFontOf(const IParagraphStyle* paragraphStyle) const;
    template<class TAddFontStyles>
    CParagraphStyle* addParagraphStyle(const Brv::CPtr<CParagraphStyle>& style, TAddFontStyles addFontStyles);
    void addFontStyle(const CParagraphStyleId& paragraphStyleId, const Brv::CPtr<CFontStyle>& style);
    void loadFontStyles(Brv::CArchive& archive, const CParagraphStyleId& paragraphStyleId, const IParagraphStyle* paragraphStyle);
    void forgetId(const CFontStyle* style);
    bool hasFontStyle(const CFontStyleId& id, const CParagraphStyle* paragraphStyle) const;
    void mergeFontStyles(const CParagraphStyle* own, const CFontStyleList& added, const CParagraphStyle* addedParagraphStyle);
    void addAllRoles();
};

template<class TLoad>
void CStyleRegister::LoadAll(TLoad load)
{
    try {
        const Brv::CRaisedFlag loading(isLoading);
        load();
    } catch (...) {
        addAllRoles();
        throw;
    }
    addAllRoles();
}
