// Records that ride along with the parts of a layout, each a separate object stored with its class
// name: what later versions learned to keep, without a change of the part's own record.
//
//   "Vandrel.ExtendedLayoutInfo"      of a layout
//   "Vandrel.ExtendedBlockInfo"       of a block
//   "Vandrel.ExtendedTextInfo"        of a text block or a table's cell; holds nothing any more
//   "Vandrel.ExtendedParagraphInfo"   of a paragraph in the older text model; nothing either
//
// The objects in them are the engine's, of any registered class, and null until somebody sets them.
#pragma once

#include "BrevoObjects/Object.h"

class IExtendedLayoutInfo : public virtual Brv::IObject {
public:
    virtual const Brv::IObject* GetImagePreprocessingData() const = 0;
    virtual void SetImagePreprocessingData(Brv::CPtr<const Brv::IObject> data) = 0;
    // Where the image of a double page is to be split; -1 for nowhere.
    virtual int GetDoublePagesSplitPosition() const = 0;
    virtual void SetDoublePagesSplitPosition(int position) = 0;
    virtual const Brv::IObject* GetSynthesisStyleInfo() const = 0;
    virtual void SetSynthesisStyleInfo(Brv::CPtr<const Brv::IObject> info) = 0;
};

class IExtendedBlockInfo : public virtual Brv::IObject {
public:
    virtual const Brv::IObject* GetInBlockFontStyleData() const = 0;
    virtual void SetInBlockFontStyleData(Brv::CPtr<const Brv::IObject> data) = 0;
};

class IExtendedTextInfo : public virtual Brv::IObject {};

class IExtendedParagraphInfo : public virtual Brv::IObject {};

class CExtendedLayoutInfoImpl : public IExtendedLayoutInfo {
public:
    const Brv::IObject* GetImagePreprocessingData() const override { return imagePreprocessingData; }
    void SetImagePreprocessingData(Brv::CPtr<const Brv::IObject> data) override { imagePreprocessingData = data; }
    int GetDoublePagesSplitPosition() const override { return doublePagesSplitPosition; }
    void SetDoublePagesSplitPosition(int position) override { doublePagesSplitPosition = position; }
    const Brv::IObject* GetSynthesisStyleInfo() const override { return synthesisStyleInfo; }
    void SetSynthesisStyleInfo(Brv::CPtr<const Brv::IObject> info) override { synthesisStyleInfo = info; }

    void Serialize(Brv::CArchive& archive) override;

private:
    int doublePagesSplitPosition = -1;
    Brv::CPtr<const Brv::IObject> imagePreprocessingData;
    Brv::CPtr<const Brv::IObject> synthesisStyleInfo;
};

class CExtendedBlockInfoImpl : public IExtendedBlockInfo {
public:
    const Brv::IObject* GetInBlockFontStyleData() const override { return inBlockFontStyleData; }
    void SetInBlockFontStyleData(Brv::CPtr<const Brv::IObject> data) override { inBlockFontStyleData = data; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CPtr<const Brv::IObject> inBlockFontStyleData;
};

class CExtendedTextInfoImpl : public IExtendedTextInfo {
public:
    void Serialize(Brv::CArchive& archive) override;
};

class CExtendedParagraphInfoImpl : public IExtendedParagraphInfo {
public:
    void Serialize(Brv::CArchive& archive) override;
};
