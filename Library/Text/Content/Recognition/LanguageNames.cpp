/*
 * Turns language names into 16-bit indexes and back, adding a name at its first use.
 */
#include "Text/Content/Recognition/LanguageNames.h"

#include <climits>

namespace {

constexpr const wchar_t* unitName = L"Text/LanguageNames";
// 32768 names take the indexes 0 to 32767, the most a short can hold.
constexpr int mostNames = SHRT_MAX + 1;

} // namespace

short CLanguageNames::IndexOf(const Brv::CUnicodeString& name)
{
    if (name.IsEmpty()) {
        return NoName;
    }
    const unsigned short known = names.Find(name);
    if (known != names.NoIndex) {
        return static_cast<short>(known);
    }
    // Tested after the search, so a full table still finds the names it has.
    Brv::Require(names.Size() < mostNames, unitName);
    return static_cast<short>(names.IndexOf(name));
}

Brv::CUnicodeString CLanguageNames::NameAt(int index) const
{
    if (index == NoName) {
        return {};
    }
    Brv::Require(Contains(index), unitName);
    return names[index];
}

void CLanguageNames::Serialize(Brv::CArchive& archive)
{
    names.Serialize(archive);
    // Emptied before raising, so no oversized table stays behind.
    if (names.Size() > mostNames) {
        names = {};
        archive.RaiseBadArchive();
    }
}
