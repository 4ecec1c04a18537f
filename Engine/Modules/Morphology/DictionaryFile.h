// The form of the engine's dictionary files.
//
//   "QLXD" | version 0 | LANGID | int32 count | each word: text, int32 weight | checksum
//
// An empty file is an empty dictionary of no language.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/Morphology/Engine.h"

class CDictionaryContent : public Brv::IObject {
public:
    unsigned short Language = 0;
    Brv::CArray<Morphology::CWordForm> Words;
};

// A missing file raises the file exception, a damaged one ERR_BAD_ARCHIVE.
Brv::CPtr<CDictionaryContent> ReadDictionaryFile(const Brv::CUnicodeString& path);
// Takes the place of an existing file only when it is written whole.
void WriteDictionaryFile(const Brv::CUnicodeString& path, const CDictionaryContent& content);
