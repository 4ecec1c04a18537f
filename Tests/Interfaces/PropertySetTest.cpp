// What both property sets do alike.
#include "Interfaces/PropertySetExt.h"
#include "Interfaces/PropertySetImpl.h"
#include "Interfaces/SetScalarProperty.h"
#include "ObjectLibrary/String.h"
#include "Support/Damaged.h"
#include "Support/Expect.h"
#include "Support/FailingMemory.h"
#include "Support/Golden.h"
#include "Support/Properties.h"

#include <gtest/gtest.h>

using Brv::CArchive;
using Brv::CArray;
using Brv::CPtr;
using Brv::CUnicodeString;
using Testing::NamesOf;
using Testing::NewInt;
using Testing::ReadInt;

namespace {

// An object that can be held in a set but never stored.
class CUnnamedClass : public virtual Brv::IObject {};

// A set with one record of each kind in the order of names.
Testing::CBytes storedSample()
{
    CPropertySetImpl set;
    // The names begin with a to d, so the set that sorts and the one that keeps the order of
    // arrival write the same bytes.
    set.SetProperty(L"a number", NewInt(258));
    SetScalarProperty<CUnicodeString>(&set, L"b text", L"caf\xE9", L"Properties.StringProperty");
    const CPtr<IPropertySet> inner = Brv::CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
    inner->SetProperty(L"inner", NewInt(-1));
    set.SetProperty(L"c set", inner);
    Testing::CBytes bytes = Testing::StoredBytes(set);
    // Drops the empty name that ends the records, so that one more can follow.
    bytes.pop_back();
    // A record is a name, a class name, a byte count and that many bytes. This one is written by
    // hand, since no object of an unregistered class could be made to store it. Its last string is
    // the empty name that ends the set again.
    const Testing::CBytes unknown = Testing::StoreWith([](CArchive& archive) {
        archive << CUnicodeString(L"d unknown") << Brv::CString("Testing.NoSuchClass");
        archive.WriteSmallValue(3);
        archive.Write("xyz", 3);
        archive << CUnicodeString();
    });
    bytes.insert(bytes.end(), unknown.begin(), unknown.end());
    return bytes;
}

// Sets within sets, `depth` of them.
Testing::CBytes storedNest(int depth)
{
    // The smallest set: version 1 and the closing empty name. Each pass wraps the bytes so far as
    // the value "n" of a new outer set.
    Testing::CBytes bytes = Testing::Hex("01 00");
    for (int i = 0; i < depth; i++) {
        // The lambda reads the old bytes while the new ones are written; the assignment comes only
        // after StoreWith has returned.
        bytes = Testing::StoreWith([&](CArchive& archive) {
            archive.WriteSmallValue(1);
            archive << CUnicodeString(L"n") << Brv::CString("Properties.StandalonePropertySet");
            archive.WriteSmallValue(static_cast<int>(bytes.size()));
            archive.Write(bytes.data(), static_cast<int>(bytes.size()));
            archive << CUnicodeString();
        });
    }
    return bytes;
}

// Asks for each value, because CPropertySetExt creates values only then and a bad one would pass
// unnoticed after mere loading.
void readAll(const IPropertySet& set)
{
    for (const std::wstring& name : NamesOf(set)) {
        set.GetProperty(name.c_str());
    }
}

// The unit name and places that each set reports with its internal errors. They follow the source
// of the sets, so when code moves there the numbers here must move too.
template<class TSet>
struct CErrorLines;
template<>
struct CErrorLines<CPropertySetImpl> {
    static constexpr const wchar_t* Source = L"src/PropertySetImpl";
    static constexpr int EmptyName = 75;
    static constexpr int NullSource = 118;
    static constexpr int EmptyValue = 104;
};
template<>
struct CErrorLines<CPropertySetExt> {
    static constexpr const wchar_t* Source = L"src/PropertySetExt";
    static constexpr int EmptyName = 56;
    static constexpr int NullSource = 92;
    static constexpr int EmptyValue = 103;
};

} // namespace

template<class TSet>
class PropertySet : public testing::Test {};

using TPropertySets = testing::Types<CPropertySetImpl, CPropertySetExt>;
// Runs each typed test below once for either set, with TypeParam as the set under test.
TYPED_TEST_SUITE(PropertySet, TPropertySets);

