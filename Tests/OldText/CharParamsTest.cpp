#include "OldText/CharParams.h"

#include "Interfaces/Recognizer/RecognizedWord.h"
#include "Languages/Languages.h"
#include "ObjectLibrary/ClassRegistry.h"
#include "OldText/RecognitionVariants.h"
#include "Support/Expect.h"

#include <gtest/gtest.h>

#include <limits>

using namespace OldText;

namespace {

constexpr const wchar_t* unitName = L"OldText/OldTextCharParams";

// A word variant whose facts can be set directly. The path and model qualities stay 0 and the text
// is empty.
class CWordVariant : public IWordRecognitionVariant {
public:
    int ModelType = 0;
    int AdditionalQuality = 0;
    double MeanStrokeWidth = 0;

    Brv::CUnicodeString Text() const override { return {}; }
    void GetCharParams(int, ICharParams*) const override {}
    int GetModelType() const override { return ModelType; }
    int GetPathQuality() const override { return 0; }
    int GetModelQuality() const override { return 0; }
    int GetAdditionalQuality() const override { return AdditionalQuality; }
    double GetMeanStrokeWidth() const override { return MeanStrokeWidth; }
};

// Holds one variant by value, so the pointer from Item lives as long as the container. IsEmpty
// changes the count alone: Item ignores its index and would still return the variant.
template<class TInterface, class TItem>
class CVariants : public TInterface {
public:
    TItem Variant;
    bool IsEmpty = false;

    int Count() const override { return IsEmpty ? 0 : 1; }
    TItem* Item(int) override { return &Variant; }
};

class CCharacterVariants : public CVariants<ITextCharacterVariants, CCharacterRecognitionVariant> {
    void Create(const ICharacterRecognitionVariants*) override {}
};

class CWordVariants : public CVariants<IWordRecognitionVariants, CWordVariant> {
    void Create(const IRecognizerTextWord*) override {}
    void Create(const IRecognizerTextWord*, const ICharParams*, const CCharacterVariantsMap&) override {}
};

} // namespace

TEST(OldTextCharParams, HaveDefaultsAndCopies)
{
    const Brv::CPtr<ICharParams> params = Brv::CreateObject<ICharParams>(L"CharParams");
    // A new object reports every property as set by the user.
    EXPECT_EQ(params->WhatModifiedByUser(), ~0ULL);
    EXPECT_EQ(params->GetFontName(), L"Times New Roman");
    EXPECT_EQ(params->GetFontSize(), 200);
    EXPECT_EQ(params->GetHorizontalScale(), 1000);
    EXPECT_EQ(params->GetLanguage(), Languages::GetSystemDefaultLanguage());
    EXPECT_EQ(params->GetFontStyleId(), -1);
    EXPECT_EQ(params->GetExtendedRecAttributes(), NULL_EXT_REC_ATTRIBUTES);

    params->SetSpacing(10, -3);
    // The two numbers add up: 10 with a change of -3 gives 7.
    EXPECT_EQ(params->GetSpacing(), 7);
    // NoLanguage is a valid choice, whereas an unknown number is an internal error.
    params->SetLanguage(NoLanguage);
    EXPECT_INTERNAL_ERROR_IN(params->SetLanguage(0xFFFF), unitName);
    params->SetModifiedByUser(5);
    params->ChangeAttributes(0, 0x10);
    CCharParams copy;
    copy.CopyFrom(params);
    EXPECT_EQ(copy.GetDeltaSpacing(), -3);
    EXPECT_EQ(copy.GetLanguage(), NoLanguage);
    EXPECT_EQ(copy.WhatModifiedByUser(), 5u);
    EXPECT_EQ(copy.GetAllAttributes(), 0x10u);
}

TEST(OldTextCharParams, GatherFactsFromVariants)
{
    const Brv::CPtr<CCharacterVariants> characters(new CCharacterVariants);
    characters->Variant.Value = 0x1234;
    characters->Variant.SecondByte = 0x56;
    const Brv::CPtr<CWordVariants> words(new CWordVariants);
    // A reference into the object that params will hold. What is changed through it below shows in
    // the next reading, without setting the variants again.
    CWordVariant& word = words->Variant;

    CCharParams params;
    // With one variant the valid index is 0; an index equal to the count is refused, and so is a
    // null object.
    EXPECT_INTERNAL_ERROR_IN(params.SetCharacterRecognitionVariants(characters, 1), unitName);
    EXPECT_INTERNAL_ERROR_IN(params.SetCharacterRecognitionVariants(nullptr, 0), unitName);
    params.SetCharacterRecognitionVariants(characters, 0);
    // Character variants without word variants are not enough to yield attributes.
    EXPECT_EQ(params.GetExtendedRecAttributes(), 0u);
    params.SetWordRecognitionVariants(words);
    // Bits 16 to 23 take the low byte of Value, 0x34, and bits 24 to 31 take SecondByte, 0x56. The
    // high byte 0x12 is dropped.
    EXPECT_EQ(params.GetExtendedRecAttributes(), 0x56340000u | 0x9);
    params.ChangeAttributes(0, 0x8000);
    word.ChangeAttributes(0, 0x1);
    EXPECT_EQ(params.GetExtendedRecAttributes() & 0xFFFF, 0xFu);

    // The bits 0x7 stay from the steps above. Type 4 adds 0x10, types 5 and 16 add 0x30, and the
    // 0x8 seen with type 0 is gone for all of these.
    const std::pair<int, unsigned> modelTypes[] = { { 4, 0x17 }, { 5, 0x37 }, { 9, 0x7 }, { 16, 0x37 }, { 17, 0x7 }, { -1, 0x7 } };
    for (const auto& [modelType, flags] : modelTypes) {
        word.ModelType = modelType;
        EXPECT_EQ(params.GetExtendedRecAttributes() & 0xFFFF, flags) << modelType;
    }
    // The width is rounded into the top 16 bits, halves away from zero: -2.5 gives -3, which reads
    // as 0xFFFD. Too large a width stops at 32767, and one that is not a number gives 0.
    const std::pair<double, unsigned> widths[] = {
        { 2.5, 3 },
        { -2.5, 0xFFFD },
        { 40000, 32767 },
        { std::numeric_limits<double>::infinity(), 32767 },
        { std::numeric_limits<double>::quiet_NaN(), 0 },
    };
    for (const auto& [width, field] : widths) {
        word.MeanStrokeWidth = width;
        EXPECT_EQ(params.GetExtendedRecAttributes() >> 48, field) << width;
    }
    // Bits 32 to 47 hold the quality with its sign reversed, so 5 becomes -5, or 0xFFFB. The
    // smallest int has no positive counterpart in an int and ends at the limit 32767.
    const std::pair<int, unsigned> qualities[] = { { 5, 0xFFFB }, { -5, 5 }, { std::numeric_limits<int>::min(), 32767 } };
    for (const auto& [quality, field] : qualities) {
        word.AdditionalQuality = quality;
        EXPECT_EQ((params.GetExtendedRecAttributes() >> 32) & 0xFFFF, field) << quality;
    }

    words->IsEmpty = true;
    EXPECT_EQ(params.GetExtendedRecAttributes(), 0u);
    // A value of 1 cannot be set, as the attributes come from the variants. Setting 0 is accepted
    // and lets go of both variant objects.
    EXPECT_INTERNAL_ERROR_IN(params.SetExtendedRecAttributes(1), unitName);
    params.SetExtendedRecAttributes(0);
    EXPECT_EQ(params.GetCharacterRecognitionVariants(), nullptr);
    EXPECT_EQ(params.GetWordRecognitionVariants(), nullptr);
}
