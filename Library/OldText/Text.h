// A text: paragraphs, and the names to which the characters refer. Edits tell the listeners and
// leave undo events on the attached stack.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Interfaces/Undoable.h"
#include "OldText/IText.h"
#include "OldText/NameTables.h"
#include "OldText/Paragraphs.h"

namespace OldText {

// Both are defined in TextUndoEvents.h, which includes this header, so they can only be declared
// here. That is enough, because PutBack takes them by reference.
struct CDeletedCharacters;
struct CDeletedParagraphs;

// Undo events hold a pointer to the text and work through its own methods: UndoInsertion, the two
// PutBack forms and the setters. A change to what those methods record therefore changes redoing
// as well as undoing.
class CText : public IText, public CNotifySourceImpl<INotifySource<ITextNotification>>, public CUndoableImpl {
public:
    // The paragraphs are made in the body because Link() uses anchor. That field is declared last,
    // so it would not yet be constructed in an initializer of paragraphs.
    CText() { paragraphs = new CParagraphs(Link()); }
    COwnerLink<CText> Link() const { return anchor.Link(); }

    CParagraphs* Paragraphs() override { return paragraphs; }
    const CParagraphs* Paragraphs() const { return paragraphs; }
    unsigned GetBackgroundColor() const override { return backgroundColor; }
    // CTextColorUndoEvent::Undo calls this and records nothing itself, so redoing depends on the
    // event that this setter leaves.
    void SetBackgroundColor(unsigned color) override;

    void Insert(const CTextPos& pos, const IText* source) override;
    void Append(const IText* source) override;
    void InsertParagraphBreak(const CTextPos& pos) override;
    void Delete(const CTextPos& from, const CTextPos& to) override;
    void SeparateHorz(int y, Brv::CPtr<IText>& upper, Brv::CPtr<IText>& lower) const override;
    void SeparateVert(int x, Brv::CPtr<IText>& left, Brv::CPtr<IText>& right) const override;
    void SplitBeforeParagraph(int y, int paragraphIndex, IText* target) override;
    Brv::CPtr<IText> GetRange(const CTextPos& from, const CTextPos& to) const override;

    void DiscardRectangles() override;
    void DiscardExtendedRecAttributes() override;
    void DiscardRecVariantsAttributes() override;
    void DiscardWordVariantsAttributes() override;
    void DiscardSynthesisStyles(bool withFontStyles) override;
    void DiscardAllFormatting() override;
    void CopyFormattingFromStyles(const IFontFormattingStyles* styles) override;

    TTextOrientation GetTextOrientation() const override { return orientation; }
    // As with the colour, CTextOrientationUndoEvent::Undo relies on this setter to leave the event
    // for redoing.
    void SetTextOrientation(TTextOrientation newOrientation) override;
    // A plain assignment, with no notification and no undo event. Whoever wants the change undone
    // must record a CTextRegionUndoEvent first, while the old region is still here, as that
    // event's own Undo does.
    void SetSynthesisRegion(const Brv::CArray<Brv::CRect>& newRegion) override { region = newRegion; }
    void GetSynthesisRegion(Brv::CArray<Brv::CRect>& result) const override { result = region; }
    const GUID& GetRecognitionSessionId() const override { return recognitionSessionId; }
    void SetRecognitionSessionId(const GUID& newId) override { recognitionSessionId = newId; }

    void AttachUndoStack(IUndoStack* stack) override;

    CNameTables& Names() { return names; }
    void AddParagraph(CParagraph* paragraph) { paragraphs->Add(paragraph); }

    // Edits that undo others: they tell the listeners and are recorded as all edits are.
    void UndoInsertion(const CTextPos& from, const CTextPos& to, const CParagraphFrame& old) { remove(from, to, &old); }
    // Called by CDeleteTextUndoEvent::Undo. The position is where the deleted characters began;
    // with the copy of them come their lines and the former frame of the paragraph.
    void PutBack(const CTextPos& pos, const CDeletedCharacters& deleted);
    // Called by CDeleteParagraphsUndoEvent::Undo, with both ends of the range as they were
    // recorded at the deletion.
    void PutBack(const CTextPos& from, const CTextPos& to, const CDeletedParagraphs& deleted);

