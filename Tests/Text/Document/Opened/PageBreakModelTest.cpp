// Random edits of paragraphs that cross blocks and pages, compared with what the same edits do to plain strings.
//
//   document    ab~ / ~cd|e~ / ~fg         three pages; '~' stands where a paragraph goes on
//   model       "abcd" "efg"               each letter with its page, each paragraph with its indent
//
// Pages come and go between edits, and between an edit and its undo. The pages that are loaded show their letters
// of the model, after each step.
//
// A script is a list of numbers, and without any of its steps it is still one. So a script that fails is reduced to
// the steps that it takes:
//
//       [1-2] abcd:1 e:2                   what pages 1 and 2 show: each paragraph with its indent
//   unload 2
//       [1-1] ab:1
//   at 0 of ab: delete to 3 of ab          its end included: '/' is a line break, '|' an end
#include "Support/Documents.h"
#include "Support/UndoStack.h"
#include "Text/Content/TextStorage.h"
#include "Text/Document/Opened/DocumentStreamObject.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <random>

using Brv::CPtr;

namespace {

// The model.

struct CLetter {
    wchar_t Letter;
    int Page;
};

struct CParagraph {
    std::vector<CLetter> Letters;
    // None where the rules leave it open: then it is what is shown first.
    std::optional<int> Indent;
};

using CModel = std::vector<CParagraph>;

CModel modelOf(const std::vector<std::wstring>& pages)
{
    CModel model(1);
    for (int page = 1; page <= static_cast<int>(pages.size()); page++) {
        bool goesOn = false;
        for (const wchar_t letter : pages[page - 1] + L'/') {
            if (letter == L'|' || (letter == L'/' && !goesOn)) {
                model.emplace_back();
            } else if (letter != L'/' && letter != L'~') {
                model.back().Letters.push_back({ letter, page });
                model.back().Indent = model.back().Letters.front().Page;
            }
            goesOn = letter == L'~';
        }
    }
    model.pop_back();
    return model;
}

void split(CModel& model, int index, int place, std::optional<int> indent)
{
    std::vector<CLetter>& letters = model[index].Letters;
    const CParagraph rest{ { letters.begin() + place, letters.end() }, indent };
    letters.resize(place);
    model.insert(model.begin() + index + 1, rest);
}

void joinNext(CModel& model, int index)
{
    const std::vector<CLetter>& next = model[index + 1].Letters;
    model[index].Letters.insert(model[index].Letters.end(), next.begin(), next.end());
    model.erase(model.begin() + index + 1);
}

// The letters [From, To) of a paragraph: what some pages have of it.
struct CPart {
    int Paragraph;
    int From;
    int To;
};

std::vector<CPart> partsOn(const CModel& model, int firstPage, int lastPage, int pageCount)
{
    std::vector<CPart> parts;
    int pageBefore = 1;
    for (int i = 0; i < static_cast<int>(model.size()); i++) {
        const std::vector<CLetter>& letters = model[i].Letters;
        if (letters.empty()) {
            // It is on a page between those of its neighbours.
            const auto hasLetters = [](const CParagraph& paragraph) { return !paragraph.Letters.empty(); };
            const auto next = std::find_if(model.begin() + i, model.end(), hasLetters);
            const int pageBehind = next != model.end() ? next->Letters.front().Page : pageCount;
            if (pageBefore >= firstPage && pageBehind <= lastPage) {
                parts.push_back({ i, 0, 0 });
            }
            continue;
        }
        const auto isBefore = [](const CLetter& letter, int page) { return letter.Page < page; };
        const auto from = std::lower_bound(letters.begin(), letters.end(), firstPage, isBefore);
        const auto to = std::lower_bound(letters.begin(), letters.end(), lastPage + 1, isBefore);
        if (from != to) {
            parts.push_back({ i, static_cast<int>(from - letters.begin()), static_cast<int>(to - letters.begin()) });
        }
        pageBefore = letters.back().Page;
    }
    return parts;
}

// The document.

std::string narrow(const std::wstring& text)
{
    std::string result;
    for (const wchar_t letter : text) {
        result += letter == SpecialSymbols::LineBreak ? '/' : letter == L'\n' ? '|' : static_cast<char>(letter);
    }
    return result;
}

std::wstring textOf(const IAbstractTextParagraph& paragraph)
{
    return { paragraph.Text().Ptr(), static_cast<std::size_t>(paragraph.Length()) };
}

int indentOf(COverflowedTextParagraph& paragraph)
{
    return static_cast<IAbstractTextParagraph&>(paragraph).ParagraphParams()->GetLeftIndent();
}

std::string describe(const std::wstring& text, int indent)
{
    return narrow(text) + ":" + std::to_string(indent) + " ";
}

// Consecutive pages that are edited as one text.
struct CView {
    int FirstPage;
    int LastPage;
    COverflowedText* Text;
    // The paragraphs that the model has here. An empty one next to a page that isn't shown can belong to a longer one.
    int First = 0;
    int End = Text->Count();

