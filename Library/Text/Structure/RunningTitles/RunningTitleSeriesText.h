// The header or the footer that the pages of a series share.
//
// Every position of its texts has an identifier, a number that is unique in the element: it goes along
// when the character is copied, and none is given twice.
#pragma once

#include "Text/Model/AbstractText.h"
#include "Text/Structure/RunningTitles/IRunningTitleSeries.h"

class CRunningTitleSeriesTextElement;

class CRunningTitleSeriesTextParagraph : public CAbstractTextParagraph {
public:
    explicit CRunningTitleSeriesTextParagraph(CRunningTitleSeriesTextElement* element);

    const Brv::CArray<int>& CharacterIds() const { return characterIds; }

    void Serialize(Brv::CArchive& archive) override;

    // An element that holds a copy of the range, with the identifiers.
    Brv::CPtr<CAbstractText> GetRealRange(int from, int count) const override;
    void DeleteImpl(int position, int count) override;
    void InsertImpl(int position, wchar_t character, const ICharParams* params, int startTab) override;
    void InsertTextFromAbstractParagraphImpl(int position, const IAbstractTextParagraph* source) override;
    void InsertTextFromRealParagraphImpl(int position, const CAbstractTextParagraph* source, int from, int count) override;

private:
    Brv::CArray<int> characterIds;

    CRunningTitleSeriesTextElement& owner() const;
    Brv::CArray<int> newIds(int count) const;
    template<class TInsertCharacters>
    void insertIds(int position, const Brv::CArray<int>& ids, TInsertCharacters insertCharacters);
};

class CRunningTitleSeriesTextElement : public IRunningTitleSeriesTextElement, public CAbstractText {
public:
    explicit CRunningTitleSeriesTextElement(IStyleStorage* storage);

    CAbstractText* GetAsText() override { return this; }
    const Brv::CRect& GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }

    void Serialize(Brv::CArchive& archive) override;

    CRunningTitleSeriesTextParagraph* CreateParagraph() override;

    // For the paragraphs: the last number given, -1 before the first.
    int LastCharacterId() const { return lastCharacterId; }
    void SetLastCharacterId(int id) { lastCharacterId = id; }

private:
    int lastCharacterId = -1;
    Brv::CRect rect;
};

class CRunningTitleSeriesText : public IRunningTitleSeriesText {
public:
    explicit CRunningTitleSeriesText(IStyleStorage* storage);

    using IRunningTitleSeriesText::Item;

    int Count() const override { return elements.Size(); }
    CRunningTitleSeriesTextElement* Item(int index) override { return elements[index]; }
    CRunningTitleSeriesTextElement* CreateText() override;
    const Brv::CRect& GetRect() const override { return rect; }
    void SetRect(const Brv::CRect& newRect) override { rect = newRect; }
    bool HasSeparator() const override { return (flags & separator) != 0; }
    void SetSeparator(bool hasSeparator) override { setFlag(separator, hasSeparator); }
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return orientation; }
    bool IsInverted() const override { return (flags & inverted) != 0; }
    void SetInverted(bool isInverted) override { setFlag(inverted, isInverted); }

    void Serialize(Brv::CArchive& archive) override;

private:
    static constexpr unsigned separator = 0x1;
    static constexpr unsigned inverted = 0x2;

    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    const Brv::CPtr<DocumentProcessing::ITextOrientation> orientation;
    Brv::CObjectArray<CRunningTitleSeriesTextElement> elements;
    const Brv::CPtr<IStyleStorage> styleStorage;
    Brv::CRect rect;

    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
    void loadOldText(Brv::CArchive& archive, int version);
};
