// Which footnote a hyperlink target leads to, in a page or in a document.
//
//   footnotes     target -> footnote      the same as the footnotes' own sets of targets, which are what
//                                         is archived
//
// A target leads to one footnote: where it is linked again, the former one loses it.
#pragma once

#include "BrevoObjects/Map.h"
#include "Text/Structure/Sections/IFootnotes.h"

class CFootnoteTargets {
public:
    // Null when the target leads nowhere.
    IFootnote* Find(const Brv::CUnicodeString& target) const;
    void GetAll(Brv::CArray<Brv::CUnicodeString>& targets) const;

    void Link(const Brv::CUnicodeString& target, IFootnote* footnote);
    // False when the target leads nowhere.
    bool Unlink(const Brv::CUnicodeString& target);
    // Footnotes come with their sets of targets, or go.
    void Add(IFootnotes* added);
    void Delete(IFootnotes* deleted);
    void DeleteAll() { footnotes.DeleteAll(); }

private:
    Brv::CMap<Brv::CUnicodeString, Brv::CPtr<IFootnote>> footnotes;
};