    CView(int firstPage, int lastPage, int pageCount, COverflowedText* text) :
        FirstPage(firstPage),
        LastPage(lastPage),
        Text(text)
    {
        while (firstPage > 1 && First < End && Text->Item(First)->Length() == 0) {
            First++;
        }
        while (lastPage < pageCount && First < End && Text->Item(End - 1)->Length() == 0) {
            End--;
        }
    }
    // An empty part can stand before the first letter, on a page that isn't shown.
    bool HasBeginning(const CPart& part, int index) const
    {
        return part.From == 0 && !(index == 0 && FirstPage > 1 && Text->Item(0)->HasOverflowedHead());
    }
    std::string Content(int first, int end) const
    {
        std::string content = "[" + std::to_string(FirstPage) + "-" + std::to_string(LastPage) + "] ";
        for (int i = first; i < end; i++) {
            content += describe(textOf(*Text->Item(i)), indentOf(*Text->Item(i)));
        }
        return content;
    }
};

// Where an edit begins, in the document and in the model.
struct CTarget {
    const CView& View;
    const std::vector<CPart>& Parts;
    int Index;
    int Position;
    // What the document shows; none when the view doesn't show that.
    std::optional<int> Indent;

    COverflowedTextParagraph& Paragraph() const { return *View.Text->Item(Index); }
    const CPart& Part(int index) const { return Parts[index - View.First]; }
    int Place() const { return Part(Index).From + Position; }
    bool IsLast() const { return Index + 1 == View.Text->Count(); }
    // What is behind the position is beyond the view. Or nothing is: a text that was typed anew has no end position.
    bool IsAtOpenEnd() const { return IsLast() && Position == Paragraph().End(); }
    int PageOf(int position) const { return static_cast<int>(Paragraph().GetPageId(position)); }
};

// The kinds of steps that are no edits.
constexpr unsigned TurnPage = 0;
constexpr unsigned Undo = 3;
constexpr unsigned Redo = 4;

struct CStep {
    unsigned Kind;
    unsigned Place;
    unsigned From;
    unsigned To;
};

class CScript {
public:
    explicit CScript(const std::vector<std::wstring>& pages);
    ~CScript();

    // Empty, or the steps up to the first one that went wrong.
    std::string Run(const std::vector<CStep>& script);

private:
    Testing::CDocument document;
    const int pageCount;
    std::vector<CPtr<CTextStorage>> storages;
    const CPtr<Testing::CUndoStack> stack{ new Testing::CUndoStack };
    // One for each number of steps that can be undone; those behind can be done again.
    std::vector<CModel> models;
    std::size_t undoSteps = 0;
    const CCharParams params;

    CStep step{};
    std::string where;
    std::string action;
    int typed = 0;

    static int below(unsigned number, int count) { return static_cast<int>(number % static_cast<unsigned>(count)); }
    // More often the end, where most can go wrong.
    static int placeIn(unsigned number, int length) { return number % 3 == 0 ? length : below(number / 3, length + 1); }
    wchar_t newLetter() { return static_cast<wchar_t>(L'A' + typed++ % 26); }

