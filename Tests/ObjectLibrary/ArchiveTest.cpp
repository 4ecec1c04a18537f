/*
 * Checks the archive that stores numbers, texts and objects and loads them again. Most tests store
 * into bytes, load those bytes and compare, and the golden comparisons pin the stored form itself.
 * CArchivedNode is a registered class whose Next pointer nests one object record in another. The
 * later tests turn to wrong use, bad records, damaged bytes and failing memory.
 */
#include "BrevoObjects/Array.h"
#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/String.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"

#include <gtest/gtest.h>

using Brv::CArchive;
using Brv::CPtr;
using Brv::CUnicodeString;

namespace Testing {

// A registered class whose objects hold others, for the archive's object records.
class CArchivedNode : public virtual Brv::IObject {
public:
    int Number = 0;
    CUnicodeString Name;
    CPtr<Brv::IObject> Next;

    // The same function stores and loads, so the order of these calls is the format. Moving or
    // adding one makes earlier records unreadable unless the version is raised and told apart
    // here.
    void Serialize(CArchive& archive) override
    {
        archive.SerializeVersion(2);
        archive.Serialize(Number);
        archive.Serialize(Name);
        archive.Serialize(Next);
    }
};

static const Brv::CClassRegistrar<CArchivedNode> nodeRegistrar(L"Testing.ArchivedNode");
// A second name under which records of the same class can be loaded; the hand-written records
// below use it.
static const CAdditionalClassNameRegistrar oldNodeName(L"Testing.ArchivedNode", L"OldNode");

} // namespace Testing

using Testing::CArchivedNode;

namespace {

CPtr<CArchivedNode> makeNode(int number, const wchar_t* name, CPtr<Brv::IObject> next = nullptr)
{
    CPtr<CArchivedNode> node(new CArchivedNode);
    node->Number = number;
    node->Name = name;
    node->Next = next;
    return node;
}

// The values lie around the limits of signed and unsigned bytes, of 16 bits and of int. The
// smallest int is written as a difference because 2147483648 does not fit into an int.
const int smallValues[] = { 0, 1, -1, 126, 127, 128, -126, -127, -128, -129, 255, 256, 65535, 1000000, -1000000, 2147483647,
    -2147483647 - 1 };

CUnicodeString everyKindOfText()
{
    // UTF-8 needs one more byte from 0x80, 0x800 and 0x10000 on, and the list has characters on
    // both sides of the first two limits. 0xD83D and 0xDE00 must come back as two characters, not
    // as the one they would form. The zero in the middle is why the length is passed along.
    const wchar_t characters[] = { L'A', 0x7F, 0x80, 0x7FF, 0x800, 0x2028, 0xFFFC, 0xD83D, 0xDE00, 0xFFFF, 0x1F600, 0x10FFFF, 0,
        L'\t', L'\n' };
    return CUnicodeString(characters, static_cast<int>(std::size(characters)));
}

} // namespace

TEST(Archive, KeepsSmallValuesForEver)
{
    const Testing::CBytes bytes = Testing::StoreWith([](CArchive& archive) {
        for (const int value : smallValues) {
            archive.WriteSmallValue(value);
        }
    });
    Testing::ExpectGolden("SmallValues", bytes);
    Testing::LoadWith(bytes, [](CArchive& archive) {
        for (const int value : smallValues) {
            EXPECT_EQ(archive.ReadSmallValue(), value);
        }
    });
}

TEST(Archive, StoresEnumerationsAsWholeNumbers)
{
    enum TNarrow : unsigned char { First = 3 };
    enum class TSigned { Last = -2 };
    const Testing::CBytes bytes = Testing::StoreWith([](CArchive& archive) { archive << First << TSigned::Last; });
    // Both take four bytes with the lowest first, although TNarrow itself is one byte: 3 is 03 00
    // 00 00 and -2 is FE FF FF FF.
    EXPECT_EQ(bytes, Testing::Hex("03 00 00 00 FE FF FF FF"));
    Testing::LoadWith(bytes, [](CArchive& archive) {
        TNarrow first{};
        TSigned last{};
        archive >> first >> last;
        EXPECT_EQ(first, First);
        EXPECT_EQ(last, TSigned::Last);
    });
}

