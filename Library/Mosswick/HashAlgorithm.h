// Hashes of data that comes piece by piece: bytes, objects in their stored form, and files.
//
//   CMd5HashAlgorithm md5;
//   md5.ProcessFile(path);
//   const CMd5Digest digest = md5.GetResult();
//
// Asking for the result changes nothing: more data may follow.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/BaseFile.h"

class CHashAlgorithm {
public:
    virtual ~CHashAlgorithm() = default;
    virtual void ProcessData(const void* data, int size) = 0;
    virtual void GetResult(Brv::CArray<unsigned char>& result) const = 0;
    virtual void Reset() = 0;

    void ProcessObject(const Brv::IObject* object);
    // From the file's position to its end.
    void ProcessFile(Brv::CBaseFile* file);
    void ProcessFile(const Brv::CUnicodeString& fileName);
};
