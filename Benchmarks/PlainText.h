// The peer of the editable text: what a program would write that needs no more than characters in
// styles, and undo.
//
//   Paragraphs     { characters, a style number for each }
//   done, undone   edits, each as the one that takes it back
#pragma once

#include <string>
#include <utility>
#include <vector>

// Keeps characters with a parallel array of style numbers and changes them by one path. A change
// is put as one CEdit, or two for a split; edit passes it to apply, which carries it out and
// returns the edit that reverses it, and this goes onto done. UndoAll runs done from its end
// through the same apply. The numbers in an entry fit only the state right after its edit, so the
// order must be kept.
class CPlainText {
public:
    using TStyle = unsigned short;

    // Both members have the same length: the style at an index belongs to the character there.
    struct CPiece {
        std::u32string Characters;
        std::vector<TStyle> Styles;
    };

    std::vector<CPiece> Paragraphs;

    int LengthOf(int paragraph) const { return static_cast<int>(Paragraphs[paragraph].Characters.size()); }
    // What stands behind the position becomes the next paragraph.
    void Split(int paragraph, int position)
    {
        const int count = LengthOf(paragraph) - position;
        // The tail is copied before it is cut. Splitting abcdef at 2 adds cdef as the next
        // paragraph, then removes 4 positions from 2; undo puts the tail back first and deletes
        // the added paragraph after that.
        edit({ AddParagraph, paragraph + 1, 0, 0, copy(Paragraphs[paragraph], position, count) });
        edit({ ReplaceRange, paragraph, position, count, {} });
    }
    void InsertParagraph(int paragraph, const CPiece& piece) { edit({ AddParagraph, paragraph, 0, 0, piece }); }
    void Insert(int paragraph, int position, char32_t character, TStyle style)
    {
        edit({ ReplaceRange, paragraph, position, 0, { std::u32string(1, character), std::vector<TStyle>(1, style) } });
    }
    void Delete(int paragraph, int position, int count) { edit({ ReplaceRange, paragraph, position, count, {} }); }
    void SetStyle(int paragraph, int position, int count, TStyle style)
    {
        // The range must lie within the paragraph: substr stops at its end, while the styles
        // number count in any case.
        CPiece styled{ Paragraphs[paragraph].Characters.substr(position, count), std::vector<TStyle>(count, style) };
        edit({ ReplaceRange, paragraph, position, count, std::move(styled) });
    }
    void UndoAll()
    {
        for (; !done.empty(); done.pop_back()) {
            // By apply and not by edit, which would put the reverse on done again and keep the
            // loop from ending.
            undone.push_back(apply(std::move(done.back())));
        }
    }

private:
    enum TKind { ReplaceRange, AddParagraph, DeleteParagraph };

    struct CEdit {
        TKind Kind;
        int Paragraph;
        int Position;
        // So many positions give way to the piece.
        int Count;
        CPiece Piece;
    };

    std::vector<CEdit> done;
    std::vector<CEdit> undone;

    static CPiece copy(const CPiece& paragraph, int position, int count)
    {
        const auto first = paragraph.Styles.begin() + position;
        return { paragraph.Characters.substr(position, count), { first, first + count } };
    }

    void edit(CEdit&& edit) { done.push_back(apply(std::move(edit))); }

    CEdit apply(CEdit&& edit)
    {
        const auto paragraph = Paragraphs.begin() + edit.Paragraph;
        if (edit.Kind == AddParagraph) {
            Paragraphs.insert(paragraph, std::move(edit.Piece));
            return { DeleteParagraph, edit.Paragraph, 0, 0, {} };
        }
        if (edit.Kind == DeleteParagraph) {
            CPiece old = std::move(*paragraph);
            Paragraphs.erase(paragraph);
            return { AddParagraph, edit.Paragraph, 0, 0, std::move(old) };
        }
        // Copied before it is overwritten. If one character replaces 3 positions at 2, the reverse
        // replaces 1 position at 2 by the old 3.
        CPiece old = copy(*paragraph, edit.Position, edit.Count);
        paragraph->Characters.replace(edit.Position, edit.Count, edit.Piece.Characters);
        const auto first = paragraph->Styles.begin() + edit.Position;
        // The erasure invalidates first, so the insertion goes by the iterator that it returns.
        const auto rest = paragraph->Styles.erase(first, first + edit.Count);
        paragraph->Styles.insert(rest, edit.Piece.Styles.begin(), edit.Piece.Styles.end());
        return { ReplaceRange, edit.Paragraph, edit.Position, static_cast<int>(edit.Piece.Characters.size()), std::move(old) };
    }
};