TYPED_TEST(PropertySet, HoldsTheCallersObjects)
{
    TypeParam set;
    EXPECT_FALSE(set.HasAnyProperty());
    // Null as a value removes the entry; where there is none, nothing happens and no empty entry
    // is left behind.
    set.SetProperty(L"missing", nullptr);
    EXPECT_FALSE(set.HasAnyProperty());

    const CPtr<Brv::IObject> value = NewInt(1);
    set.SetProperty(L"a", NewInt(0));
    set.SetProperty(L"b", NewInt(2));
    set.SetProperty(L"c", NewInt(3));
    set.SetProperty(L"a", value);
    // Setting the object that the set already holds must neither lose it nor count it twice: one
    // reference is that of the variable, the other that of the set.
    set.SetProperty(L"a", value);
    EXPECT_EQ(value->ReferenceCount(), 2);
    EXPECT_EQ(set.GetProperty(L"a"), value.Ptr());
    EXPECT_EQ(set.GetPropertyRW(L"a"), value.Ptr());
    // Names are compared with regard to case.
    EXPECT_EQ(set.GetProperty(L"A"), nullptr);
    EXPECT_EQ(NamesOf(set), (std::vector<std::wstring>{ L"a", L"b", L"c" }));

    set.SetProperty(L"a", nullptr);
    EXPECT_EQ(value->ReferenceCount(), 1);
    EXPECT_EQ(NamesOf(set), (std::vector<std::wstring>{ L"b", L"c" }));
    EXPECT_INTERNAL_ERROR(set.SetProperty(L"", value), CErrorLines<TypeParam>::Source, CErrorLines<TypeParam>::EmptyName);
}

TYPED_TEST(PropertySet, KeepsItsArchiveFormAndWhatItDoesNotKnow)
{
    const Testing::CBytes bytes = storedSample();
    Testing::ExpectGolden("PropertySet", bytes);
    TypeParam set;
    // Loading replaces the content, so this entry must not turn up in the bytes written
    // afterwards.
    set.SetProperty(L"former", NewInt(0));
    Testing::LoadBytes(bytes, set);
    EXPECT_EQ(Testing::StoredBytes(set), bytes) << "before any value is read";
    EXPECT_EQ(ReadInt(set, L"a number"), 258);
    const CPtr<const IPropertySet> inner(Brv::CheckedCast<IPropertySet>(set.GetProperty(L"c set")));
    EXPECT_EQ(ReadInt(*inner, L"inner"), -1);

    // A call that returns false must leave its output arguments alone, which this text makes
    // visible.
    CUnicodeString className = L"untouched";
    CArray<unsigned char> data;
    // Raw data exist only for a value that could not be created. The number has its object by now,
    // and "missing" has no entry at all.
    EXPECT_FALSE(set.GetPropertyRawData(L"a number", className, data));
    EXPECT_FALSE(set.GetPropertyRawData(L"missing", className, data));
    EXPECT_TRUE(className == L"untouched");
    // A value of an unknown class reads as null, yet its class name and bytes remain available and
    // are stored again unchanged.
    EXPECT_EQ(set.GetProperty(L"d unknown"), nullptr);
    EXPECT_TRUE(set.GetPropertyRawData(L"d unknown", className, data));
    EXPECT_TRUE(className == L"Testing.NoSuchClass");
    EXPECT_EQ(std::string(data.begin(), data.end()), "xyz");
    EXPECT_EQ(Testing::StoredBytes(set), bytes) << "after the values were read";

    TypeParam empty;
    EXPECT_EQ(Testing::StoredBytes(empty), Testing::Hex("01 00"));
    // Version 1 is the one written, as the line above shows; version 2 is refused.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("02 00"), empty), Brv::ERR_BAD_ARCHIVE_VERSION);
}

// A class that is to come from a module on demand is known, but the module may be gone.
TYPED_TEST(PropertySet, KeepsValuesWhoseModuleCanNotBeLoaded)
{
    Brv::RegisterDelayLoadedObjectModule(L"Testing.Gone", L"/nowhere/libGone.so");
    EXPECT_TRUE(Brv::IsRegisteredClassName(L"Testing.Gone"));
    const Testing::CBytes bytes = Testing::StoreWith([](CArchive& archive) {
        archive.SerializeVersion(1);
        archive << CUnicodeString(L"n") << Brv::CString("Testing.Gone");
        // The byte count 1 fits the single byte that the bool below takes.
        archive.WriteSmallValue(1);
        archive << true << CUnicodeString();
    });
    TypeParam set;
    Testing::LoadBytes(bytes, set);
    // The failed load of the module ends in null and not in an error, and the record survives the
    // next storing as it was.
    EXPECT_EQ(set.GetProperty(L"n"), nullptr);
    EXPECT_EQ(Testing::StoredBytes(set), bytes);
}

