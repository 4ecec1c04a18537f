// The kinds of blocks in the engine's layout, except the table. No block is of two kinds.
#pragma once

#include "Interfaces/Barcodes/BarcodeParameters.h"
#include "Interfaces/Checkmarks/Checkmarks.h"
#include "Interfaces/DocumentProcessing/Layout.h"
#include "Interfaces/DocumentProcessing/Orientation.h"
#include "Interfaces/Image/ImageDocument.h"
#include "Interfaces/Recognizer/RecognizerParams.h"

namespace DocumentProcessing {

enum TInversionType : int {
    IT_Automatic = -1,
    IT_Normal = 0,
    IT_Inverted = 1
};

// The engine gives the other values of these their meaning.
enum TBlockRole : int {};
enum TSkewCorrectionMode : int {};
enum TImageColorVarietyType : int {
    ICV_Undefined = -1
};
enum TSeparatorBlockType : int {};

enum TRecognizerTextRecognitionStatus : int {
    RTRS_NotRecognized = 0,
    RTRS_PartlyRecognized = 1,
    RTRS_Recognized = 2
};

struct CTextImageSettings {
    TSkewCorrectionMode SkewCorrectionMode = {};
    bool IsInversionAutomatic = false;
    // A third setting, which nobody outside the engine reads.
    bool Flag = false;

    bool operator==(const CTextImageSettings&) const = default;
};

// How the engine reads a block's text.
struct CTextSettings {
    bool First = false;
    bool Second = false;
    bool Third = false;
    int LanguageValue = 0;

    bool operator==(const CTextSettings&) const = default;
};

struct CTextRecognitionInfo {
    TRecognizerTextRecognitionStatus Status = RTRS_NotRecognized;
};

class ITextBlock : public virtual IBlock {
public:
    virtual IRecognizerParams* GetRecognizerParams() const = 0;
    virtual TBlockRole GetRole() const = 0;
    virtual void SetRole(TBlockRole role) = 0;
    virtual TInversionType GetInversionType() const = 0;
    virtual void SetInversionType(TInversionType type) = 0;
    virtual const CTextImageSettings& GetImageSettings() const = 0;
    virtual void SetImageSettings(const CTextImageSettings& settings) = 0;
    virtual ITextOrientation* GetTextOrientation() const = 0;
    virtual const CTextSettings& GetTextSettings() const = 0;
    virtual void SetTextSettings(const CTextSettings& settings) = 0;
    // Null before the first recognition.
    virtual const CTextRecognitionInfo* GetRecognitionInfo() const = 0;
    virtual void SetRecognitionInfo(const CTextRecognitionInfo* info) = 0;
};

class IRasterPictureBlock : public virtual IBlock {
public:
    virtual Brv::CUnicodeString GetDescriptionText() const = 0;
    virtual void SetDescriptionText(const Brv::CUnicodeString& text) = 0;
    virtual Image::TImageColorType GetColorType() const = 0;
    virtual void SetColorType(Image::TImageColorType type) = 0;
    virtual TImageColorVarietyType GetColorVariety() const = 0;
    virtual void SetColorVariety(TImageColorVarietyType variety) = 0;
    virtual const CDynamicRange& GetDynamicRange() const = 0;
    virtual void SetDynamicRange(const CDynamicRange& range) = 0;
};

class IVectorPictureBlock : public virtual IBlock {};

class IBarcodeBlock : public virtual IBlock {
public:
    virtual Barcodes::IBarcodeParameters* GetBarcodeParameters() const = 0;
    virtual IOrientation* GetOrientation() const = 0;
    virtual TInversionType GetInversionType() const = 0;
    virtual void SetInversionType(TInversionType type) = 0;
    virtual Barcodes::TBarcodeType GetBarcodeType() const = 0;
    virtual void SetBarcodeType(Barcodes::TBarcodeType type) = 0;
    virtual Barcodes::TBarcodeType GetBarcodeSupplement() const = 0;
    virtual void SetBarcodeSupplement(Barcodes::TBarcodeType type) = 0;
};

class ICheckmarkBlock : public virtual IBlock {
public:
    virtual bool IsSuspicious() const = 0;
    virtual void SetSuspicious(bool isSuspicious) = 0;
    virtual TCheckMarkCheckState GetCheckState() const = 0;
    virtual void SetCheckState(TCheckMarkCheckState state) = 0;
    virtual TCheckmarkType GetCheckmarkType() const = 0;
    virtual void SetCheckmarkType(TCheckmarkType type) = 0;
    virtual bool IsCorrectionEnabled() const = 0;
    virtual void SetCorrectionEnabled(bool isEnabled) = 0;
    virtual IOrientation* GetOrientation() const = 0;
    virtual TInversionType GetInversionType() const = 0;
    virtual void SetInversionType(TInversionType type) = 0;
};

// Its children are its checkmarks.
class IGroupCheckmarkBlock : public virtual IBlock {
public:
    virtual int GetMaximumSelectedCheckmarks() const = 0;
    virtual void SetMaximumSelectedCheckmarks(int count) = 0;
    virtual int GetMinimumSelectedCheckmarks() const = 0;
    virtual void SetMinimumSelectedCheckmarks(int count) = 0;
};

class ISeparatorBlock : public virtual IBlock {
public:
    virtual TSeparatorBlockType GetSeparatorType() const = 0;
    virtual void SetSeparatorType(TSeparatorBlockType type) = 0;
    virtual Brv::CPoint GetFirstPoint() const = 0;
    virtual Brv::CPoint GetSecondPoint() const = 0;
    virtual void SetPoints(const Brv::CPoint& first, const Brv::CPoint& second) = 0;
    virtual int GetWidth() const = 0;
    virtual void SetWidth(int width) = 0;
};

// Class name "DocumentProcessing.LanguageServices".
class ILanguageServices : public virtual Brv::IObject {
public:
    // What a text block's settings need to know of the languages to be recognized.
    virtual int GetLanguageValue(const IRecognizerParams* params) = 0;
};

} // namespace DocumentProcessing
