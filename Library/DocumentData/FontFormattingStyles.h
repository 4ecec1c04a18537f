/*
 * Holds the values of a font style and a collection that finds styles by number. A style can be
 * made inside the collection with AddNewStyle, or made alone, numbered and then handed to
 * AddStyle. Both ways end in `addStyle`, which checks the number and moves the free range.
 */
#pragma once

#include "DocumentData/StyleCollection.h"
#include "OldText/IFontFormattingStyles.h"

namespace OldText {

class CFontFormattingStyleImpl : public IFontFormattingStyle {
public:
    explicit CFontFormattingStyleImpl(int id = -1);

    int GetId() const override { return id; }
    void SetId(int newId) override;
    Brv::CUnicodeString GetName() const override { return name; }
    void SetName(Brv::CUnicodeString newName) override { name = newName; }
    int GetScaling() const override { return scaling; }
    void SetScaling(int newScaling) override { scaling = newScaling; }
    int GetSpacing() const override { return spacing; }
    void SetSpacing(int newSpacing) override { spacing = newSpacing; }
    int GetFontSize() const override { return fontSize; }
    void SetFontSize(int size) override { fontSize = size; }
    Brv::CUnicodeString GetFontName() const override { return fontName; }
    TFontFamily GetFontFamily() const override { return fontFamily; }
    // Name and family have no setters of their own, so that one isn't changed without the other.
    void SetFont(Brv::CUnicodeString newName, TFontFamily family) override;

    void Serialize(Brv::CArchive& archive) override;

private:
    int id;
    Brv::CUnicodeString name;
    int scaling = 1000;
    int spacing = 0;
    int fontSize = DefaultFontSize;
    Brv::CUnicodeString fontName;
    TFontFamily fontFamily = {};
};

class CFontFormattingStylesImpl : public CStyleCollection<IFontFormattingStyles, CFontFormattingStyleImpl> {
public:
    CFontFormattingStylesImpl();

    // After number 5, GetFreeIdSpace gives 6. Number 3 is still accepted while no style has it,
    // but a second 5 is an internal error.
    IFontFormattingStyle* AddNewStyle(int id) override { return addStyle(new CFontFormattingStyleImpl(id)); }
    void AddStyle(IFontFormattingStyle* style) override;
    // Walks the styles one by one; null when none has the number.
    IFontFormattingStyle* FindItemById(int id) const override { return findById(id); }
};

} // namespace OldText
