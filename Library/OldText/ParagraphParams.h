// Every change that is one tells generic sinks before and after, and is undone by a snapshot of
// the whole object.
#pragma once

#include "Interfaces/GenericNotifySource.h"
#include "Interfaces/PropertySetImpl.h"
#include "Interfaces/Undoable.h"
#include "OldText/IParagraphParams.h"

namespace OldText {

class CParagraphParams : public IParagraphParams, public CUndoableImpl, public CPropertySetImpl, public CGenericNotifySourceImpl {
public:
    ~CParagraphParams() override { SendGenericDeleteNotify(); }

    void ChangeAttributes(unsigned mask, unsigned values) override;
    void CopyFrom(const IParagraphParams* source) override;
    TParagraphAlignment GetAlignment() const override { return alignment; }
    void SetAlignment(TParagraphAlignment newAlignment) override;
    int GetLeftIndent() const override { return leftIndent; }
    void SetLeftIndent(int indent) override { setValue(leftIndent, indent); }
    int GetWidth() const override { return width; }
    void SetWidth(int newWidth) override;
    int GetRightIndent() const override { return rightIndent; }
    void SetRightIndent(int indent) override { setValue(rightIndent, indent); }
    int GetSpaceBefore() const override { return spaceBefore; }
    void SetSpaceBefore(int space) override { setValue(spaceBefore, space); }
    int GetSpaceAfter() const override { return spaceAfter; }
    void SetSpaceAfter(int space) override { setValue(spaceAfter, space); }
    int GetFirstLineIndent() const override { return firstLineIndent; }
    void SetFirstLineIndent(int indent) override { setValue(firstLineIndent, indent); }
    int GetLineSpacing() const override { return lineSpacing; }
    void SetLineSpacing(int spacing) override { setValue(lineSpacing, spacing); }
    void GetParagraphTabInfo(Brv::CArray<CParagraphTabInfo>& result) const override { result = tabs; }
    void SetParagraphTabInfo(const Brv::CArray<CParagraphTabInfo>& newTabs) override;

    // The whole record, properties included. Loading is a change like any other.
    void Serialize(Brv::CArchive& archive) override;
    virtual void SerializeForUndo(Brv::CArchive& archive) { Serialize(archive); }

    // Loads as a part of a larger record, whose owner answers for what can be undone.
    void LoadWithoutUndo(Brv::CArchive& archive);

private:
    TParagraphAlignment alignment = {};
    int leftIndent = 0;
    int width = 0x7FFFFFFF;
    int rightIndent = 0;
    int spaceBefore = 0;
    int spaceAfter = 0;
    int firstLineIndent = 0;
    int lineSpacing = 0;
    Brv::CArray<CParagraphTabInfo> tabs;

    void beforeChange();
    void afterChange() { SendGenericAfterChangeNotify(); }
    void setValue(int& value, int newValue);
    void serializeData(Brv::CArchive& archive);
    void loadOldTabs(Brv::CArchive& archive);
};

} // namespace OldText
