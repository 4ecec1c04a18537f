// The MD5 and SHA-1 digests of data.
#pragma once

#include "Mosswick/HashAlgorithm.h"

#include <nettle/md5.h>
#include <nettle/nettle-meta.h>
#include <nettle/sha1.h>

#include <algorithm>
#include <iterator>

// A digest as a plain value of Size bytes, which can be copied and compared byte by byte.
template<int Size>
struct CMessageDigest {
    unsigned char Bytes[Size];

    bool operator==(const CMessageDigest&) const = default;
};

// Hash and TContext must belong together: nettle takes the context as an untyped pointer, so the
// compiler does not notice a wrong pair. Size is the length of the whole digest.
template<class TContext, const nettle_hash& Hash, int Size>
class CMessageDigestAlgorithm : public CHashAlgorithm {
public:
    CMessageDigestAlgorithm() { Hash.init(&context); }

    void ProcessData(const void* data, int size) override
    {
        Brv::Require(size >= 0 && (data != nullptr || size == 0), L"MessageDigests");
        Hash.update(&context, static_cast<std::size_t>(size), static_cast<const unsigned char*>(data));
    }
    void GetResult(Brv::CArray<unsigned char>& result) const override
    {
        const CMessageDigest<Size> digest = GetResult();
        // Whatever the array held before is replaced.
        result.SetSize(Size);
        std::copy(std::begin(digest.Bytes), std::end(digest.Bytes), result.begin());
    }
    // Works on a copy, so that the running context can take more data and give another result
    // later.
    CMessageDigest<Size> GetResult() const
    {
        // Taking the digest ends a context.
        TContext copy = context;
        CMessageDigest<Size> digest;
        Hash.digest(&copy, Size, digest.Bytes);
        return digest;
    }
    void Reset() override { Hash.init(&context); }

private:
    TContext context;
};

using CMd5Digest = CMessageDigest<MD5_DIGEST_SIZE>;
using CMd5HashAlgorithm = CMessageDigestAlgorithm<md5_ctx, nettle_md5, MD5_DIGEST_SIZE>;
using CSha1Digest = CMessageDigest<SHA1_DIGEST_SIZE>;
using CSha1HashAlgorithm = CMessageDigestAlgorithm<sha1_ctx, nettle_sha1, SHA1_DIGEST_SIZE>;
