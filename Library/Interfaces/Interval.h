/*
 * A plain pair of bounds that checks nothing itself; equal bounds hold no integers.
 */
#pragma once

#include "BrevoObjects/BitwiseMovable.h"

// The integers Begin, Begin + 1, ... End - 1.
struct CInterval {
    int Begin = 0;
    int End = 0;

    bool operator==(const CInterval&) const = default;
};

template<>
struct Brv::CIsBitwiseMovable<CInterval> : std::true_type {};
