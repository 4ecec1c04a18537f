// Editable texts as tests write and compare them.
//
//   const Brv::CPtr<CAbstractText> text = Testing::MakeText(L"one\ntwo");
//   EXPECT_EQ(Testing::ContentOf(*text), L"one\ntwo");
//
// Each paragraph but an open last one ends with '\n', which stands for its end position.
#pragma once

#include "Support/Bytes.h"

#include "Text/Model/AbstractText.h"
#include "Text/Model/CharParams.h"

#include <sstream>
#include <string>
#include <utility>
#include <vector>

namespace Testing {

// The characters of a paragraph, its end included.
inline std::wstring ContentOf(const IAbstractTextParagraph& paragraph)
{
    std::wstring content(paragraph.Text().Ptr(), paragraph.Length());
    // An overflowed tail marks the open paragraph, which has no end position and so gets no '\n'.
    if (!paragraph.Lines()->HasOverflowedTail()) {
        content += L'\n';
    }
    return content;
}

// Paragraphs are joined without a separator, as each closed one brings its own '\n'.
inline std::wstring ContentOf(const IAbstractText& text)
{
    std::wstring content;
    for (int i = 0; i < text.Count(); i++) {
        content += ContentOf(*text.Item(i));
    }
    return content;
}

// Appends new paragraphs after those the text already has, one character at a time, all with the
// same params. Empty content still adds one paragraph, empty and open.
inline void Type(CAbstractText& text, const std::wstring& content, const ICharParams* params)
{
    IAbstractTextParagraph* paragraph = text.InsertEmptyParagraph(text.Count());
    for (std::size_t i = 0; i < content.size(); i++) {
        if (content[i] != L'\n') {
            paragraph->Insert(paragraph->Length(), content[i], params);
            continue;
        }
        paragraph->InsertParagraphBreak(paragraph->Length(), params);
        // A break opens a new paragraph only when more content follows. So "one\ntwo" gives a
        // closed and an open paragraph, "one\n" gives one closed paragraph with no empty one after
        // it, and "\n\n" gives two empty closed ones.
        if (i + 1 < content.size()) {
            paragraph = text.InsertEmptyParagraph(text.Count());
        }
    }
}

// Without a storage the text is made by its default constructor. All characters and breaks get
// default character parameters.
inline Brv::CPtr<CAbstractText> MakeText(const std::wstring& content, IStyleStorage* storage = nullptr)
{
    const Brv::CPtr<CAbstractText> text(storage != nullptr ? new CAbstractText(storage) : new CAbstractText);
    const CCharParams params;
    Type(*text, content, &params);
    return text;
}

// Writes the stored form of a value, so values are compared by what they would save and need no
// comparison operator of their own.
template<class T>
void WriteBytes(std::ostream& state, const T& value)
{
    const CBytes bytes = StoredBytes(value);
    state.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
}

// The formatting that a paragraph has as a whole.
inline std::string FormattingOf(const IAbstractTextParagraph& paragraph)
{
    std::ostringstream state;
    const auto add = [&state](const auto& value) { WriteBytes(state, value); };
    const IParagraphStyle* const style = paragraph.GetParagraphStyle();
    // A paragraph without a style writes a default identifier in its place, so this field is there
    // in either case.
    add(style != nullptr ? style->GetId() : CParagraphStyleId());
    add(*paragraph.ParagraphParams());
    add(*paragraph.TabPositions());
    add(*paragraph.ListParams());
    // The comma keeps neighbouring numbers apart: 1 and 23 would otherwise read the same as 12 and
    // 3.
    state << paragraph.GetOverriddenFields() << ',' << paragraph.GetDropCapLength();
    return state.str();
}

// All that a paragraph holds, position by position, so that equal paragraphs give equal texts
// however their tables grew.
inline std::string StateOf(const CAbstractTextParagraph& paragraph)
{
    std::ostringstream state;
    const auto add = [&state](const auto& value) { WriteBytes(state, value); };
    state << FormattingOf(paragraph) << ',' << paragraph.IsClosed() << "\nlines";
    // The division into lines is part of the state, so paragraphs with equal characters but
    // different line breaks give different texts.
    for (int i = 0; i < paragraph.Lines()->Count(); i++) {
        state << ' ' << paragraph.Lines()->Item(i)->GetCharactersCount();
    }
    CCharParams params;
    // The loop runs to End() and not to Length(), because the end position has parameters of its
    // own. Where there is no character to read, -1 is written instead.
    for (int i = 0; i < paragraph.End(); i++) {
        paragraph.CharParams().Get(i, &params);
        // Characters are written as numbers, since the stream is narrow and the text is wide.
        state << '\n' << (i < paragraph.Length() ? static_cast<int>(paragraph.Text()[i]) : -1) << ' ' << params.GetAllAttributes()
              << ' ' << params.GetLanguage() << ' ' << paragraph.GetStartTabPosition(i) << ' ';
        add(params.GetLanguageName());
        add(params.GetFontStyle() != nullptr ? params.GetFontStyle()->GetId() : CFontStyleId());
        add(paragraph.Hyperlinks().GetAt(i));
        add(paragraph.TextFields().GetAt(i));
    }
    return state.str();
}

inline std::string StateOf(const CAbstractText& text)
{
    std::string state;
    for (int i = 0; i < text.Count(); i++) {
        state += StateOf(*text.Paragraph(i)) + "\n\n";
    }
    return state;
}

// Follows a text by its notifications alone, and keeps them as lines of text:
//
//   before replace 0 [2, 3)        after replace 0 [2, 4) was [2, 3)        before insert 1
class CTextMirror : public ITextNotification {
public:
    // The text is passed once and kept under two interfaces: one to read paragraphs from, the
    // other to subscribe to. TText must therefore convert to both.
    template<class TText>
    explicit CTextMirror(TText& text) :
        text(text),
        source(text)
    {
        // The copy is taken before the subscription, so the mirror starts equal to the text and
        // from then on changes only by notifications.
        for (int i = 0; i < text.Count(); i++) {
            paragraphs.push_back(ContentOf(*text.Item(i)));
        }
        source.Advise(this, 0);
    }
    CTextMirror(const CTextMirror&) = delete;
    CTextMirror& operator=(const CTextMirror&) = delete;
    // The destructor still calls the text, so the text must outlive its mirror.
    ~CTextMirror() { source.Unadvise(this); }

