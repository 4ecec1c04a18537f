#include "Mosswick/RegScriptParser.h"

#include "Mosswick/PtrOwner.h"
#include "Mosswick/TextTools.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

using Brv::CArray;
using Brv::CUnicodeString;
using Brv::Require;

namespace {

constexpr Brv::CErrorUnit unitName(L"RegScriptInterpreter", 1);

constexpr struct {
    const wchar_t* ShortName;
    const wchar_t* LongName;
    std::uintptr_t Handle;
} rootKeys[] = {
    { L"HKCR", L"HKEY_CLASSES_ROOT", 0x80000000 },
    { L"HKCU", L"HKEY_CURRENT_USER", 0x80000001 },
    { L"HKLM", L"HKEY_LOCAL_MACHINE", 0x80000002 },
    { L"HKU", L"HKEY_USERS", 0x80000003 },
    { L"HKPD", L"HKEY_PERFORMANCE_DATA", 0x80000004 },
    { L"HKCC", L"HKEY_CURRENT_CONFIG", 0x80000005 },
    { L"HKDD", L"HKEY_DYN_DATA", 0x80000006 },
};

constexpr struct {
    const wchar_t* Keyword;
    TRegScriptFlags Flag;
} flagKeywords[] = {
    { L"ForceRemove", RSF_ForceRemove },
    { L"NoRemove", RSF_NoRemove },
    { L"Delete", RSF_Delete },
};

constexpr struct {
    const wchar_t* Letter;
    TRegScriptValueType Type;
} valueTypes[] = {
    { L"s", RSVT_String },
    { L"d", RSVT_Number },
    { L"b", RSVT_Binary },
};

void* rootKeyHandle(const CUnicodeString& name)
{
    const auto* const key = std::ranges::find_if(rootKeys,
        [&](const auto& root) { return name.CompareNoCase(root.ShortName) == 0 || name.CompareNoCase(root.LongName) == 0; });
    Require(key != std::end(rootKeys), unitName);
    return reinterpret_cast<void*>(key->Handle);
}

TRegScriptValueType valueType(const CUnicodeString& letter)
{
    const auto* const type = std::ranges::find_if(valueTypes, [&](const auto& t) { return letter.CompareNoCase(t.Letter) == 0; });
    Require(type != std::end(valueTypes), unitName);
    return type->Type;
}

void addBytes(const void* bytes, std::size_t size, CArray<unsigned char>& data)
{
    const int oldSize = data.Size();
    data.SetSize(oldSize + static_cast<int>(size));
    std::copy_n(static_cast<const unsigned char*>(bytes), size, data.Ptr() + oldSize);
}

void stringToBinary(const CUnicodeString& token, CArray<unsigned char>& data)
{
    addBytes(token.Ptr(), (token.Length() + 1) * sizeof(wchar_t), data);
}

void numberToBinary(const CUnicodeString& token, CArray<unsigned char>& data)
{
    unsigned value = 0;
    const bool isHexadecimal = token.Length() >= 3 && token.CompareSubstrNoCase(0, L"0x", 0);
    Require(isHexadecimal ? token.Mid(2, token.Length()).Value(value, 16) : token.Value(value, 10), unitName);
    addBytes(&value, sizeof(value), data);
}

// Pairs of digits with any white space between them.
void hexToBinary(const CUnicodeString& token, CArray<unsigned char>& data)
{
    for (int i = 0; i < token.Length();) {
        if (Brv::IsSpace(token[i])) {
            i++;
            continue;
        }
        unsigned value = 0;
        Require(i + 1 < token.Length() && !Brv::IsSpace(token[i + 1]), unitName);
        Require(token.Mid(i, 2).Value(value, 16), unitName);
        data.Add(static_cast<unsigned char>(value));
        i += 2;
    }
}

template<class T>
void addNode(Brv::CPointerArray<T>& nodes, T* node)
{
    CPtrOwner<T> owner(node);
    nodes.Add(node);
    owner.Release();
}

} // namespace

void CRegScriptParser::Process(Brv::CPointerArray<CRegScriptRootKeyNode>& roots)
{
    roots.DeleteAt(0, roots.Size());
    while (!atEnd()) {
        addNode(roots, parseRootKey());
    }
}

bool CRegScriptParser::atEnd()
{
    skipWhitespace();
    return position == text.Length();
}