    IPageStream* streamOf(int page) const
    {
        return document.Page(page)->GetStructureRW()->Item(0)->GetMainText()->PageStream();
    }
    std::vector<CText*> textsOf(int page) const;
    std::vector<CView> views() const;
    std::string shown() const;
    std::optional<int> indentOfLetter(wchar_t letter) const;
    std::string check();

    void make();
    void turnPage(int page);
    void edit(CModel& model, unsigned kind);
    void type(CModel& model, const CTarget& target);
    void breakParagraph(CModel& model, const CTarget& target);
    void paste(CModel& model, const CTarget& target);
    void join(CModel& model, const CTarget& target);
    void indent(CModel& model, const CTarget& target, const CView& run);
    void deleteRange(CModel& model, const CTarget& target);
    void insertParagraph(CModel& model);
};

CScript::CScript(const std::vector<std::wstring>& pages) :
    document(pages),
    pageCount(static_cast<int>(pages.size())),
    models{ modelOf(pages) }
{
    document.Supplier().KeepsPages = true;
    const IParagraphStyle* const style = document->GlobalStyleStorageRW()->CreateParagraphStyle();
    // One page after the other, so that the parts of a paragraph differ: only the first one is shown.
    for (int page = 1; page <= pageCount; page++) {
        document.Load(page);
        for (CText* const text : textsOf(page)) {
            for (int i = 0; i < text->Count(); i++) {
                text->Item(i)->SetParagraphStyle(style);
                text->Item(i)->ParagraphParams()->SetLeftIndent(page);
            }
        }
        storages.emplace_back(dynamic_cast<CTextStorage*>(document.Page(page)->GetTextStorageRW()));
        document.Unload(page);
    }
    for (int page = 1; page <= pageCount; page++) {
        document.Load(page);
        storages[page - 1]->AttachUndoStack(stack);
    }
}

CScript::~CScript()
{
    for (const CPtr<CTextStorage>& storage : storages) {
        storage->AttachUndoStack(nullptr);
    }
    stack->Clear();
}

std::string CScript::Run(const std::vector<CStep>& script)
{
    std::string log = "    " + shown() + "\n";
    try {
        for (const CStep& next : script) {
            step = next;
            action.clear();
            make();
            const std::string fault = check();
            log += (action.empty() ? "nothing" : action) + "\n    " + shown() + "\n";
            if (!fault.empty()) {
                return log + fault;
            }
        }
        return "";
    } catch (Brv::CException* e) {
        const std::wstring message(e->MessageText().Ptr(), e->MessageText().Length());
        e->Delete();
        return log + action + "\nraised " + narrow(message);
    }
}

std::vector<CText*> CScript::textsOf(int page) const
{
    Brv::CArray<CPageElementId> ids;
    streamOf(page)->GetAllPageElementIds(ids);
    std::vector<CText*> texts;
    for (const CPageElementId& id : ids) {
        texts.push_back(dynamic_cast<CText*>(document.Page(page)->GetTextStorageRW()->GetPageElement(id)));
    }
    return texts;
}

// Of the whole document: each run of loaded pages is one text.
std::vector<CView> CScript::views() const
{
    std::vector<CView> views;
    for (int first = 1, last = 1; first <= pageCount; first = ++last) {
        if (!document.Page(first)->IsLoaded()) {
            continue;
        }
        while (last < pageCount && document.Page(last + 1)->IsLoaded()) {
            last++;
        }
        const auto object = document.MainText()->FindFirstObjectOnPage(document.Page(first));
        views.emplace_back(first, last, pageCount, dynamic_cast<CDocumentStreamObject&>(*object).Unit()->AsText()->Text());
    }
    return views;
}

std::string CScript::shown() const
{
    std::string content;
    for (const CView& view : views()) {
        content += view.Content(0, view.Text->Count());
    }
    return content;
}

std::optional<int> CScript::indentOfLetter(wchar_t letter) const
{
    for (const CView& view : views()) {
        for (int i = 0; i < view.Text->Count(); i++) {
            if (textOf(*view.Text->Item(i)).find(letter) != std::wstring::npos) {
                return indentOf(*view.Text->Item(i));
            }
        }
    }
    return {};
}

// Empty, or what is wrong.
std::string CScript::check()
{
    document->Check();
    if (stack->UndoSteps().size() != undoSteps) {
        return "is a step that can be undone";
    }
    CModel& model = models[undoSteps];
    for (const CView& view : views()) {
        std::string expected = view.Content(0, 0);
        int index = view.First;
        for (const CPart& part : partsOn(model, view.FirstPage, view.LastPage, pageCount)) {
            CParagraph& paragraph = model[part.Paragraph];
            std::wstring text;
            for (int i = part.From; i < part.To; i++) {
                text += paragraph.Letters[i].Letter;
            }
            int indent = index < view.End ? indentOf(*view.Text->Item(index)) : paragraph.Indent.value_or(0);
            // Without its beginning, a paragraph shows what the rest has.
            if (index < view.End && view.HasBeginning(part, index)) {
                indent = paragraph.Indent.value_or(indent);
                paragraph.Indent = indent;
            }
            expected += describe(text, indent);
            index++;
        }
        if (view.Content(view.First, view.End) != expected) {
            return "instead of\n    " + expected;
        }
    }
    return "";
}

// Steps.

void CScript::make()
{
    const unsigned kind = step.Kind % 16;
    if (kind < Undo) {
        turnPage(1 + below(step.Place, pageCount));
    } else if (kind == Undo && stack->CanUndo()) {
        action = "undo";
        stack->Undo();
        undoSteps--;
    } else if (kind == Redo && stack->CanRedo()) {
        action = "redo";
        stack->Redo();
        undoSteps++;
    } else if (kind > Redo) {
        CModel model = models[undoSteps];
        stack->BeginGroup();
        kind == 5 ? insertParagraph(model) : edit(model, kind);
        stack->EndGroup();
        // An edit that changes nothing leaves what can be done again.
        undoSteps = stack->UndoSteps().size();
        models.resize(stack->CanRedo() ? models.size() : undoSteps + 1);
        models[undoSteps] = std::move(model);
    }
}

void CScript::turnPage(int page)
{
    const bool isLoaded = document.Page(page)->IsLoaded();
    action = (isLoaded ? "unload " : "load ") + std::to_string(page);
    EXPECT_TRUE(isLoaded ? document.Unload(page) : document.Load(page));
}

// Through the text of the document, or the one that a page has of its own.
void CScript::edit(CModel& model, unsigned kind)
{
    const std::vector<CView> all = views();
    if (all.empty()) {
        return;
    }
    const CView& run = all[below(step.Place, static_cast<int>(all.size()))];
    const int page = run.FirstPage + below(step.Place / 4, run.LastPage - run.FirstPage + 1);
    const bool isOnPage = step.Place / 16 % 4 == 0;
    const CView view
        = isOnPage ? CView(page, page, pageCount, dynamic_cast<COverflowedText*>(streamOf(page)->Item(0))) : run;
    if (view.First == view.End) {
        return;
    }
    const std::vector<CPart> parts = partsOn(model, view.FirstPage, view.LastPage, pageCount);
    const int index = view.First + below(step.Place / 64, view.End - view.First);
    COverflowedTextParagraph& paragraph = *view.Text->Item(index);
    CTarget target{ view, parts, index, placeIn(step.From, paragraph.Length()), {} };
    if (!isOnPage || view.HasBeginning(target.Part(index), index)) {
        target.Indent = indentOf(paragraph);
    }
    where = (isOnPage ? "on page " + std::to_string(page) + ", " : "") + "at " + std::to_string(target.Position) + " of "
        + narrow(textOf(paragraph)) + ": ";
    if (kind < 8) {
        deleteRange(model, target);
    } else if (kind == 8) {
        join(model, target);
    } else if (kind == 9) {
        indent(model, target, run);
    } else if (target.IsAtOpenEnd() && target.Position > 0
        && paragraph.Text()[target.Position - 1] == SpecialSymbols::LineBreak) {
        // The break can be the end of a page, which stays behind what is typed.
        return;
    } else if (kind < 12) {
        type(model, target);
    } else if (kind < 14) {
        breakParagraph(model, target);
    } else {
        paste(model, target);
    }
}

void CScript::type(CModel& model, const CTarget& target)
{
    const wchar_t letter = newLetter();
    action = where + "type " + narrow({ letter });
    ITextParagraph& paragraph = target.Paragraph();
    paragraph.Insert(target.Position, letter, &params);
    std::vector<CLetter>& letters = model[target.Part(target.Index).Paragraph].Letters;
    letters.insert(letters.begin() + target.Place(), { letter, target.PageOf(target.Position) });
}

// Both paragraphs look as the one did.
void CScript::breakParagraph(CModel& model, const CTarget& target)
{
    const int paragraph = target.Part(target.Index).Paragraph;
    const bool isAtOpenEnd = target.IsAtOpenEnd();
    if (isAtOpenEnd && target.Place() == static_cast<int>(model[paragraph].Letters.size())) {
        // The end can stand alone on the next page. And a text that was typed anew has none: this only gives it one.
        return;
    }
    action = where + "Enter";
    ITextParagraph& edited = target.Paragraph();
    edited.InsertParagraphBreak(target.Position, &params);
    // What isn't loaded keeps its own indent.
    split(model, paragraph, target.Place(), isAtOpenEnd ? std::nullopt : target.Indent);
}

// What is behind the position looks as before, unless it joins the last pasted paragraph.
void CScript::paste(CModel& model, const CTarget& target)
{
    static constexpr const wchar_t* forms[] = { L"x", L"x\n", L"x\nx", L"x\nx\n" };
    if (target.IsAtOpenEnd()) {
        // As for Enter.
        return;
    }
    std::wstring content = forms[below(step.To, 4)];
    for (wchar_t& letter : content) {
        letter = letter == L'x' ? newLetter() : letter;
    }
    const CPtr<CAbstractText> pasted = Testing::MakeText(content);
    for (int i = 0; i < pasted->Count(); i++) {
        pasted->Item(i)->ParagraphParams()->SetLeftIndent(20);
    }
    action = where + "paste " + narrow(content);
    const int page = target.PageOf(target.Position);
    ITextParagraph& edited = target.Paragraph();
    edited.InsertText(target.Position, pasted);

    int paragraph = target.Part(target.Index).Paragraph;
    int place = target.Place();
    if (content.size() > 1 && place == 0) {
        // The first pasted one can take the place of the empty part before the position.
        model[paragraph].Indent.reset();
    }
    for (std::size_t i = 0; i < content.size(); i++) {
        if (content[i] == L'\n') {
            split(model, paragraph, place, i + 1 < content.size() ? std::nullopt : target.Indent);
            paragraph++;
            place = 0;
        } else {
            std::vector<CLetter>& letters = model[paragraph].Letters;
            letters.insert(letters.begin() + place, { content[i], page });
            place++;
        }
    }
}

// The end becomes a line break.
void CScript::join(CModel& model, const CTarget& target)
{
    const bool isLast = target.IsLast();
    if (!isLast && target.Index + 1 == target.View.End) {
        // The next one can belong to a longer paragraph.
        return;
    }
    action = where + "join";
    ITextParagraph& edited = target.Paragraph();
    const int length = edited.Length();
    const bool hasEnd = target.Paragraph().End() > length;
    edited.MergeParagraphWithNext();
    if (isLast) {
        return;
    }
    const int paragraph = target.Part(target.Index).Paragraph;
    if (hasEnd) {
        model[paragraph].Letters.push_back({ SpecialSymbols::LineBreak, target.PageOf(length) });
    }
    joinNext(model, paragraph);
}

// It goes to all parts that are loaded without a gap.
void CScript::indent(CModel& model, const CTarget& target, const CView& run)
{
    const int indent = 10 + below(step.To, 5);
    if (indentOf(target.Paragraph()) == indent) {
        // A page can have it already where the document shows that of another one.
        return;
    }
    action = where + "indent " + std::to_string(indent);
    ITextParagraph& edited = target.Paragraph();
    edited.ParagraphParams()->SetLeftIndent(indent);
    int index = run.First;
    for (const CPart& part : partsOn(model, run.FirstPage, run.LastPage, pageCount)) {
        if (part.Paragraph == target.Part(target.Index).Paragraph && part.From == 0) {
            // Whether an empty part stands before it is seen later.
            model[part.Paragraph].Indent = run.HasBeginning(part, index) ? std::optional(indent) : std::nullopt;
        }
        index++;
    }
}

// Up to a position of the same paragraph, or of one behind it. A paragraph goes when all of it is deleted, its end
// included. Else what is left of the first and of the last one becomes one, if something is left to join.
void CScript::deleteRange(CModel& model, const CTarget& target)
{
    const CView& view = target.View;
    const int first = target.Index;
    const int from = target.Position;
    const int last = step.Kind / 16 % 2 == 0 ? first : first + below(step.To / 64, view.End - first);
    const int start = last == first ? from : 0;
    COverflowedTextParagraph& lastParagraph = *view.Text->Item(last);
    const bool isToLast = last + 1 == view.Text->Count();
    // Where another paragraph follows, there is an end to delete.
    const int end = isToLast ? lastParagraph.End() : lastParagraph.Length() + 1;
    const int to = start + placeIn(step.To, end - start);
    const bool takesEnd = to > lastParagraph.Length();
    const bool isAll = first == 0 && from == 0 && takesEnd && isToLast;
    if (first == last && from == to) {
        return;
    }
    const std::vector<CLetter>& beginning = model[target.Part(first).Paragraph].Letters;
    const bool isOpen =
        // All of a paragraph that goes on behind the view: does the rest join what is before?
        (isToLast && to == end && !takesEnd && (first != last || from == 0))
        // An empty one at the edge of the view, which can belong to a longer one, would be joined.
        || (takesEnd && !isToLast && last + 1 == view.End)
        || (from == 0 && target.Place() == 0 && !view.HasBeginning(target.Part(first), first))
        // All of the view: does the paragraph that began before it go on in the empty one that stays?
        || (isAll && target.Place() > 0)
        // The end of an empty last paragraph can stay.
        || (takesEnd && isToLast && !isAll && (lastParagraph.Length() == 0 || target.Paragraph().Length() == 0))
        // A line break before the view can have been an end, and is one again.
        || (from == 0 && target.Place() > 0 && beginning[target.Place() - 1].Letter == SpecialSymbols::LineBreak);
    if (isOpen) {
        return;
    }
    action = where + "delete to " + std::to_string(to) + " of " + narrow(textOf(lastParagraph));
    if (first == last) {
        static_cast<ITextParagraph&>(lastParagraph).Delete(from, to - from);
    } else {
        view.Text->Delete({ first, from }, { last, to });
    }

    const int begin = target.Part(first).Paragraph;
    const int lastIndex = target.Part(last).Paragraph;
    std::vector<CLetter>& letters = model[begin].Letters;
    std::vector<CLetter>& lastLetters = model[lastIndex].Letters;
    const int lastPlace = target.Part(last).From + to;
    if (!takesEnd && first == last) {
        letters.erase(letters.begin() + target.Place(), letters.begin() + lastPlace);
        return;
    }
    letters.resize(target.Place());
    if (takesEnd) {
        model.erase(model.begin() + begin + 1, model.begin() + lastIndex + 1);
    } else {
        lastLetters.erase(lastLetters.begin(), lastLetters.begin() + lastPlace);
        model.erase(model.begin() + begin + 1, model.begin() + lastIndex);
    }
    if (isAll) {
        model[begin].Indent.reset();
    } else if (from > 0 && !(takesEnd && isToLast)) {
        joinNext(model, begin);
    } else if (letters.empty()) {
        model.erase(model.begin() + begin);
    }
}

// Into the text of a block. Before the first paragraph it stands alone; behind the last one it takes over what that
// went on with.
void CScript::insertParagraph(CModel& model)
{
    const int page = 1 + below(step.Place, pageCount);
    if (!document.Page(page)->IsLoaded()) {
        return;
    }
    const std::vector<CText*> texts = textsOf(page);
    CText& text = *texts[below(step.From, static_cast<int>(texts.size()))];
    const int index = below(step.To, text.Count() + 1);
    const bool isBehind = index == text.Count();
    const CTextParagraph& neighbour = *text.Item(isBehind ? index - 1 : index);
    const std::wstring neighbourText = textOf(neighbour);
    const wchar_t letter = neighbourText.empty() ? L'\0' : isBehind ? neighbourText.back() : neighbourText.front();
    if (letter == L'\0' || letter == SpecialSymbols::LineBreak) {
        // Only letters are there once, and tell where the text stands in the model.
        return;
    }
    const auto isLetter = [letter](const CLetter& other) { return other.Letter == letter; };
    const auto found = std::find_if(model.begin(), model.end(),
        [&](const CParagraph& paragraph) { return std::ranges::any_of(paragraph.Letters, isLetter); });
    const auto place = std::ranges::find_if(found->Letters, isLetter) + (isBehind ? 1 : 0);
    const bool isInside = place != found->Letters.begin() && place != found->Letters.end();
    const bool goesOn = isBehind ? neighbour.HasOverflowedTail() : neighbour.HasOverflowedHead();
    if (goesOn != isInside) {
        // The paragraph has an empty part beyond the text.
        return;
    }
    if (isInside && !isBehind && (place - 1)->Letter == SpecialSymbols::LineBreak) {
        // It can have been an end, and is one again.
        return;
    }
    const wchar_t inserted = newLetter();
    action = "insert " + narrow({ inserted }) + (isBehind ? " behind " : " before ") + narrow({ letter }) + " on page "
        + std::to_string(page);

    int paragraph = static_cast<int>(found - model.begin());
    if (isInside) {
        if (isBehind && place->Letter == SpecialSymbols::LineBreak && neighbour.IsClosed()) {
            // It was an end before two paragraphs were joined, and is one again.
            found->Letters.erase(place);
        }
        split(model, paragraph, static_cast<int>(place - found->Letters.begin()), indentOfLetter(letter));
    }
    CTextParagraph* const newParagraph = text.InsertEmptyParagraph(index);
    newParagraph->Insert(0, inserted, &params);
    paragraph += isInside || isBehind ? 1 : 0;
    model.insert(model.begin() + paragraph, { { { inserted, page } }, {} });
    if (isInside && isBehind) {
        joinNext(model, paragraph);
    } else {
        newParagraph->InsertParagraphBreak(1, &params);
    }
}

// Edits; then back and forth again. Pages come and go all the time.
std::vector<CStep> makeScript(unsigned seed)
{
    std::mt19937 random(seed);
    std::vector<CStep> script(36);
    for (std::size_t i = 0; i < script.size(); i++) {
        CStep& step = script[i];
        for (unsigned* const number : { &step.Kind, &step.Place, &step.From, &step.To }) {
            *number = static_cast<unsigned>(random());
        }
        if (i >= 12) {
            step.Kind = i % 2 == 0 ? TurnPage : i < 24 ? Undo : Redo;
        }
    }
    return script;
}

std::string run(unsigned seed, const std::vector<CStep>& script)
{
    static const std::vector<std::wstring> documents[] = {
        { L"ab~", L"~cd|e" },
        { L"ab~", L"~cd~", L"~e" },
        { L"a|b~/~cd", L"e|f~", L"~g|h" },
    };
    return CScript(documents[seed % std::size(documents)]).Run(script);
}

// Without the steps that the failure doesn't take.
std::vector<CStep> reduced(unsigned seed, std::vector<CStep> script)
{
    for (std::size_t i = script.size(); i-- > 0;) {
        std::vector<CStep> fewer = script;
        fewer.erase(fewer.begin() + static_cast<std::ptrdiff_t>(i));
        if (!run(seed, fewer).empty()) {
            script = std::move(fewer);
            i = script.size();
        }
    }
    return script;
}

} // namespace

TEST(PageBreakModel, EditsGiveWhatTheyGiveInStrings)
{
    for (unsigned seed = 1; seed <= 100 && !HasFailure(); seed++) {
        const std::vector<CStep> script = makeScript(seed);
        if (!run(seed, script).empty()) {
            ADD_FAILURE() << "seed " << seed << ":\n" << run(seed, reduced(seed, script));
        }
    }
}