    // Meant to be compared with ContentOf of the text: a difference means that an edit was not
    // reported, or was reported with a wrong index or range.
    std::wstring Content() const
    {
        std::wstring content;
        for (const std::wstring& paragraph : paragraphs) {
            content += paragraph;
        }
        return content;
    }
    // Hands over the lines gathered since the last call and leaves the log empty, so each check
    // sees only its own edits.
    std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

    void NotifyBeforeParagraphDelete(IAbstractText*, int index) override { add("before delete", index); }
    void NotifyAfterParagraphDelete(IAbstractText*, int index) override
    {
        add("after delete", index);
        paragraphs.erase(paragraphs.begin() + index);
    }
    void NotifyBeforeParagraphInsert(IAbstractText*, int index) override { add("before insert", index); }
    void NotifyAfterParagraphInsert(IAbstractText*, int index) override
    {
        add("after insert", index);
        // The text already has the new paragraph at this index, so its content can be read from
        // there. The "before" notifications leave the copies alone.
        paragraphs.insert(paragraphs.begin() + index, ContentOf(*text.Item(index)));
    }
    void NotifyBeforeParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* paragraph, int from, int to) override
    {
        add("before replace", place(paragraph), range(from, to));
    }
    void NotifyAfterParagraphRangeReplace(IAbstractText*, IAbstractTextParagraph* paragraph, int from, int newEnd,
        int oldEnd) override
    {
        const int index = place(paragraph);
        add("after replace", index, range(from, newEnd) + " was" + range(from, oldEnd));
        // The old range is cut from the copy and the new one is read from the paragraph as it is
        // now. For [2, 4) was [2, 3), "abcd" that became "abXYd" loses one character at 2 and gets
        // two. The content includes the '\n' of a closed paragraph, so a range may cover the end
        // position too.
        paragraphs[index].replace(from, oldEnd - from, ContentOf(*paragraph), from, newEnd - from);
    }
    void NotifyBeforeParagraphRangeChange(IAbstractText*, IAbstractTextParagraph* paragraph, int from, int to) override
    {
        add("before change", place(paragraph), range(from, to));
    }
    void NotifyAfterParagraphRangeChange(IAbstractText*, IAbstractTextParagraph* paragraph, int from, int to) override
    {
        const int index = place(paragraph);
        add("after change", index, range(from, to));
        // A change keeps the length, so one range serves both the copy and the paragraph.
        paragraphs[index].replace(from, to - from, ContentOf(*paragraph), from, to - from);
    }
    void NotifyBeforeTextParagraphChange(IAbstractText*, IAbstractTextParagraph* paragraph) override
    {
        add("before params", place(paragraph));
    }
    void NotifyAfterTextParagraphChange(IAbstractText*, IAbstractTextParagraph* paragraph) override
    {
        // Parameters of a paragraph are not part of the mirrored content, so this is only logged.
        add("after params", place(paragraph));
    }

private:
    IAbstractText& text;
    const INotifySource<ITextNotification>& source;
    std::vector<std::wstring> paragraphs;
    std::vector<std::string> log;

    // Notifications bring a paragraph and not its index, so the index is looked up at the time of
    // the event.
    int place(const IAbstractTextParagraph* paragraph) const { return text.Find(paragraph); }
    // The range is half open and starts with a space, so that it can be appended directly: " [2,
    // 4)" + " was" + " [2, 3)".
    static std::string range(int from, int to)
    {
        std::ostringstream text;
        text << " [" << from << ", " << to << ')';
        return text.str();
    }
    void add(const char* event, int index, const std::string& details = "")
    {
        std::ostringstream line;
        line << event << ' ' << index << details;
        log.push_back(line.str());
    }
};

} // namespace Testing
