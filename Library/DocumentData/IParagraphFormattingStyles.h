// The paragraph styles of the earlier text model. The model only keeps the values.
#pragma once

#include "Interfaces/IArray.h"
#include "OldText/IParagraphParams.h"

namespace OldText {

class IListParams;

// The engine gives the values their meaning.
enum TParagraphRole : int {
    // The role of a new style.
    PR_DEFAULT = 11
};

class IParagraphFormattingStyle : public IBinaryAttributes {
public:
    virtual int GetId() const = 0;
    virtual Brv::CUnicodeString GetName() const = 0;
    virtual void SetName(Brv::CUnicodeString name) = 0;
    // -1: none.
    virtual int GetMainFontStyleId() const = 0;
    virtual void SetMainFontStyleId(int id) = 0;
    virtual TParagraphRole GetParagraphRole() const = 0;
    virtual void SetParagraphRole(TParagraphRole role) = 0;
    virtual int GetRoleLevel() const = 0;
    virtual void SetRoleLevel(int level) = 0;
    virtual TParagraphAlignment GetAlignment() const = 0;
    virtual void SetAlignment(TParagraphAlignment alignment) = 0;
    virtual int GetWidth() const = 0;
    virtual void SetWidth(int width) = 0;
    virtual int GetSpaceBefore() const = 0;
    virtual void SetSpaceBefore(int space) = 0;
    virtual int GetSpaceAfter() const = 0;
    virtual void SetSpaceAfter(int space) = 0;
    virtual int GetFirstLineIndent() const = 0;
    virtual void SetFirstLineIndent(int indent) = 0;
    virtual int GetLineSpacing() const = 0;
    virtual void SetLineSpacing(int spacing) = 0;
    // Styles of this model have no lists: both are internal errors.
    virtual IListParams* GetListParams() const = 0;
    virtual void SetListParams(Brv::CPtr<IListParams> params) = 0;
};

class IParagraphFormattingStyles : public IArray<IParagraphFormattingStyle> {
public:
    virtual IParagraphFormattingStyle* AddParagraphStyle(int id) = 0;
    virtual int GetFreeIdSpace() const = 0;
};

} // namespace OldText