TEST(Archive, KeepsTextsForEver)
{
    const CUnicodeString text = everyKindOfText();
    const Testing::CBytes bytes = Testing::StoreWith([&](CArchive& archive) {
        archive << CUnicodeString() << text << Brv::CString("8-bit \xFF", 7) << CUnicodeString(std::wstring(70, L'\x416').c_str());
    });
    Testing::ExpectGolden("Texts", bytes);
    Testing::LoadWith(bytes, [&](CArchive& archive) {
        // The text starts full, so loading an empty one has to clear it.
        CUnicodeString empty(L"full");
        CUnicodeString loaded;
        Brv::CString narrow;
        archive >> empty >> loaded >> narrow;
        EXPECT_TRUE(empty.IsEmpty());
        ASSERT_EQ(loaded.Length(), text.Length());
        // The text holds a zero character, and wmemcmp compares past it.
        EXPECT_EQ(std::wmemcmp(loaded.Ptr(), text.Ptr(), text.Length()), 0);
        EXPECT_TRUE(narrow == Brv::CString("8-bit \xFF", 7));
    });
}

TEST(Archive, StoresWhatIsNoCharacterAsReplacement)
{
    // The last code point is 0x10FFFF, so neither of the two middle values is a character. Each
    // becomes one U+FFFD, and the length stays 4.
    const wchar_t characters[] = { L'a', 0x200000, -1, L'b' };
    CUnicodeString loaded;
    Testing::LoadBytes(Testing::StoredBytes(CUnicodeString(characters, 4)), loaded);
    // The literal is split because b is a hexadecimal digit and would be read as part of the
    // escape before it.
    EXPECT_EQ(loaded, L"a\xFFFD\xFFFD" L"b");
}

TEST(Archive, KeepsObjectRecordsForEver)
{
    const CPtr<CArchivedNode> node = makeNode(258, L"outer", makeNode(-1, L"inner"));
    const Testing::CBytes bytes = Testing::StoredBytes(node);
    Testing::ExpectGolden("ObjectRecord", bytes);

    CPtr<CArchivedNode> loaded;
    Testing::LoadBytes(bytes, loaded);
    EXPECT_EQ(loaded->Number, 258);
    EXPECT_TRUE(Brv::IsEqualBySerialization(loaded, node));
    // A single reference shows that loading keeps none of its own; another one would keep the
    // object alive for good.
    EXPECT_EQ(loaded->ReferenceCount(), 1);

    // The pointer starts with an object, so loading a stored null has to release it.
    CPtr<CArchivedNode> null = node;
    Testing::LoadBytes(Testing::StoredBytes(CPtr<CArchivedNode>()), null);
    EXPECT_EQ(null.Ptr(), nullptr);
}

TEST(Archive, CrossesItsBufferAnywhere)
{
    // Buffers of 1 and 3 bytes are smaller than an int, so even a single number has to cross from
    // one filling to the next. The texts grow from 0 to 49 characters and shift the later values
    // to ever other places in the buffer.
    for (const int bufferSize : { 1, 3, 7, 8, 9, 100 }) {
        Brv::CMemoryFile file(16);
        CArchive storing(&file, CArchive::Storing, bufferSize);
        for (int i = 0; i < 50; i++) {
            storing << i << static_cast<short>(i) << CUnicodeString(std::wstring(i, L'x').c_str());
        }
        // Bytes can still wait in the buffer, so the archive is closed before the file is turned
        // back to its beginning.
        storing.Close();
        file.Seek(0, Brv::CBaseFile::Begin);
        CArchive loading(&file, CArchive::Loading, bufferSize);
        for (int i = 0; i < 50; i++) {
            int number = -1;
            short half = -1;
            CUnicodeString text;
            loading >> number >> half >> text;
            ASSERT_EQ(number, i);
            ASSERT_EQ(half, i);
            ASSERT_EQ(text.Length(), i);
        }
        // Nothing is left over, and one read more must fail as the end of the file instead of
        // giving a number.
        EXPECT_EQ(loading.GetUnreadLength(), 0);
        int more = 0;
        EXPECT_FILE_ERROR(loading >> more, Brv::CFileException::EndOfFile);
    }
}

