// How a paragraph of the earlier text model is laid out. The model only keeps the numbers.
// Class name "ParagraphParams".
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/IBinaryAttributes.h"

namespace OldText {

// The engine gives the values their meaning.
enum TParagraphAlignment : int {};
enum TParagraphTabKind : int {};

struct CParagraphTabInfo {
    int Position = 0;
    TParagraphTabKind Kind = {};
    // Archives keep 16 bits.
    wchar_t Character = 0;

    bool operator==(const CParagraphTabInfo&) const = default;
    void Serialize(Brv::CArchive& archive);
};

class IParagraphParams : public IBinaryAttributes {
public:
    // The source must have named properties too.
    virtual void CopyFrom(const IParagraphParams* source) = 0;
    virtual TParagraphAlignment GetAlignment() const = 0;
    // Another alignment clears the attribute 0x1.
    virtual void SetAlignment(TParagraphAlignment alignment) = 0;
    virtual int GetLeftIndent() const = 0;
    virtual void SetLeftIndent(int indent) = 0;
    virtual int GetWidth() const = 0;
    virtual void SetWidth(int width) = 0;
    virtual int GetRightIndent() const = 0;
    virtual void SetRightIndent(int indent) = 0;
    virtual int GetSpaceBefore() const = 0;
    virtual void SetSpaceBefore(int space) = 0;
    virtual int GetSpaceAfter() const = 0;
    virtual void SetSpaceAfter(int space) = 0;
    virtual int GetFirstLineIndent() const = 0;
    virtual void SetFirstLineIndent(int indent) = 0;
    virtual int GetLineSpacing() const = 0;
    virtual void SetLineSpacing(int spacing) = 0;
    virtual void GetParagraphTabInfo(Brv::CArray<CParagraphTabInfo>& tabs) const = 0;
    virtual void SetParagraphTabInfo(const Brv::CArray<CParagraphTabInfo>& tabs) = 0;
};

} // namespace OldText
