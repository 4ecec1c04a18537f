/*
 * Computes cyclic redundancy checks by polynomial division, a byte at a time through a table of
 * 256 remainders. The table belongs to the parameter record and is filled when the first algorithm
 * is constructed over it, under one mutex for all records. Reset puts the initial value into the
 * register, ProcessData divides on from there, and GetResult brings a copy into the result's bit
 * order. Where the division is the same as zlib's, its crc32 does the work on the same register.
 */
#include "Mosswick/CrcHashAlgorithm.h"

#include "ObjectLibrary/Format.h"

#include <zlib.h>

#include <atomic>
#include <mutex>

using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"CrcHashAlgorithm";

using CParams = CCrcHashAlgorithmParams;

constexpr unsigned zlibPolynome = 0x04C11DB7;

// Bit 0 becomes bit 31 and so on: 1 gives 0x80000000.
constexpr unsigned reverseBits(unsigned value)
{
    unsigned result = 0;
    for (int i = 0; i < 32; i++) {
        result = result << 1 | (value >> i & 1);
    }
    return result;
}

// What aligns the result at the top bit.
constexpr int topShift(const CParams& params)
{
    // For 16 bits the shift is 16, and the polynomial 0x1021 becomes 0x10210000. A Width from 1 to
    // 32 keeps the shift within 0 to 31.
    return 32 - params.Width;
}

// Entry i is what remains of the byte i after eight steps of division. Highest bit first, the byte
// starts at the top and moves left; lowest bit first, everything is mirrored. So the aligned
// polynomial itself is entry 1 in the first case, and its mirror image is entry 128 in the second.
constexpr void fillDivisionTable(const CParams& params)
{
    const unsigned polynome = params.Polynome << topShift(params);
    const unsigned reversedPolynome = reverseBits(polynome);
    for (unsigned i = 0; i < 256; i++) {
        unsigned rest = params.DataBitOrder == CParams::BO_MsbFirst ? i << 24 : i;
        for (int bit = 0; bit < 8; bit++) {
            if (params.DataBitOrder == CParams::BO_MsbFirst) {
                rest = rest << 1 ^ (rest >> 31 != 0 ? polynome : 0);
            } else {
                rest = rest >> 1 ^ ((rest & 1) != 0 ? reversedPolynome : 0);
            }
        }
        params.DivisionTable[i] = rest;
    }
}

constexpr CParams makeZlibCrc32Params()
{
    CParams params = { .Width = 32, .Polynome = zlibPolynome, .InitialValue = 0xFFFFFFFF, .FinalXorMask = 0xFFFFFFFF };
    fillDivisionTable(params);
    params.DivisionTableInitialized = true;
    return params;
}

bool isBitOrder(CParams::TBitOrder order)
{
    return order == CParams::BO_LsbFirst || order == CParams::BO_MsbFirst;
}

// Whether zlib, which is much faster than a table, divides in the same way.
bool isDividedAsInZlib(const CParams& params)
{
    // The initial value, the final mask and the result's bit order do not matter here: Reset and
    // GetResult apply them outside the division.
    return params.Width == 32 && params.Polynome == zlibPolynome && params.DataBitOrder == CParams::BO_LsbFirst;
}

std::mutex divisionTableInitializationGuard;

void ensureDivisionTable(const CParams& params)
{
    const std::atomic_ref<bool> isInitialized(params.DivisionTableInitialized);
    if (isInitialized.load(std::memory_order_acquire)) {
        return;
    }
    const std::lock_guard lock(divisionTableInitializationGuard);
    // Another thread may have filled the table while this one waited for the lock. The lock
    // already orders the memory, so a relaxed load is enough.
    if (!isInitialized.load(std::memory_order_relaxed)) {
        params.InitializeDivisionTable();
    }
}

const wchar_t* nameOf(CParams::TBitOrder order)
{
    return order == CParams::BO_LsbFirst ? L"BO_LsbFirst" : L"BO_MsbFirst";
}

} // namespace

// Computed at compile time, table included, so that constructors of other static objects can use
// it whatever their order.
constinit const CCrcHashAlgorithmParams ZlibCrc32Params = makeZlibCrc32Params();

void CCrcHashAlgorithmParams::InitializeDivisionTable() const
{
    // Checked before the table is filled, because the shifts in it depend on the width.
    Require(Width >= 1 && Width <= 32, unitName);
    Require(isBitOrder(DataBitOrder), unitName);
    fillDivisionTable(*this);
    // Other threads look at the mark without the guard.
    std::atomic_ref<bool>(DivisionTableInitialized).store(true, std::memory_order_release);
}

