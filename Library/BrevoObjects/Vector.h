// Exactly N elements in place.
#pragma once

namespace Brv {

template<class T, int N>
class CVector {
public:
    T& operator[](int index) { return elements[index]; }
    const T& operator[](int index) const { return elements[index]; }

private:
    T elements[N] = {};
};

} // namespace Brv
