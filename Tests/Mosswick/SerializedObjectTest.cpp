/*
 * Checks a value that keeps an object in serialized form, gives back a new object on each restore
 * and compares by class and bytes. Small property objects are wrapped, restored and wrapped again.
 * An empty value cannot be restored, and a null object cannot be wrapped.
 */
#include "Mosswick/SerializedObject.h"

#include "Support/Expect.h"
#include "Support/Properties.h"

using Brv::CPtr;
using Brv::IObject;

namespace {

TEST(SerializedObjectTest, ObjectComesBackAsItWas)
{
    const CPtr<IObject> object = Testing::NewInt(7);
    const CSerializedObject seven(object);
    // The source changes after it was wrapped, so the 7 read below can come only from the stored
    // bytes.
    Brv::CheckedCast<IScalarProperty<int>>(object.Ptr())->Set(8);
    const CPtr<IObject> first = seven.restore();
    const CPtr<IObject> second = seven.restore();
    EXPECT_NE(first.Ptr(), second.Ptr());
    EXPECT_EQ(Brv::CheckedCast<IScalarProperty<int>>(first.Ptr())->Get(), 7);
    EXPECT_EQ(CSerializedObject(second), seven);
}

TEST(SerializedObjectTest, ValuesAreComparedByClassAndBytes)
{
    const CSerializedObject seven(Testing::NewInt(7));
    EXPECT_EQ(CSerializedObject(Testing::NewInt(7)), seven);
    EXPECT_FALSE(CSerializedObject(Testing::NewInt(8)) == seven);
    EXPECT_FALSE(CSerializedObject() == seven);
    // An empty text and an empty value are the same bytes in two classes.
    const CPtr<IObject> text = Brv::CreateObject<IObject>(L"Properties.StringProperty");
    const CPtr<IObject> bytes = Brv::CreateObject<IObject>(L"Properties.BinaryProperty");
    EXPECT_FALSE(CSerializedObject(text) == CSerializedObject(bytes));

    CSerializedObject other = seven;
    EXPECT_EQ(other, seven);
    // Assignment replaces the stored object with none, so the restore has nothing to build from.
    other = CSerializedObject();
    EXPECT_INTERNAL_ERROR_IN(other.restore(), L"SerializedObject");
    EXPECT_INTERNAL_ERROR_IN(CSerializedObject(nullptr), L"SerializedObject");
}

} // namespace
