/*
 * Checks what sets CPropertySetExt apart: it sorts its entries by name and creates a loaded value
 * only when that is asked for. Most tests store a set to bytes, load these and compare names,
 * objects or the bytes written again. The last test turns to single entries and the internal
 * errors they raise when misused.
 */
#include "Interfaces/PropertySetExt.h"

#include "Interfaces/PropertySetImpl.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

using Brv::CPtr;
using Testing::NamesOf;
using Testing::NewInt;
using Testing::ReadInt;

namespace {

// One record in an own set: name "n" and an integer value of which a byte is missing.
const char* const cutValue = "01 01 6E 16 50 72 6F 70 65 72 74 69 65 73 2E 49 6E 74 50 72 6F 70 65 72 74 79 03 01 02 03 00";

} // namespace

TEST(PropertySetExt, SortsByName)
{
    CPropertySetImpl source;
    CPropertySetExt set;
    // The names come unsorted, and the first character of each is also its value, so a mix-up
    // shows. 0xFFFF must come before 0x10000; a comparison by UTF-16 units would turn them round,
    // as 0x10000 begins with 0xD800 there.
    for (const wchar_t* const name : { L"b", L"a", L"\x10000", L"c", L"B", L"\xFFFF", L"aa", L"e", L"d", L"f" }) {
        source.SetProperty(name, NewInt(name[0]));
        set.SetProperty(name, NewInt(name[0]));
    }
    const std::vector<std::wstring> sorted = { L"B", L"a", L"aa", L"b", L"c", L"d", L"e", L"f", L"\xFFFF", L"\x10000" };
    EXPECT_EQ(NamesOf(set), sorted);

    CPropertySetExt loaded;
    Testing::LoadBytes(Testing::StoredBytes(source), loaded);
    EXPECT_EQ(NamesOf(loaded), sorted);
    CPropertySetExt copied;
    copied.CopyAllPropertiesFrom(&source);
    for (const std::wstring& name : sorted) {
        EXPECT_EQ(ReadInt(loaded, name.c_str()), static_cast<int>(name[0]));
        EXPECT_EQ(ReadInt(copied, name.c_str()), static_cast<int>(name[0]));
    }

    // Also what came before a bad record must be found again.
    const Testing::CBytes bytes = Testing::StoredBytes(source);
    // Takes off the closing empty name and two of the four bytes of the value of "f", which was
    // stored last, so nine of the ten names remain.
    const Testing::CBytes cut(bytes.begin(), bytes.end() - 3);
    EXPECT_FILE_ERROR(Testing::LoadBytes(cut, loaded), Brv::CFileException::EndOfFile);
    EXPECT_EQ(NamesOf(loaded).size(), sorted.size() - 1);
    EXPECT_EQ(ReadInt(loaded, L"a"), L'a');
}

TEST(PropertySetExt, CreatesAValueWhenItIsAskedFor)
{
    CPropertySetExt set;
    set.SetProperty(L"n", NewInt(7));
    const Testing::CBytes bytes = Testing::StoredBytes(set);
    Testing::LoadBytes(bytes, set);
    // This reference keeps the first object alive after the set lets go of it, so the object
    // created next cannot get the same address.
    const CPtr<const Brv::IObject> value(set.GetProperty(L"n"));
    EXPECT_EQ(set.GetProperty(L"n"), value.Ptr());

    set.FreeProperty(L"n");
    // Freeing twice, or freeing a name that is not there, does nothing.
    set.FreeProperty(L"n");
    set.FreeProperty(L"missing");
    EXPECT_EQ(value->ReferenceCount(), 1);
    EXPECT_EQ(Testing::StoredBytes(set), bytes);
    EXPECT_NE(set.GetProperty(L"n"), value.Ptr());
    EXPECT_EQ(ReadInt(set, L"n"), 7);
}

TEST(PropertySetExt, KeepsTheBytesOfAValueThatCannotBeRead)
{
    CPropertySetExt set;
    Testing::LoadBytes(Testing::Hex(cutValue), set);
    // The second round shows that a failed read leaves the bytes in place and fails in the same
    // way again.
    for (int i = 0; i < 2; i++) {
        EXPECT_FILE_ERROR(set.GetProperty(L"n"), Brv::CFileException::EndOfFile);
    }
    EXPECT_EQ(Testing::StoredBytes(set), Testing::Hex(cutValue));
}

TEST(PropertySetExt, ChecksItsEntries)
{
    using CProperty = CPropertySetExt::CProperty;
    const wchar_t* const unitName = L"src/PropertySetExt";
    EXPECT_INTERNAL_ERROR(CProperty(L"", NewInt(1)), unitName, 187);
    EXPECT_INTERNAL_ERROR(CProperty(L"n", nullptr), unitName, 188);
    const CProperty end;
    EXPECT_INTERNAL_ERROR(end.GetReadyValue(), unitName, 217);
    EXPECT_INTERNAL_ERROR(end.FreeReadyValue(), unitName, 251);
    // Store gets an archive for loading here, and Load below gets one for storing; each refuses
    // the wrong direction.
    Testing::LoadWith(Testing::Hex("00"),
        [&](Brv::CArchive& archive) { EXPECT_INTERNAL_ERROR(end.Store(archive), unitName, 293); });
    Testing::StoreWith([&](Brv::CArchive& archive) { EXPECT_INTERNAL_ERROR(CProperty().Load(archive, 1), unitName, 330); });
}
