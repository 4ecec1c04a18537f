// How the enlarged initial of a paragraph looks and stands.
//
//   formatting        always there, owned
//   overridden        the fields of the formatting that the drop cap sets itself: each field
//                     changed through Formatting() joins them; copies and archives bring theirs
//   indent, line count, outside
//
// Paragraph parameters hold the notifying class and pass its changes on.
#pragma once

#include "Interfaces/GenericNotifySource.h"
#include "Text/Formatting/FontFormatting.h"
#include "Text/Formatting/IDropCapParams.h"

class CDropCapParams : public IDropCapParams, public IFontFormattingNotification {
public:
    CDropCapParams() { formatting->Advise(this, 0); }
    CDropCapParams(const CDropCapParams&) = delete;
    CDropCapParams& operator=(const CDropCapParams&) = delete;
    ~CDropCapParams() override { formatting->Unadvise(this); }

    using IDropCapParams::Formatting;

    void CopyFrom(const IDropCapParams* source) override;
    IFontFormatting* Formatting() override { return formatting; }
    unsigned GetOverriddenFields() const override { return overriddenFields; }
    void SetOverriddenFields(unsigned fields) override { setField(overriddenFields, fields); }
    int GetIndent() const override { return indent; }
    void SetIndent(int newIndent) override { setField(indent, newIndent); }
    int GetLineNum() const override { return lineNum; }
    void SetLineNum(int newLineNum) override;
    bool IsOutside() const override { return isOutside; }
    void SetOutside(bool newIsOutside) override { setField(isOutside, newIsOutside); }

    void NotifyBeforeChange(IFontFormatting* changed, unsigned fields) override;
    void NotifyAfterChange(IFontFormatting* changed, unsigned fields) override;
    void Serialize(Brv::CArchive& archive) override;
    virtual void SendNotifyBefore() {}
    virtual void SendNotifyAfter() {}

    // For owners that report the change themselves.
    void CopyFromWithoutNotify(const IDropCapParams* source);
    // Whether both would be stored as the same bytes.
    bool IsEqual(const IDropCapParams* other) const;

private:
    Brv::CPtr<CFontFormattingWithNotify> formatting{ new CFontFormattingWithNotify };
    unsigned overriddenFields = 0;
    int indent = 0;
    int lineNum = 0;
    bool isOutside = false;

    template<class T>
    void setField(T& field, T value);
};

class CDropCapParamsWithNotify : public CDropCapParams, public CGenericNotifySourceImpl {
public:
    // A load is one change.
    void Serialize(Brv::CArchive& archive) override;
    void SendNotifyBefore() override;
    void SendNotifyAfter() override;

private:
    // The formatting reports its own load as well.
    bool isLoading = false;
};

template<class T>
void CDropCapParams::setField(T& field, T value)
{
    if (field == value) {
        return;
    }
    SendNotifyBefore();
    field = value;
    SendNotifyAfter();
}
