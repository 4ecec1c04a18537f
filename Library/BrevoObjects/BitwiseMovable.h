// Tells which types containers may move to another place with one memmove: no
// constructor or destructor runs, so no reference count is touched.
#pragma once

#include <type_traits>

namespace Brv {

// Specialise to true for a type whose objects do not depend on their own address.
template<class T>
struct CIsBitwiseMovable : std::bool_constant<std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_pointer_v<T>> {};

template<class T>
inline constexpr bool IsBitwiseMovable = CIsBitwiseMovable<T>::value;

class CUnicodeString;
class CString;

template<>
struct CIsBitwiseMovable<CUnicodeString> : std::true_type {};
template<>
struct CIsBitwiseMovable<CString> : std::true_type {};

} // namespace Brv
