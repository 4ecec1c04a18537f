// Names of an enumeration's values.
#pragma once

#include "ObjectLibrary/EnumItem.h"

// The first name of the value in a list that ends with a null name, or null.
inline const wchar_t* EnumStr(int value, const Brv::CEnumItem* items)
{
    while (items->name != nullptr && items->value != value) {
        items++;
    }
    return items->name;
}
