// A moment, counted in steps of 100 nanoseconds from the start of the year 1601, UTC.
// Archives hold the count.
#pragma once

#include "ObjectLibrary/Archive.h"

namespace Brv {

class CTime {
public:
    explicit constexpr CTime(long long ticks) : ticks(ticks) {}
    // "No time": the value of a date that nobody has set.
    static constexpr CTime CreateZeroTime() { return CTime(0); }

    constexpr long long Ticks() const { return ticks; }
    bool operator==(const CTime&) const = default;

private:
    long long ticks;
};

inline CArchive& operator<<(CArchive& archive, const CTime& time) { return archive << time.Ticks(); }
inline CArchive& operator>>(CArchive& archive, CTime& time)
{
    long long ticks = 0;
    archive >> ticks;
    time = CTime(ticks);
    return archive;
}

} // namespace Brv