void CRegScriptParser::skipWhitespace()
{
    const std::wstring_view whole(text.Ptr(), text.Length());
    while (true) {
        while (position < text.Length() && Brv::IsSpace(text[position])) {
            position++;
        }
        const std::wstring_view rest = whole.substr(position);
        if (rest.starts_with(L"/*")) {
            const std::size_t end = rest.find(L"*/", 2);
            Require(end != std::wstring_view::npos, unitName);
            position += static_cast<int>(end) + 2;
        } else if (rest.starts_with(L"//")) {
            int lineEnd = 0;
            const int nextLine = FindNextLine(text.Ptr(), position, lineEnd);
            position = nextLine < 0 ? text.Length() : nextLine;
        } else {
            return;
        }
    }
}

CUnicodeString CRegScriptParser::parseToken()
{
    Require(!atEnd(), unitName);
    return text[position] == L'\'' ? parseQuotedToken() : parseSimpleToken();
}

CUnicodeString CRegScriptParser::parseSimpleToken()
{
    const int start = position;
    while (position < text.Length() && text[position] != L'\'' && !Brv::IsSpace(text[position])) {
        position++;
    }
    return text.Mid(start, position - start);
}

CUnicodeString CRegScriptParser::parseQuotedToken()
{
    CUnicodeString token;
    while (true) {
        const int start = position + 1;
        position = text.Find(L'\'', start);
        Require(position >= 0, unitName);
        token += text.Mid(start, position - start);
        position++;
        if (text[position] != L'\'') {
            return token;
        }
        token += L'\'';
    }
}

bool CRegScriptParser::checkToken(const wchar_t* keyword)
{
    const int start = position;
    if (parseToken().CompareNoCase(keyword) == 0) {
        return true;
    }
    position = start;
    return false;
}

CRegScriptRootKeyNode* CRegScriptParser::parseRootKey()
{
    CPtrOwner<CRegScriptRootKeyNode> key(new CRegScriptRootKeyNode);
    key->root = rootKeyHandle(parseToken());
    parseKeyContent(*key);
    return key.Release();
}

void CRegScriptParser::parseKeyContent(CRegScriptKeyContent& content)
{
    // No registry has deeper keys, and the stack must bear them.
    constexpr int maximumDepth = 512;
    Require(keyDepth < maximumDepth, unitName);
    keyDepth++;
    if (checkToken(L"=")) {
        addNode(content.values, parseDefaultValue());
    }
    if (checkToken(L"{")) {
        while (!checkToken(L"}")) {
            parseEntry(content);
        }
    }
    keyDepth--;
}

void CRegScriptParser::parseEntry(CRegScriptKeyContent& content)
{
    const unsigned flags = parseFlags();
    if (checkToken(L"val")) {
        addNode(content.values, parseValue(flags));
    } else {
        addNode(content.subkeys, parseKey(flags));
    }
}

unsigned CRegScriptParser::parseFlags()
{
    unsigned flags = 0;
    while (true) {
        const auto* const keyword = std::ranges::find_if(flagKeywords, [&](const auto& flag) { return checkToken(flag.Keyword); });
        if (keyword == std::end(flagKeywords)) {
            return flags;
        }
        flags |= keyword->Flag;
    }
}

CRegScriptKeyNode* CRegScriptParser::parseKey(unsigned flags)
{
    CPtrOwner<CRegScriptKeyNode> key(new CRegScriptKeyNode);
    key->name = parseToken();
    // Each level of a path is an entry of its own.
    Require(!key->name.IsEmpty() && key->name.Find(L'\\') < 0, unitName);
    key->flags = flags;
    parseKeyContent(*key);
    return key.Release();
}

CRegScriptValueNode* CRegScriptParser::parseValue(unsigned flags)
{
    CPtrOwner<CRegScriptValueNode> value(new CRegScriptValueNode);
    value->name = parseToken();
    value->flags = flags;
    if (checkToken(L"=")) {
        parseValueData(*value);
    }
    return value.Release();
}

CRegScriptValueNode* CRegScriptParser::parseDefaultValue()
{
    CPtrOwner<CRegScriptValueNode> value(new CRegScriptValueNode);
    parseValueData(*value);
    return value.Release();
}

void CRegScriptParser::parseValueData(CRegScriptValueNode& value)
{
    value.type = valueType(parseToken());
    const CUnicodeString token = parseToken();
    switch (value.type) {
    case RSVT_String:
        stringToBinary(token, value.data);
        break;
    case RSVT_Number:
        numberToBinary(token, value.data);
        break;
    default:
        hexToBinary(token, value.data);
    }
}
