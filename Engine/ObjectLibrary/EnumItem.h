// One value of an enumeration and its name; lists of them end with a null name.
#pragma once

namespace Brv {

struct CEnumItem {
    int value;
    const wchar_t* name;
};

} // namespace Brv
