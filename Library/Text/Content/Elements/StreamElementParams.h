// The placement of an element in its stream, kept and archived by the element.
#pragma once

#include "Text/Content/Elements/IStreamElementParams.h"

class CStreamElementParams : public IStreamElementParams {
public:
    void CopyFrom(const IStreamElementParams* source) override;
    void Clean() override;
    TStreamElementAlignment GetAlignment() const override { return alignment; }
    void SetAlignment(TStreamElementAlignment newAlignment) override;
    int GetLeftIndent() const override { return leftIndent; }
    void SetLeftIndent(int indent) override;
    int GetRightIndent() const override { return rightIndent; }
    void SetRightIndent(int indent) override;
    int GetSpaceBefore() const override { return spaceBefore; }
    void SetSpaceBefore(int space) override;
    int GetSpaceAfter() const override { return spaceAfter; }
    void SetSpaceAfter(int space) override;

    // Takes the values as stored, whatever the setters would make of them.
    void Serialize(Brv::CArchive& archive) override;

private:
    TStreamElementAlignment alignment = SEA_BY_INDENTS;
    int leftIndent = 0;
    int rightIndent = 0;
    int spaceBefore = 0;
    int spaceAfter = 0;
};