Brv::CUnicodeString CCrcHashAlgorithmParams::Dump() const
{
    Brv::CUnicodeString text = Brv::Format(L"static const CCrcHashAlgorithmParams CrcHashAlgorithmParams = {\r\n"
                                           L"\t/* Width */ %d,\r\n"
                                           L"\t/* Polynome */ 0x%08X,\r\n"
                                           L"\t/* InitialValue */ 0x%08X,\r\n"
                                           L"\t/* FinalXorMask */ 0x%08X,\r\n"
                                           L"\t/* DataBitOrder */ CCrcHashAlgorithmParams::%s,\r\n"
                                           L"\t/* ResultBitOrder */ CCrcHashAlgorithmParams::%s,\r\n"
                                           L"\t/* DivisionTableInitialized */ %s",
        Width, Polynome, InitialValue, FinalXorMask, nameOf(DataBitOrder), nameOf(ResultBitOrder),
        DivisionTableInitialized ? L"true" : L"false");
    // A table that is not filled yet is left out, and the record then ends after the mark.
    if (DivisionTableInitialized) {
        text += L",\r\n\t/* DivisionTable */ {";
        for (int i = 0; i < 256; i++) {
            text += i == 0 ? L"" : L",";
            text += i % 4 == 0 ? L"\r\n\t\t" : L" ";
            text += Brv::Format(L"0x%08X", DivisionTable[i]);
        }
        text += L"\r\n\t}";
    }
    text += L"\r\n};\r\n";
    return text;
}

CCrcHashAlgorithm::CCrcHashAlgorithm(const CCrcHashAlgorithmParams& params) :
    params(&params)
{
    Require(isBitOrder(params.ResultBitOrder), unitName);
    ensureDivisionTable(params);
    // Named with its class because a virtual call would not reach a derived class from a
    // constructor anyway.
    CCrcHashAlgorithm::Reset();
}

void CCrcHashAlgorithm::ProcessData(const void* data, int size)
{
    Require(size >= 0 && (data != nullptr || size == 0), unitName);
    // Needed for zlib too: its crc32 answers a null pointer with the start value, which would wipe
    // out the register.
    if (size == 0) {
        return;
    }
    const auto* const bytes = static_cast<const unsigned char*>(data);
    if (isDividedAsInZlib(*params)) {
        // crc32 inverts the register on entry and on return. The two complements undo this, so
        // that reg holds the same bits as with the table: a fresh 0xFFFFFFFF is passed as 0.
        reg = ~static_cast<unsigned>(crc32(~reg, bytes, static_cast<unsigned>(size)));
        return;
    }
    const unsigned* const table = params->DivisionTable;
    unsigned rest = reg;
    if (params->DataBitOrder == CParams::BO_MsbFirst) {
        for (int i = 0; i < size; i++) {
            rest = rest << 8 ^ table[rest >> 24 ^ bytes[i]];
        }
    } else {
        for (int i = 0; i < size; i++) {
            rest = rest >> 8 ^ table[(rest & 0xFF) ^ bytes[i]];
        }
    }
    reg = rest;
}

void CCrcHashAlgorithm::GetResult(Brv::CArray<unsigned char>& result) const
{
    const unsigned value = GetResult();
    // Rounded up to whole bytes. For 12 bits and the value 0xABC, highest bit first gives AB C0,
    // lowest bit first BC 0A.
    const int byteCount = (params->Width + 7) / 8;
    result.DeleteAll();
    for (int i = 0; i < byteCount; i++) {
        const bool isMsbFirst = params->ResultBitOrder == CParams::BO_MsbFirst;
        result.Add(static_cast<unsigned char>(isMsbFirst ? value << topShift(*params) >> (24 - 8 * i) : value >> 8 * i));
    }
}

unsigned CCrcHashAlgorithm::GetResult() const
{
    // The register is aligned for the data's order. Reversing all 32 bits also moves it to the
    // other end, so that afterwards the result's order alone tells whether it has to come down
    // from the top.
    unsigned value = params->DataBitOrder == params->ResultBitOrder ? reg : reverseBits(reg);
    if (params->ResultBitOrder == CParams::BO_MsbFirst) {
        value >>= topShift(*params);
    }
    return value ^ params->FinalXorMask;
}

void CCrcHashAlgorithm::Reset()
{
    // The steps of GetResult backwards, without the final mask. With 16 bits and both orders
    // highest first, 0xFFFF becomes 0xFFFF0000.
    reg = params->InitialValue;
    if (params->ResultBitOrder == CParams::BO_MsbFirst) {
        reg <<= topShift(*params);
    }
    if (params->DataBitOrder != params->ResultBitOrder) {
        reg = reverseBits(reg);
    }
}
