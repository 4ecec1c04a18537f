// Everything that can be seen of a text of the earlier model, as one string: equal texts give equal
// strings however they came about.
#pragma once

#include "OldText/CharParams.h"
#include "OldText/Text.h"
#include "Support/Bytes.h"

#include <ostream>
#include <sstream>
#include <string>

namespace Testing {

// Writes character codes instead of characters, so that breaks, tabs and picture marks stay
// visible in a narrow stream: "ab" becomes "97.98." and an empty string writes nothing.
inline std::ostream& operator<<(std::ostream& out, const Brv::CUnicodeString& text)
{
    for (int i = 0; i < text.Length(); i++) {
        out << static_cast<int>(text[i]) << '.';
    }
    return out;
}

inline std::ostream& operator<<(std::ostream& out, const Brv::CRect& rect)
{
    return out << '(' << rect.left << ' ' << rect.top << ' ' << rect.right << ' ' << rect.bottom << ')';
}

// Writes the values of the paragraph as a whole, then its lines, then one row for each position. A
// field left out here is a difference that comparing two states cannot find.
inline std::string StateOf(OldText::CParagraph& paragraph)
{
    std::ostringstream state;
    state << paragraph.GetId() << ' ' << paragraph.GetParagraphStyleId() << ' ' << paragraph.GetRect()
          << " indent " << paragraph.Params()->GetLeftIndent() << " drop cap " << paragraph.GetDropCapInfo()->GetCharsCount();
    for (int i = 0; i < paragraph.Lines()->Count(); i++) {
        const OldText::CParagraphLine& line = *paragraph.Lines()->Item(i);
        state << " line " << line.GetRect() << line.GetBaseLine() << '+' << line.GetSpaceToNextLine() << '/'
              << line.GetCharactersCount();
    }
    OldText::CCharParams params;
    // Runs one past the last character, because the end of the paragraph has formatting of its
    // own.
    for (int i = 0; i <= paragraph.Length(); i++) {
        // Without styles the values come as they are stored in the paragraph, not as a style would
        // resolve them.
        paragraph.GetCharParams(i, &params, nullptr);
        state << '\n' << params.GetAllAttributes() << ' ' << params.WhatModifiedByUser() << ' ' << params.GetFontSize() << ' '
              << params.GetFontName() << ' ' << params.GetLanguageName() << ' ' << params.GetRect() << ' '
              << params.GetSynthesisCharParams().Value1;
        // The end position has formatting but no character, tab record, link or bookmark to ask
        // for.
        if (i < paragraph.Length()) {
            const auto link = paragraph.GetHyperlink(i);
            state << ' ' << static_cast<int>(paragraph.Text()[i]) << " tab " << paragraph.TabCharInfo(i).Value4 << " link "
                  << (link != nullptr ? link->GetTarget() : Brv::CUnicodeString()) << " mark " << paragraph.GetBookmarkId(i);
        }
    }
    return state.str();
}

// Puts the values of the text itself first and an empty line before each paragraph.
inline std::string StateOf(OldText::CText& text)
{
    std::ostringstream state;
    state << text.GetBackgroundColor() << ' ' << text.GetTextOrientation();
    Brv::CArray<Brv::CRect> region;
    text.GetSynthesisRegion(region);
    for (const Brv::CRect& rect : region) {
        state << rect;
    }
    for (int i = 0; i < text.Paragraphs()->Count(); i++) {
        state << "\n\n" << StateOf(*text.Paragraphs()->Item(i));
    }
    return state.str();
}

// The characters alone, with a slash behind each paragraph.
inline std::wstring ContentOf(OldText::IText& text)
{
    std::wstring content;
    for (int i = 0; i < text.Paragraphs()->Count(); i++) {
        content += text.Paragraphs()->Item(i)->Text();
        content += L'/';
    }
    return content;
}

// The other way round: "ab/c/" gives two paragraphs.
inline Brv::CPtr<OldText::CText> MakeOldText(const std::wstring& content)
{
    const Brv::CPtr<OldText::CText> text(new OldText::CText);
    const OldText::CCharParams params;
    int length = 0;
    for (const wchar_t character : content) {
        // A paragraph is begun only when the next character is read, and the slash counts as one.
        // So "a//" gives "a" and an empty paragraph, and a last slash adds nothing behind it.
        if (length == 0) {
            text->InsertParagraphBreak({ text->Paragraphs()->Count(), 0 });
        }
        if (character == L'/') {
            length = 0;
            continue;
        }
        // length is also the place of insertion, the end of the paragraph begun last.
        text->Paragraphs()->Item(text->Paragraphs()->Count() - 1)->Insert(length, character, &params, nullptr);
        length++;
    }
    return text;
}

} // namespace Testing
