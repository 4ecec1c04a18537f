/*
 * Files the styles of a storage in one map per role, keyed by level. An entry is looked up by the
 * role and level that the style has at that moment, so a style must be taken out before either
 * changes and added again afterwards. The maps hold plain pointers and don't keep the styles
 * alive.
 */
#include "Text/Formatting/RoleRegister.h"

#include <algorithm>

void CRoleRegister::Delete(const IParagraphStyle* style)
{
    TLevels& levels = roles[style->GetParagraphRole()];
    const int level = style->GetRoleLevel();
    int position = levels.GetFirstPosition(level);
    // Styles of equal role and level share a key, so the pointer decides which entry goes.
    while (position != Brv::NotFound && levels.GetValue(position) != style) {
        position = levels.GetNextPosition(level, position);
    }
    if (position != Brv::NotFound) {
        levels.DeleteAt(position);
    }
}

void CRoleRegister::DeleteAll()
{
    for (TLevels& levels : roles) {
        levels.DeleteAll();
    }
}

void CRoleRegister::CopyTo(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& styles) const
{
    const TLevels& levels = roles[role];
    for (int position = levels.GetFirstPosition(); position != Brv::NotFound; position = levels.GetNextPosition(position)) {
        styles.Add(levels.GetValue(position));
    }
}

void CRoleRegister::CopyTo(TParagraphRole role, int level, Brv::CArray<const IParagraphStyle*>& styles) const
{
    const TLevels& levels = roles[role];
    int position = levels.GetFirstPosition(level);
    while (position != Brv::NotFound) {
        styles.Add(levels.GetValue(position));
        position = levels.GetNextPosition(level, position);
    }
}

void CRoleRegister::Check(const CIdentifiedObjects<CParagraphStyle>& styles) const
{
    const auto require = [](bool condition, int line = __builtin_LINE()) { Brv::Require(condition, L"Text/RoleRegister", line); };
    int entries = 0;
    for (const TLevels& levels : roles) {
        levels.Check();
        entries += levels.Size();
    }
    // Together with the loop below this rules out stale entries: with 3 entries for 3 styles, each
    // found once, none is left over.
    require(entries == styles.Size());
    for (const Brv::CPtr<CParagraphStyle>& style : styles) {
        Brv::CArray<const IParagraphStyle*> found;
        CopyTo(style->GetParagraphRole(), style->GetRoleLevel(), found);
        require(std::ranges::count(found, style.Ptr()) == 1);
    }
}
