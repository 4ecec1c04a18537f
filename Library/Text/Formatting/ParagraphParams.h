// The formatting of a paragraph as a whole: of an editable paragraph, or the values of a
// paragraph style.
//
//   drop cap     always there, owned
//   flags        bits 0..4 borders | 16 fixed line spacing | 17 right-to-left
//   alignment, spaces, indents, line spacing, colours
//
// The fields form the groups of TParagraphParamsField: changes are reported, copied and
// overridden by group. Paragraphs and styles hold the notifying class.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Text/Formatting/DropCapParams.h"
#include "Text/Formatting/IParagraphParams.h"

class CParagraphParams : public IParagraphParams {
public:
    // Not in the member's own initializer, where g++ 12 leaks an object whose constructor fails.
    CParagraphParams() : dropCap(new CDropCapParamsWithNotify) {}
    CParagraphParams(const CParagraphParams&) = delete;
    CParagraphParams& operator=(const CParagraphParams&) = delete;

    using IParagraphParams::DropCap;

    // Equal parameters are left alone whatever the fields.
    void CopyFrom(const IParagraphParams* source, unsigned fields) override;
    TParagraphAlignment GetAlignment() const override { return alignment; }
    void SetAlignment(TParagraphAlignment newAlignment) override { setField(alignment, newAlignment, PPF_ALIGNMENT); }
    bool IsRTL() const override { return (flags & rtlFlag) != 0; }
    void SetRTL(bool isRtl) override { setField(flags, withFlag(rtlFlag, isRtl), PPF_RTL); }
    int GetSpaceBefore() const override { return spaceBefore; }
    void SetSpaceBefore(int space) override { setField(spaceBefore, space, PPF_SPACE_BEFORE); }
    int GetSpaceAfter() const override { return spaceAfter; }
    void SetSpaceAfter(int space) override { setField(spaceAfter, space, PPF_SPACE_AFTER); }
    int GetFirstLineIndent() const override { return firstLineIndent; }
    void SetFirstLineIndent(int indent) override { setField(firstLineIndent, indent, PPF_FIRST_LINE_INDENT); }
    int GetLeftIndent() const override { return leftIndent; }
    void SetLeftIndent(int indent) override { setField(leftIndent, indent, PPF_LEFT_INDENT); }
    int GetRightIndent() const override { return rightIndent; }
    void SetRightIndent(int indent) override { setField(rightIndent, indent, PPF_RIGHT_INDENT); }
    int GetLeftColorIndent() const override { return colorIndents.Left; }
    int GetRightColorIndent() const override { return colorIndents.Right; }
    int GetTopColorIndent() const override { return colorIndents.Top; }
    int GetBottomColorIndent() const override { return colorIndents.Bottom; }
    void SetColorIndents(int left, int top, int right, int bottom) override;
    unsigned GetBorderFlags() const override { return flags & borderFlags; }
    void SetBorderFlags(unsigned newFlags) override;
    int GetLineSpacing() const override { return lineSpacing; }
    Brv::rational GetLineSpacingRatio() const override { return lineSpacingRatio; }
    bool IsFixedLineSpacing() const override { return (flags & fixedLineSpacingFlag) != 0; }
    void SetLineSpacing(int spacing, Brv::rational ratio, bool isFixed) override;
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    void SetBackgroundColor(unsigned color) override { setField(backgroundColor, color, PPF_BACKGROUND_COLOR); }
    IDropCapParams* DropCap() override { return dropCap; }

    void Serialize(Brv::CArchive& archive) override;
    virtual void SendNotifyBefore(unsigned /*fields*/) {}
    virtual void SendNotifyAfter(unsigned /*fields*/) {}

    // For owners that report the change themselves.
    void CopyFromWithoutNotify(const IParagraphParams* source, unsigned fields);
    // Whether both would be stored as the same bytes.
    bool IsEqual(const IParagraphParams* other) const;

protected:
    const Brv::CPtr<CDropCapParamsWithNotify> dropCap;

private:
    static constexpr unsigned borderFlags = 0x1F;
    static constexpr unsigned fixedLineSpacingFlag = 0x10000;
    static constexpr unsigned rtlFlag = 0x20000;

    struct CIndents {
        int Left = 0;
        int Top = 0;
        int Right = 0;
        int Bottom = 0;

        bool operator==(const CIndents&) const = default;
    };

    unsigned flags = 0;
    TParagraphAlignment alignment = PA_DEFAULT;
    int spaceBefore = 0;
    int spaceAfter = 0;
    int firstLineIndent = 0;
    int leftIndent = 0;
    int rightIndent = 0;
    int lineSpacing = -1;
    CIndents colorIndents;
    Brv::rational lineSpacingRatio{ 1, 1 };
    unsigned backgroundColor = 0xFFFFFF;

    unsigned withFlag(unsigned flag, bool isSet) const { return isSet ? flags | flag : flags & ~flag; }
    template<class T>
    void setField(T& field, T value, TParagraphParamsField group);
    static CIndents colorIndentsOf(const IParagraphParams* params);
    void serializeFlags(Brv::CArchive& archive, int version);
};

class CParagraphParamsWithNotify :
    public CParagraphParams,
    public CNotifySourceImpl<INotifySource<IParagraphParamsNotification>>,
    public IGenericNotifySink {
public:
    CParagraphParamsWithNotify() { dropCap->GenericAdvise(this, 0); }
    ~CParagraphParamsWithNotify() override { dropCap->GenericUnadvise(this); }

    // A load is one change of all fields.
    void Serialize(Brv::CArchive& archive) override;
    void SendNotifyBefore(unsigned fields) override;
    void SendNotifyAfter(unsigned fields) override;

    // The changes of the drop cap are changes of these parameters.
    void NotifyBeforeChange(Brv::IObject* changed) override;
    void NotifyAfterChange(Brv::IObject* changed) override;

private:
    // The drop cap reports its own load as well.
    bool isLoading = false;

    void requireDropCap(const Brv::IObject* object) const;
};

template<class T>
void CParagraphParams::setField(T& field, T value, TParagraphParamsField group)
{
    if (field == value) {
        return;
    }
    SendNotifyBefore(group);
    field = value;
    SendNotifyAfter(group);
}
