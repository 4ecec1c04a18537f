/*
 * Defines the blocks that can stand in a layout, except the container and the table, and registers
 * each under a name for CreateObject. The common part, such as region, color and kind number,
 * comes from CBlockImpl; the classes here add the properties of their kind. Most setters just
 * store a value. Parameter and orientation objects are made together with their block and have no
 * setter, so callers change them in place through the pointer they get.
 */
#include "Interfaces/DocumentProcessing/Blocks.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Modules/DocumentProcessing/Block.h"

#include <optional>

using namespace DocumentProcessing;
using Brv::CPtr;

namespace {

// A block of the layout lies unturned on its page until somebody finds out more.
CPtr<IOrientation> createOrientation()
{
    // A fresh orientation is RT_Undefined, so the rotation has to be set here before a block hands
    // the object out.
    CPtr<IOrientation> orientation = Brv::CreateObject<IOrientation>(L"DocumentProcessing.Orientation");
    orientation->SetRotationType(RT_NoRotation);
    return orientation;
}

// Two values need setting, as a new text orientation has kind -1 and an inner orientation that is
// still RT_Undefined. Afterwards it has kind 0 and RT_NoRotation.
CPtr<ITextOrientation> createTextOrientation()
{
    CPtr<ITextOrientation> orientation = Brv::CreateObject<ITextOrientation>(L"DocumentProcessing.TextOrientation");
    orientation->SetKind(0);
    orientation->GetOrientation()->SetRotationType(RT_NoRotation);
    return orientation;
}

// Creating a text block also creates its recognizer parameters and its orientation by name, so
// both classes must be registered by then. This also happens for each table cell, which starts
// with a text block as its content.
class CTextBlock : public CBlockImpl<ITextBlock, 1> {
public:
    IRecognizerParams* GetRecognizerParams() const override { return recognizerParams; }
    TBlockRole GetRole() const override { return role; }
    void SetRole(TBlockRole newRole) override { role = newRole; }
    TInversionType GetInversionType() const override { return inversionType; }
    void SetInversionType(TInversionType type) override { inversionType = type; }
    const CTextImageSettings& GetImageSettings() const override { return imageSettings; }
    void SetImageSettings(const CTextImageSettings& settings) override { imageSettings = settings; }
    ITextOrientation* GetTextOrientation() const override { return orientation; }
    const CTextSettings& GetTextSettings() const override { return textSettings; }
    void SetTextSettings(const CTextSettings& settings) override { textSettings = settings; }
    // Null means that no recognition info has been set. Otherwise the pointer leads into this
    // block and ends with it, or earlier when SetRecognitionInfo(nullptr) clears the value.
    const CTextRecognitionInfo* GetRecognitionInfo() const override { return info ? &*info : nullptr; }
    void SetRecognitionInfo(const CTextRecognitionInfo* newInfo) override
    {
        // The info is copied, so the caller may drop its own afterwards. The copy is complete
        // before the member changes, so even the pointer from GetRecognitionInfo may be passed
        // back in. The optional is spelled out because both arms need a common type.
        info = newInfo == nullptr ? std::nullopt : std::optional(*newInfo);
    }

private:
    CPtr<IRecognizerParams> recognizerParams = Brv::CreateObject<IRecognizerParams>(L"RecognizerParams");
    // The empty braces give the enumeration's zero value, which is the role until SetRole is
    // called.
    TBlockRole role = {};
    TInversionType inversionType = IT_Normal;
    CTextImageSettings imageSettings;
    CPtr<ITextOrientation> orientation = createTextOrientation();
    CTextSettings textSettings;
    std::optional<CTextRecognitionInfo> info;
};

// A plain holder of picture properties: none of the setters looks at the others, so they may be
// called in any order.
class CRasterPictureBlock : public CBlockImpl<IRasterPictureBlock, 2> {
public:
    Brv::CUnicodeString GetDescriptionText() const override { return description; }
    void SetDescriptionText(const Brv::CUnicodeString& text) override { description = text; }
    Image::TImageColorType GetColorType() const override { return colorType; }
    void SetColorType(Image::TImageColorType type) override { colorType = type; }
    TImageColorVarietyType GetColorVariety() const override { return colorVariety; }
    void SetColorVariety(TImageColorVarietyType variety) override { colorVariety = variety; }
    const CDynamicRange& GetDynamicRange() const override { return range; }
    void SetDynamicRange(const CDynamicRange& newRange) override { range = newRange; }

private:
    Brv::CUnicodeString description;
    Image::TImageColorType colorType = Image::ICT_Default;
    // The variety stays undefined until it is set; SetColorType does not derive it.
    TImageColorVarietyType colorVariety = ICV_Undefined;
    CDynamicRange range;
};

// Holds two things apart: the set of types in the parameters, and the single type with its
// supplement. SetBarcodeType leaves the parameters as they are and does not test the type against
// that set.
class CBarcodeBlock : public CBlockImpl<IBarcodeBlock, 4> {
public:
    Barcodes::IBarcodeParameters* GetBarcodeParameters() const override { return params; }
    IOrientation* GetOrientation() const override { return orientation; }
    TInversionType GetInversionType() const override { return inversionType; }
    void SetInversionType(TInversionType type) override { inversionType = type; }
    Barcodes::TBarcodeType GetBarcodeType() const override { return type; }
    void SetBarcodeType(Barcodes::TBarcodeType newType) override { type = newType; }
    Barcodes::TBarcodeType GetBarcodeSupplement() const override { return supplement; }
    void SetBarcodeSupplement(Barcodes::TBarcodeType newType) override { supplement = newType; }

private:
    // Found by its registered name, so a barcode block can be made only once the class called
    // BarcodeParameters is registered.
    CPtr<Barcodes::IBarcodeParameters> params = Brv::CreateObject<Barcodes::IBarcodeParameters>(L"BarcodeParameters");
    CPtr<IOrientation> orientation = createOrientation();
    TInversionType inversionType = IT_Normal;
    Barcodes::TBarcodeType type = Barcodes::BT_Unknown;
    // Unlike the type, which starts as unknown, the supplement starts as a definite none.
    Barcodes::TBarcodeType supplement = Barcodes::BT_NoSupplement;
};

// Keeps the state of one checkmark. The suspicious mark and the check state are independent, so
// whoever changes the state must also renew the mark if it no longer fits.
class CCheckmarkBlock : public CBlockImpl<ICheckmarkBlock, 5> {
public:
    bool IsSuspicious() const override { return isSuspicious; }
    void SetSuspicious(bool newIsSuspicious) override { isSuspicious = newIsSuspicious; }
    TCheckMarkCheckState GetCheckState() const override { return checkState; }
    void SetCheckState(TCheckMarkCheckState state) override { checkState = state; }
    TCheckmarkType GetCheckmarkType() const override { return type; }
    void SetCheckmarkType(TCheckmarkType newType) override { type = newType; }
    bool IsCorrectionEnabled() const override { return isCorrectionEnabled; }
    void SetCorrectionEnabled(bool isEnabled) override { isCorrectionEnabled = isEnabled; }
    IOrientation* GetOrientation() const override { return orientation; }
    TInversionType GetInversionType() const override { return inversionType; }
    void SetInversionType(TInversionType newType) override { inversionType = newType; }

private:
    bool isSuspicious = false;
    TCheckMarkCheckState checkState = {};
    TCheckmarkType type = {};
    bool isCorrectionEnabled = false;
    // Each checkmark has an orientation of its own, so turning one does not turn its neighbours in
    // a group.
    CPtr<IOrientation> orientation = createOrientation();
    TInversionType inversionType = IT_Normal;
};

// A checkmark group is a block with children, like a container, plus limits on how many of them
// may be selected.
class CGroupCheckmarkBlock : public CBlockImpl<IGroupCheckmarkBlock, 6> {
public:
    IBlocks* GetChildren() const override { return checkmarks; }
    int GetMaximumSelectedCheckmarks() const override { return maximum; }
    void SetMaximumSelectedCheckmarks(int count) override { maximum = count; }
    int GetMinimumSelectedCheckmarks() const override { return minimum; }
    void SetMinimumSelectedCheckmarks(int count) override { minimum = count; }

private:
    // The list lives as long as the group and is not replaced, so a pointer from GetChildren stays
    // good while the group exists.
    CPtr<CBlocks> checkmarks{ new CBlocks };
    // The limits are stored as given and not compared with each other or with the number of
    // children, so they can be set in any order and before the checkmarks are inserted.
    int maximum = 0;
    int minimum = 0;
};

class CSeparatorBlock : public CBlockImpl<ISeparatorBlock, 7> {
public:
    TSeparatorBlockType GetSeparatorType() const override { return type; }
    void SetSeparatorType(TSeparatorBlockType newType) override { type = newType; }
    Brv::CPoint GetFirstPoint() const override { return first; }
    Brv::CPoint GetSecondPoint() const override { return second; }
    // Both ends change in one call, so no one meets a new first point with an old second one. They
    // are kept in the order given, without sorting by position.
    void SetPoints(const Brv::CPoint& newFirst, const Brv::CPoint& newSecond) override
    {
        first = newFirst;
        second = newSecond;
    }
    int GetWidth() const override { return width; }
    void SetWidth(int newWidth) override { width = newWidth; }

private:
    TSeparatorBlockType type = {};
    Brv::CPoint first;
    Brv::CPoint second;
    // Not derived from the points; it stays 0 until SetWidth is called.
    int width = 0;
};

// Needs nothing beyond the common part, but has to be a class of its own to carry kind 8 and a
// name to be created by.
class CVectorPictureBlock : public CBlockImpl<IVectorPictureBlock, 8> {};

class CLanguageServices : public ILanguageServices {
public:
    int GetLanguageValue(const IRecognizerParams*) override { return 0; }
};

// The registrars do their work during static initialization. The names are a contract with every
// CreateObject call: table cells ask for DocumentProcessing.TextBlock, for example, so a renamed
// class must be renamed there too.
const Brv::CClassRegistrar<CTextBlock> textRegistrar(L"DocumentProcessing.TextBlock");
const Brv::CClassRegistrar<CRasterPictureBlock> rasterPictureRegistrar(L"DocumentProcessing.RasterPictureBlock");
const Brv::CClassRegistrar<CBarcodeBlock> barcodeRegistrar(L"DocumentProcessing.BarcodeBlock");
const Brv::CClassRegistrar<CCheckmarkBlock> checkmarkRegistrar(L"DocumentProcessing.CheckmarkBlock");
const Brv::CClassRegistrar<CGroupCheckmarkBlock> groupRegistrar(L"DocumentProcessing.GroupCheckmarkBlock");
const Brv::CClassRegistrar<CSeparatorBlock> separatorRegistrar(L"DocumentProcessing.SeparatorBlock");
const Brv::CClassRegistrar<CVectorPictureBlock> vectorPictureRegistrar(L"DocumentProcessing.VectorPictureBlock");
const Brv::CClassRegistrar<CLanguageServices> languageServicesRegistrar(L"DocumentProcessing.LanguageServices");

} // namespace
