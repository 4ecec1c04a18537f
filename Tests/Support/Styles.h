// Short forms for tests of styles and of what is found by identifier.
#pragma once

#include "Text/Formatting/IStyleStorage.h"

#include <vector>

namespace Testing {

//   MakeId<CFontStyleId>(L"{00000001-0000-0000-0000-000000000001}")
template<class TId>
TId MakeId(const wchar_t* text)
{
    TId id;
    id.CreateFromString(text);
    return id;
}

inline std::vector<const IFontStyle*> FontStylesOf(const IStyleStorage& storage, const IParagraphStyle* style)
{
    Brv::CArray<const IFontStyle*> styles;
    storage.GetAllFontStylesByParagraphStyle(style, styles);
    return { styles.begin(), styles.end() };
}

} // namespace Testing
