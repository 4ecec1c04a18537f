#include "Mosswick/ChecksumHashAlgorithm.h"

#include <bit>

void CChecksumHashAlgorithm::ProcessData(const void* data, int size)
{
    Brv::Require(size >= 0 && (data != nullptr || size == 0), L"ChecksumHashAlgorithm");
    const auto* const bytes = static_cast<const unsigned char*>(data);
    for (int i = 0; i < size; i++) {
        add(bytes[i]);
    }
}

void CChecksumHashAlgorithm::GetResult(Brv::CArray<unsigned char>& result) const
{
    result.DeleteAll();
    for (int shift = 0; shift < 32; shift += 8) {
        result.Add(static_cast<unsigned char>(state >> shift));
    }
}

void CChecksumHashAlgorithm::Add(const Brv::CCharSet& set)
{
    for (int member = set.FindNextElement(-1); member >= 0; member = set.FindNextElement(member)) {
        add(static_cast<unsigned>(static_cast<signed char>(member)));
    }
}

void CChecksumHashAlgorithm::add(unsigned value)
{
    state = std::rotl(state, 5) ^ value;
}
