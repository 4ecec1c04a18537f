// Cyclic redundancy checks of up to 32 bits, each described by a record of parameters. The usual
// CRC-32 is there already:
//
//   CCrcHashAlgorithm crc(ZlibCrc32Params);
//
// Another one is written down once; the first algorithm over it fills its table:
//
//   const CCrcHashAlgorithmParams XmodemParams = {
//       .Width = 16, .Polynome = 0x1021, .DataBitOrder = CCrcHashAlgorithmParams::BO_MsbFirst,
//       .ResultBitOrder = CCrcHashAlgorithmParams::BO_MsbFirst };
#pragma once

#include "Mosswick/HashAlgorithm.h"

struct CCrcHashAlgorithmParams {
    enum TBitOrder : int {
        BO_LsbFirst = 0,
        BO_MsbFirst = 1
    };

    // The number of bits, 1 to 32.
    int Width = 32;
    // Without its top bit, highest power first.
    unsigned Polynome = 0;
    // In the order of the result's bits.
    unsigned InitialValue = 0;
    unsigned FinalXorMask = 0;
    // The order in which the bits of each byte count.
    TBitOrder DataBitOrder = BO_LsbFirst;
    TBitOrder ResultBitOrder = BO_LsbFirst;
    // The table follows from the other fields: it is filled in constant records too.
    mutable bool DivisionTableInitialized = false;
    mutable unsigned DivisionTable[256] = {};

    void InitializeDivisionTable() const;
    // The record as the source text of a constant.
    Brv::CUnicodeString Dump() const;
};

extern const CCrcHashAlgorithmParams ZlibCrc32Params;

class CCrcHashAlgorithm : public CHashAlgorithm {
public:
    // The record must outlive the algorithm.
    explicit CCrcHashAlgorithm(const CCrcHashAlgorithmParams& params);

    void ProcessData(const void* data, int size) override;
    // As many bytes as hold the bits. Highest bit first, the last byte is filled up with zeros.
    void GetResult(Brv::CArray<unsigned char>& result) const override;
    unsigned GetResult() const;
    void Reset() override;

private:
    const CCrcHashAlgorithmParams* params;
    // Aligned as the table wants it: at the top bit for BO_MsbFirst data, else at the lowest.
    unsigned reg = 0;
};