TYPED_TEST(PropertySet, ReadsTheNumberedClassesOfOlderSets)
{
    // Version 0 has a class number where later sets have a class name. For "a" the number 0A
    // becomes part of a made-up name, and one byte of data, 55, follows. For "b" FF announces a
    // GUID of 16 bytes, the first three groups with their low byte first: 02 61 09 99 reads as
    // 99096102. Its byte count is 0, and the last 00 ends the set.
    const Testing::CBytes bytes = Testing::Hex("00 01 61 0A 01 55 "
                                               "01 62 FF 02 61 09 99 46 C6 D2 11 96 90 00 80 48 D5 3A E3 00 00");
    TypeParam set;
    Testing::LoadBytes(bytes, set);
    CUnicodeString className;
    CArray<unsigned char> data;
    EXPECT_TRUE(set.GetPropertyRawData(L"a", className, data));
    EXPECT_TRUE(className == L"Brevo5StdPropertyClass0A");
    EXPECT_EQ(std::string(data.begin(), data.end()), "\x55");
    EXPECT_TRUE(set.GetPropertyRawData(L"b", className, data));
    EXPECT_TRUE(className == L"{99096102-C646-11D2-9690-008048D53AE3}");
    EXPECT_TRUE(data.IsEmpty());
}

TYPED_TEST(PropertySet, CopiesEveryValueThatCanBeStored)
{
    TypeParam source;
    Testing::LoadBytes(storedSample(), source);
    // This value can be asked for, but as its class has no registered name, storing leaves it out
    // without an error.
    source.SetProperty(L"e unnamed", new CUnnamedClass);
    EXPECT_NE(source.GetProperty(L"e unnamed"), nullptr);
    EXPECT_EQ(Testing::StoredBytes(source), storedSample());

    CPropertySetImpl copy;
    CPropertySetExt sortedCopy;
    // Copying goes through the interface, so each kind of set is filled from each kind of source.
    for (IPropertySet* const set : { static_cast<IPropertySet*>(&copy), static_cast<IPropertySet*>(&sortedCopy) }) {
        set->SetProperty(L"former", NewInt(0));
        set->CopyAllPropertiesFrom(&source);
        EXPECT_EQ(Testing::StoredBytes(*set), storedSample());
        // The copy has value objects of its own, so a change to one set does not reach the other.
        EXPECT_NE(set->GetProperty(L"a number"), source.GetProperty(L"a number"));
    }

    source.CopyAllPropertiesFrom(&source);
    // The five are the four of the sample and the unnamed one, which a real copying would have
    // lost.
    EXPECT_EQ(NamesOf(source).size(), 5u) << "a set copied from itself stays as it is";
    // The source goes with the entries that the copy replaces.
    source.CopyAllPropertiesFrom(Brv::CheckedCast<IPropertySet>(source.GetProperty(L"c set")));
    EXPECT_EQ(ReadInt(source, L"inner"), -1);
    using CLines = CErrorLines<TypeParam>;
    EXPECT_INTERNAL_ERROR(source.CopyAllPropertiesFrom(nullptr), CLines::Source, CLines::NullSource);
}

TYPED_TEST(PropertySet, RefusesBadRecords)
{
    TypeParam set;
    // Name "n", no class name, byte count -1.
    EXPECT_CHECK(Testing::LoadBytes(Testing::Hex("01 01 6E 00 FF 00"), set), Brv::ERR_BAD_ARCHIVE);

    // Depending on the set, a bad value comes to light on loading or only when it is asked for;
    // doing both lets one expectation serve for the two.
    const auto loadAndRead = [&](const Testing::CBytes& bytes) {
        Testing::LoadBytes(bytes, set);
        readAll(set);
    };
    // The first empty string writes the byte 00, which is read as a byte count of 0, too little
    // for an integer; the second ends the set.
    const Testing::CBytes emptyValue = Testing::StoreWith([](CArchive& archive) {
        archive.WriteSmallValue(1);
        archive << CUnicodeString(L"n") << Brv::CString("Properties.IntProperty") << CUnicodeString() << CUnicodeString();
    });
    EXPECT_INTERNAL_ERROR(loadAndRead(emptyValue), L"BrevoObjects/Inc/MemoryFile", CErrorLines<TypeParam>::EmptyValue);
    // Fifty levels are accepted, while a thousand must end in an archive error before the
    // recursion uses up the stack.
    loadAndRead(storedNest(50));
    EXPECT_CHECK(loadAndRead(storedNest(1000)), Brv::ERR_BAD_ARCHIVE);
}

