// A quick checksum of 32 bits: each byte is xored into the state rotated left by 5 bits. Its result
// begins with the lowest byte.
#pragma once

#include "BrevoObjects/BitSet.h"
#include "Mosswick/HashAlgorithm.h"

class CChecksumHashAlgorithm : public CHashAlgorithm {
public:
    void ProcessData(const void* data, int size) override;
    void GetResult(Brv::CArray<unsigned char>& result) const override;
    void Reset() override { state = 0; }

    // The members of the set in ascending order. Those from 128 on count as negative numbers, unlike
    // the same bytes given to ProcessData.
    void Add(const Brv::CCharSet& set);

private:
    unsigned state = 0;

    void add(unsigned value);
};