    void DoNotifyBeforeTextRangeInsert();
    void DoNotifyTextRangeInsert(const CTextPos& from, const CTextPos& to)
    {
        notifyRange(&ITextNotification::TextRangeInsert, from, to);
    }
    void DoNotifyTextRangeChange(const CTextPos& from, const CTextPos& to)
    {
        notifyRange(&ITextNotification::TextRangeChange, from, to);
    }
    void DoNotifyTextAttributesChanged();

    // Loading tells nobody and can't be undone.
    void Serialize(Brv::CArchive& archive) override;

    // Raises an internal error when a paragraph is not as its header describes.
    void Check() const;

private:
    Brv::CPtr<CParagraphs> paragraphs;
    // Stored before the paragraphs, whose characters refer to these names by index. The tables
    // must be complete by then, so Serialize runs addDropCapNames before writing them.
    CNameTables names;
    Brv::CArray<Brv::CRect> region;
    unsigned backgroundColor = 0xFFFFFF;
    // The zero value is also what a text gets when it is loaded from a version below 2, which
    // holds no orientation.
    TTextOrientation orientation = {};
    GUID recognitionSessionId = GUID_NULL;
    // Being the last field, the anchor is destroyed before the paragraphs, which got a link from
    // it.
    const COwnerAnchor<CText> anchor{ this };

    class CInsertion;
    enum TSurvivor {
        SV_First,
        SV_Second
    };
    using TRangeEvent = void (ITextNotification::*)(IText*, CTextPos&, CTextPos&);

    // Takes the positions by value because the events receive them as non-const references:
    // whatever a listener does to them stays in these copies and never reaches the caller's.
    void notifyRange(TRangeEvent event, CTextPos from, CTextPos to);
    void requirePosition(const CTextPos& pos) const;
    CParagraph& paragraphAt(const CTextPos& pos);
    bool requireRange(const CTextPos& from, const CTextPos& to) const;
    // Insert and Append get their source as an IText, while the insertion helpers below need a
    // CText.
    Brv::CPtr<const CText> asSource(const IText* source) const;
    void insertIntoParagraph(const CTextPos& pos, const CText& source);
    void insertParagraphs(const CTextPos& pos, const CText& source);
    void insertAtEnd(const CTextPos& pos, const CText& source);
    void divide(const CTextPos& pos);
    void glue(int index, TSurvivor survivor);
    // UndoInsertion passes in old the frame of the paragraph that took the insertion.
    // removeCharacters and join have the same parameter.
    void remove(const CTextPos& from, const CTextPos& to, const CParagraphFrame* old);
    void removeCharacters(const CTextPos& from, int count, const CParagraphFrame* old);
    void removeParagraphs(int first, int last, Brv::CObjectArray<CParagraph>& removed);
    void join(const CTextPos& from, const CTextPos& to, const CParagraphFrame* old, Brv::CObjectArray<CParagraph>& removed);
    Brv::CPtr<CParagraph> makeJoined(const CTextPos& from, const CTextPos& to);
    void discard(TCharParamsMask mask);

    // TextArchive.cpp
    void addDropCapNames();
    // The form depends on the version: up to 6 there is nothing, 7 holds an image region that is
    // turned into rectangles, 8 holds the rectangles whole, and from 9 on they pass through CSRect
    // with its narrower coordinates.
    void serializeRegion(Brv::CArchive& archive, int textVersion);
    // From version 24 on the 16 bytes of the id are stored as they are. Versions 20 to 23 hold a
    // number, which becomes Data1 after adding 2: 0 gives 2 and 5 gives 7. Texts below 20 all get
    // 1. A number of -2 would wrap to 0 and is refused with an error.
    void serializeSessionId(Brv::CArchive& archive, int textVersion);
};

} // namespace OldText