TYPED_TEST(PropertySet, RefusesToStoreWhatCouldNotBeLoaded)
{
    TypeParam set;
    CPtr<IPropertySet> inner = Brv::CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
    // With the set made before the loop this gives 101 sets within one another, one more than can
    // be stored inside the outermost set.
    for (int i = 0; i < 100; i++) {
        const CPtr<IPropertySet> outer = Brv::CreateObject<IPropertySet>(L"Properties.StandalonePropertySet");
        outer->SetProperty(L"n", inner);
        inner = outer;
    }
    set.SetProperty(L"n", inner);
    EXPECT_CHECK(Testing::StoredBytes(set), Brv::ERR_BAD_ARCHIVE);
    // Takes off one level. The 100 that are left can be stored, and what was stored must also
    // load.
    set.SetProperty(L"n", inner->GetPropertyRW(L"n"));
    TypeParam loaded;
    Testing::LoadBytes(Testing::StoredBytes(set), loaded);
    EXPECT_NE(loaded.GetProperty(L"n"), nullptr);
}

TYPED_TEST(PropertySet, SurvivesDamage)
{
    Testing::ExpectSurvivesDamage(storedSample(), [](CArchive& archive) {
        TypeParam set;
        archive >> set;
        // Values are asked for as well, so that damage inside a value that is created late is also
        // met.
        readAll(set);
    });
}

TYPED_TEST(PropertySet, SurvivesFailingMemory)
{
    const Testing::CBytes bytes = storedSample();
    // The steps are attempted one by one, so that a later step also works on whatever an earlier
    // one that failed has left behind.
    Testing::ExpectSurvivesFailingMemory([&](const Testing::TAttempt& attempt) {
        TypeParam set;
        attempt([&] { Testing::LoadBytes(bytes, set); });
        attempt([&] { set.SetProperty(L"aa", NewInt(1)); });
        attempt([&] { readAll(set); });
        TypeParam copy;
        attempt([&] { copy.CopyAllPropertiesFrom(&set); });
        // Goes by the names in the copy, which may be fewer than in the source if copying failed.
        // A value must be there in both or in neither; "d unknown", for example, is null in both.
        for (const std::wstring& name : NamesOf(copy)) {
            EXPECT_EQ(set.GetProperty(name.c_str()) == nullptr, copy.GetProperty(name.c_str()) == nullptr);
        }
    });
}

TYPED_TEST(PropertySet, SetsScalarsByName)
{
    TypeParam set;
    SetScalarProperty<int>(&set, L"number", 5, L"Properties.IntProperty");
    // Kept to show that the second call changes the value object in place and does not create
    // another.
    const Brv::IObject* const created = set.GetProperty(L"number");
    SetScalarProperty<int>(&set, L"number", 6, L"Properties.IntProperty");
    EXPECT_EQ(ReadInt(set, L"number"), 6);
    EXPECT_EQ(set.GetProperty(L"number"), created);

    const auto setText = [](Brv::IObject* object, const wchar_t* name, const wchar_t* className) {
        SetScalarProperty<CUnicodeString>(object, name, L"text", className);
    };
    const CPtr<Brv::IObject> noSet = NewInt(0);
    // Four ways to fail with the same error: the existing value is no text, the class named for a
    // new value is no text, the object is no set, and there is no object.
    EXPECT_INTERNAL_ERROR(setText(&set, L"number", L"Properties.StringProperty"), L"BrevoObjects/Inc/Errors", 141);
    EXPECT_INTERNAL_ERROR(setText(&set, L"new", L"Properties.IntProperty"), L"BrevoObjects/Inc/Errors", 141);
    EXPECT_INTERNAL_ERROR(setText(noSet, L"new", L"Properties.StringProperty"), L"BrevoObjects/Inc/Errors", 141);
    EXPECT_INTERNAL_ERROR(setText(nullptr, L"new", L"Properties.StringProperty"), L"BrevoObjects/Inc/Errors", 141);
}