TEST(Archive, ChecksItsUse)
{
    int value = 0;
    const Testing::CBytes one = Testing::Hex("01");
    // This archive is loading, so writing is an error, as are a negative count and any reading
    // after Close.
    Testing::LoadWith(one, [&](CArchive& archive) {
        EXPECT_INTERNAL_ERROR(archive.Write(&value, 4), L"BrevoObjects/Inc/Archive", 244);
        EXPECT_INTERNAL_ERROR(archive.Read(&value, -1), L"BrevoObjects/Inc/Archive", 223);
        archive.Close();
        EXPECT_INTERNAL_ERROR(archive.Read(&value, 1), L"BrevoObjects/Inc/Archive", 222);
    });
    bool flag = false;
    // Only 0 and 1 are stored for a bool, so a 2 is taken as a bad archive.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("02"), flag), Brv::ERR_BAD_ARCHIVE);
    Testing::LoadWith(Testing::Hex("03"), [](CArchive& archive) { EXPECT_EQ(archive.SerializeVersion(3), 3); });
    // A version above the one the code knows is refused, since the fields behind it cannot be
    // understood.
    Testing::LoadWith(Testing::Hex("04"), [](CArchive& archive) {
        EXPECT_CHECK(archive.SerializeVersion(3), Brv::ERR_BAD_ARCHIVE_VERSION);
    });
}

TEST(Archive, RefusesBadObjectRecords)
{
    CPtr<CArchivedNode> node;
    // A record begins with the name of its class, so a name alone is enough to reach the failing
    // lookup.
    const Testing::CBytes unknown = Testing::StoredBytes(Brv::CString("Testing.Unknown"));
    EXPECT_CHECK(Testing::LoadBytes(unknown, node), Brv::ERR_BAD_ARCHIVE);

    // Records nested without end would exhaust the stack.
    const Testing::CBytes deep = Testing::StoreWith([](CArchive& archive) {
        // Each round writes one node by hand: class name, version 2, number and empty name. Where
        // Next belongs, the record of the following round begins, so the records nest 1000 deep.
        for (int i = 0; i < 1000; i++) {
            archive << Brv::CString("OldNode");
            archive.WriteSmallValue(2);
            archive << i << CUnicodeString();
        }
    });
    EXPECT_CHECK(Testing::LoadBytes(deep, node), Brv::ERR_BAD_ARCHIVE);

    for (int i = 0; i < 100; i++) {
        node = makeNode(i, L"", node);
    }
    // A chain of 100 nodes is still stored and loaded. The next node makes it 101, and storing
    // refuses it already, so no archive is written that could not be read back.
    Testing::LoadBytes(Testing::StoredBytes(node), node);
    node = makeNode(100, L"", node);
    EXPECT_CHECK(Testing::StoredBytes(node), Brv::ERR_BAD_ARCHIVE);
}

TEST(Archive, ForgetsClassesThatAreGone)
{
    class CPassing : public Brv::IObject {
    public:
        void Serialize(CArchive&) override {}
    };
    Testing::CBytes bytes;
    CPtr<Brv::IObject> object(new CPassing);
    {
        // The class is known only while the registrar lives. After the block the same bytes that
        // were just loaded name an unknown class, although the object made from them still exists.
        const Brv::CClassRegistrar<CPassing> registrar(L"Testing.Passing");
        bytes = Testing::StoredBytes(object);
        Testing::LoadBytes(bytes, object);
    }
    EXPECT_CHECK(Testing::LoadBytes(bytes, object), Brv::ERR_BAD_ARCHIVE);
}

TEST(Archive, SurvivesDamage)
{
    Brv::CArray<CPtr<CArchivedNode>> nodes;
    nodes.Add(makeNode(1, L"one", makeNode(2, L"\x4E8C")));
    nodes.Add(nullptr);
    // The array is local to the callback, so whatever was loaded before an error is released with
    // it.
    Testing::ExpectSurvivesDamage(Testing::StoredBytes(nodes), [](CArchive& archive) {
        Brv::CArray<CPtr<CArchivedNode>> loaded;
        archive >> loaded;
    });
}

TEST(Archive, SurvivesFailingMemory)
{
    const CPtr<CArchivedNode> node = makeNode(1, L"a name that needs a block of its own", makeNode(2, L"inner"));
    const Testing::CBytes bytes = Testing::StoredBytes(node);
    // An allocation inside attempt may fail, so what it fills is declared outside and must still
    // be usable and destructible afterwards.
    Testing::ExpectSurvivesFailingMemory([&](const Testing::TAttempt& attempt) {
        CPtr<CArchivedNode> loaded;
        attempt([&] { Testing::LoadBytes(bytes, loaded); });
        Brv::CArray<CUnicodeString> names;
        attempt([&] {
            for (int i = 0; i < 20; i++) {
                names.Add(node->Name + L'!');
            }
        });
        // The array may hold fewer than 20 names after a failure, but those it holds must be
        // complete.
        for (const CUnicodeString& name : names) {
            EXPECT_EQ(name.Length(), node->Name.Length() + 1);
        }
    });
}
