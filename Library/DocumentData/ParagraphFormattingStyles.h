/*
 * Holds the values of a paragraph style and the collection that numbers such styles.
 * AddParagraphStyle makes a style with the caller's number, and the rest is set on the returned
 * object. Setters store what they get without checking it, and Serialize carries the values
 * together with the attributes.
 */
#pragma once

#include "DocumentData/IParagraphFormattingStyles.h"
#include "DocumentData/StyleCollection.h"

namespace OldText {

class CParagraphFormattingStyleImpl : public IParagraphFormattingStyle {
public:
    explicit CParagraphFormattingStyleImpl(int id = -1);

    // There is no SetId: the number comes from the constructor or the archive, and the collection
    // checks it when the style is added.
    int GetId() const override { return id; }
    Brv::CUnicodeString GetName() const override { return name; }
    void SetName(Brv::CUnicodeString newName) override { name = newName; }
    int GetMainFontStyleId() const override { return mainFontStyleId; }
    // Not compared with the font styles, so a number that none of them has is kept as well.
    void SetMainFontStyleId(int newId) override { mainFontStyleId = newId; }
    TParagraphRole GetParagraphRole() const override { return role; }
    void SetParagraphRole(TParagraphRole newRole) override { role = newRole; }
    int GetRoleLevel() const override { return roleLevel; }
    void SetRoleLevel(int level) override { roleLevel = level; }
    TParagraphAlignment GetAlignment() const override { return alignment; }
    void SetAlignment(TParagraphAlignment newAlignment) override { alignment = newAlignment; }
    int GetWidth() const override { return width; }
    void SetWidth(int newWidth) override { width = newWidth; }
    int GetSpaceBefore() const override { return spaceBefore; }
    void SetSpaceBefore(int space) override { spaceBefore = space; }
    int GetSpaceAfter() const override { return spaceAfter; }
    void SetSpaceAfter(int space) override { spaceAfter = space; }
    int GetFirstLineIndent() const override { return firstLineIndent; }
    void SetFirstLineIndent(int indent) override { firstLineIndent = indent; }
    int GetLineSpacing() const override { return lineSpacing; }
    void SetLineSpacing(int spacing) override { lineSpacing = spacing; }
    // Callers must not use these two to find out whether there is a list, since even the getter is
    // an internal error.
    IListParams* GetListParams() const override;
    void SetListParams(Brv::CPtr<IListParams> params) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    int id;
    Brv::CUnicodeString name;
    int mainFontStyleId = -1;
    TParagraphRole role = PR_DEFAULT;
    int roleLevel = -1;
    TParagraphAlignment alignment = {};
    int width = -1;
    int spaceBefore = -1;
    int spaceAfter = -1;
    // Starts at 0, while the width and the spacings of a new style start at -1.
    int firstLineIndent = 0;
    int lineSpacing = -1;
};

// Offers no search by number. Callers walk the styles with Count and Item.
class CParagraphFormattingStylesImpl : public CStyleCollection<IParagraphFormattingStyles, CParagraphFormattingStyleImpl> {
public:
    CParagraphFormattingStylesImpl();

    // With 4 and 9 in use the free numbers begin at 10, yet 7 is accepted and 9 refused. INT_MAX
    // is refused too, as no free number could follow it. The collection owns the result.
    IParagraphFormattingStyle* AddParagraphStyle(int id) override { return addStyle(new CParagraphFormattingStyleImpl(id)); }
};

} // namespace OldText
