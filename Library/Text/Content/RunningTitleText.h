// The header or the footer that a storage holds. Its texts belong to no block: the storage doesn't
// find them by identifier, and leaves their styles alone.
#pragma once

#include "Interfaces/OwnerLink.h"
#include "Text/Content/IRunningTitleText.h"
#include "Text/Content/PageTexts/Text.h"

class CRunningTitleTextElement : public IRunningTitleTextElement {
public:
    // With a new empty text.
    explicit CRunningTitleTextElement(CTextStorage* storage);
    CRunningTitleTextElement(IText* text, const Brv::CRect& rect);

    CText* Text() override { return text; }
    Brv::CRect& Rect() override { return rect; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<CText> text;
    Brv::CRect rect;
};

class CRunningTitleText : public IRunningTitleText {
public:
    explicit CRunningTitleText(CTextStorage* storage);

    int Count() const override { return elements.Size(); }
    using IRunningTitleText::Item;
    // Null where an element was deleted with its title.
    CRunningTitleTextElement* Item(int index) override { return elements[index]; }
    CRunningTitleTextElement* Create() override;
    // Once the storage has its document.
    void Init();
    // Leaves its place empty.
    void DeleteElement(int index) { elements[index] = nullptr; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const COwnerLink<CTextStorage> storage;
    Brv::CObjectArray<CRunningTitleTextElement> elements;
};
