// The language of registry scripts: what a component writes into the registry when it is registered
// and takes out again when it is not.
//
//   HKCU {                                     the root's name, short or in full
//       Software {
//           NoRemove Engine = s 'default' {    a key, maybe with a default value and contents
//               val Name = s 'It''s text'      text
//               val Level = d 0x1F             a number
//               val Bytes = b '01 02 FF'       bytes
//               Delete val Old                 a value without data
//           }
//       }
//   }
//
// Tokens are separated by white space and comments as in C++, so "{" stands alone. Single quotes keep
// everything between them, and two of them there stand for one. Letter case does not matter in what
// belongs to the language. Every error is an internal error: scripts come with the program.
#pragma once

#include "BrevoObjects/PointerArray.h"
#include "ObjectLibrary/UnicodeString.h"

enum TRegScriptFlags : unsigned {
    RSF_ForceRemove = 1,
    RSF_NoRemove = 2,
    RSF_Delete = 4
};

// As the registry numbers them.
enum TRegScriptValueType : unsigned {
    RSVT_None = 0,
    // Wide characters with their terminator.
    RSVT_String = 1,
    RSVT_Binary = 3,
    RSVT_Number = 4
};

struct CRegScriptValueNode {
    // Empty for the key's default value.
    Brv::CUnicodeString name;
    unsigned flags = 0;
    TRegScriptValueType type = RSVT_None;
    Brv::CArray<unsigned char> data;
};

struct CRegScriptKeyNode;

struct CRegScriptKeyContent {
    Brv::CPointerArray<CRegScriptKeyNode> subkeys;
    // A default value is the first.
    Brv::CPointerArray<CRegScriptValueNode> values;
};

struct CRegScriptKeyNode : CRegScriptKeyContent {
    Brv::CUnicodeString name;
    unsigned flags = 0;
};

struct CRegScriptRootKeyNode : CRegScriptKeyContent {
    void* root = nullptr;
};

class CRegScriptParser {
public:
    explicit CRegScriptParser(const Brv::CUnicodeString& text) : text(text) {}

    // Replaces the roots by those of the script.
    void Process(Brv::CPointerArray<CRegScriptRootKeyNode>& roots);

private:
    Brv::CUnicodeString text;
    int position = 0;
    int keyDepth = 0;

    bool atEnd();
    void skipWhitespace();
    Brv::CUnicodeString parseToken();
    Brv::CUnicodeString parseSimpleToken();
    Brv::CUnicodeString parseQuotedToken();
    // Reads on only if the next token is the keyword.
    bool checkToken(const wchar_t* keyword);

    CRegScriptRootKeyNode* parseRootKey();
    void parseKeyContent(CRegScriptKeyContent& content);
    void parseEntry(CRegScriptKeyContent& content);
    unsigned parseFlags();
    CRegScriptKeyNode* parseKey(unsigned flags);
    CRegScriptValueNode* parseValue(unsigned flags);
    CRegScriptValueNode* parseDefaultValue();
    void parseValueData(CRegScriptValueNode& value);
};
