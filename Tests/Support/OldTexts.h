// Texts of the earlier model as the engine has archived them, in each of the versions 0 to 26.
//
//   Testing::WriteOldText(archive, version, { L"One line\x2028 and another", L"" });
//
// Every field that the version has is filled. What the fields hold:
//
//   character parameters   the first character is in "Arial", all others in "Symbol", size 240; the
//                          rectangle of position i begins at (10 i, 1)
//   character variants     "a" and "b" for the first character; the second is chosen
//   word variants          one for all characters: "word", with formatting
//   tabs                   ('.', 7) for all characters
//   hyperlinks, bookmarks  "target" and "mark" for all characters
//   drop cap               one character in "Arial"
//
// The records inside the text that have versions of their own go through all of them too.
#pragma once

#include "Interfaces/Image/Region.h"
#include "ObjectLibrary/Archive.h"
#include "ObjectLibrary/Guid.h"
#include "ObjectLibrary/String.h"

#include <algorithm>
#include <string>
#include <vector>

namespace Testing {

// Writes a whole text in the byte layout of a chosen version. WriteOldText makes a writer for one
// archive and one version; WriteText then writes the head, the paragraphs and the tail, and each
// paragraph calls the methods for its parts in the order of the fields. Layouts differ only
// through comparisons with the version, which the writer keeps unchanged. Nothing checks its
// range: a number above 26 would be archived as it is, but with the layout of 26.
inline constexpr int CurrentOldTextVersion = 26;

class COldTextWriter {
public:
    COldTextWriter(Brv::CArchive& archive, int version) : archive(archive), version(version) {}

    void WriteText(const std::vector<std::wstring>& paragraphs);

private:
    Brv::CArchive& archive;
    const int version;

    // The values go out from left to right, and the type of each argument picks the operator that
    // writes it. That makes the casts, the suffixes and short{ } at the calls part of the format:
    // a plain 7 in place of short{ 7 } would shift all that follows.
    template<class... TValues>
    void write(TValues... values) { (void)(archive << ... << values); }
    void writeString(const wchar_t* text) { archive << Brv::CUnicodeString(text); }
    // The version that a record of its own versions had by the time of this text version.
    int recordVersion(int first, int current) const { return std::clamp(version - first, 0, current); }

    void writeParagraph(const std::wstring& text);
    void writeParagraphParams();
    void writeCharParams(int size, bool hasVariants);
    void writeRun(int fontIndex);
    void writeCharacterVariants(int size);
    void writeWordVariants(int size);
    void writeLinksAndProperties(int length);
    void writeLines(const std::wstring& text);

    // A run-length array with one run, or none.
    template<class TWriteValue>
    void writeRuns(int length, TWriteValue writeValue)
    {
        // A length of 5 gives 5, 1, 5 and the value; a length of 0 gives 0, 0 and no value.
        write(length, length > 0 ? 1 : 0);
        if (length > 0) {
            write(length);
            writeValue();
        }
    }
};

inline void WriteOldText(Brv::CArchive& archive, int version, const std::vector<std::wstring>& paragraphs)
{
    COldTextWriter(archive, version).WriteText(paragraphs);
}

inline void COldTextWriter::WriteText(const std::vector<std::wstring>& paragraphs)
{
    archive.SerializeVersion(version);
    if (version >= 2) {
        write(0x11u);
    }
    write(1);
    writeString(L"Latin");
    write(2);
    writeString(L"Arial");
    writeString(L"Symbol");
    archive.WriteSmallValue(static_cast<int>(paragraphs.size()));
    for (const std::wstring& paragraph : paragraphs) {
        writeParagraph(paragraph);
    }
    write(0x123456u);
    if (version >= 2) {
        archive.WriteSmallValue(3);
    }
    const Brv::CRect rect(-1, 2, 30, 40);
    // Version 7 leaves the layout to the region object, version 8 writes a count and four separate
    // edges, and later ones a count and one CSRect. Before version 7 there is nothing here.
    if (version == 7) {
        Image::CreateRegion(rect)->Serialize(archive);
    } else if (version == 8) {
        write(1, rect.left, rect.top, rect.right, rect.bottom);
    } else if (version >= 9) {
        write(1);
        archive << CSRect(rect);
    }
    // From version 24 the bytes of the GUID stand where versions 20 to 23 have a plain number.
    if (version >= 24) {
        constexpr GUID session = { 5, 6, 7, { 8 } };
        archive.Write(&session, sizeof(session));
    } else if (version >= 20) {
        write(3);
    }
    if (version == 21 || version == 22) {
        write(true);
    }
}

inline void COldTextWriter::writeParagraph(const std::wstring& text)
{
    const int length = static_cast<int>(text.size());
    writeParagraphParams();
    writeString(text.c_str());
    // One place more than the text has characters, so even an empty paragraph has parameters for
    // one position.
    writeCharParams(length + 1, true);
    // These runs have a length but no value: three characters give just 3, 1, 3.
    if (version <= 12) {
        writeRuns(length, [] {});
    }
    // Version 4 has only the last two of these four values, and older versions have no tabs at
    // all.
    if (version >= 5) {
        writeRuns(length, [&] { write(0, 0, static_cast<short>('.'), 7); });
    } else if (version == 4) {
        writeRuns(length, [&] { write(static_cast<short>('.'), 7); });
    }
    writeLinksAndProperties(length);
    // Versions 12 and 13 write the same bytes here as the later ones below, so from version 12 on
    // there is one array of null objects.
    if (version == 12 || version == 13) {
        writeRuns(length, [&] { archive.WriteObject(nullptr); });
    }
    if (version >= 14) {
        writeRuns(length, [&] { archive.WriteObject(nullptr); });
    }
    writeLines(text);
    if (version >= 1) {
        write(1, 2, 3, 4);
    }
    if (version >= 6) {
        // With a size of 1 only the first run is written, which is the one in "Arial".
        writeCharParams(1, false);
        if (version <= 24) {
            archive.WriteSmallValue(1);
        }
    }
    if (version >= 18) {
        archive << Brv::CString("Vandrel.ExtendedParagraphInfo");
        // Text version 18 has record version 0 with one number behind it; from 19 on it is record
        // version 1 and nothing follows.
        archive.SerializeVersion(version == 18 ? 0 : 1);
        if (version == 18) {
            write(99);
        }
    }
}

inline void COldTextWriter::writeParagraphParams()
{
    // This record changed with the first text versions: text version 2 gives 2, and everything
    // from 4 on gives 4. The conditions below overlap, so record version 2 has both the number
    // dropped after it and the short that came with it.
    const int own = recordVersion(0, 4);
    archive.SerializeVersion(own);
    if (own >= 1) {
        write(0x2u);
    }
    archive.WriteSmallValue(1);
    write(10, 11);
    if (own <= 2) {
        write(99);
    }
    write(12, 13, 14, 15, 16, 1, 100);
    if (own >= 2) {
        archive.WriteSmallValue(2);
        write(static_cast<short>(' '));
    } else {
        write(2);
    }
    if (own <= 3) {
        write(99, 99, 99, 99, 99);
    }
    // No properties.
    archive.SerializeVersion(1);
    writeString(L"");
}

inline void COldTextWriter::writeCharParams(int size, bool hasVariants)
{
    // The size, the count of runs and the length of the first run. A size of 3 gives 3, 2, 1, the
    // first run, then 2 and the second run. The size must be at least 1, since the first run
    // always covers one character.
    write(size, size > 1 ? 2 : 1, 1);
    writeRun(0);
    if (size > 1) {
        write(size - 1);
        writeRun(1);
    }
    write(size);
    for (int i = 0; i < size; i++) {
        // The coordinates fit into short up to position 3275, whose right edge is 32759.
        archive << CSRect(static_cast<short>(10 * i), 1, static_cast<short>(10 * i + 9), 20);
    }
    if (version >= 20) {
        write(size);
        for (int i = 0; i < size; i++) {
            // The first number in its forms of one, three and five bytes.
            if (i % 3 == 0) {
                write(static_cast<unsigned char>(5));
            } else if (i % 3 == 1) {
                write(static_cast<unsigned char>(0xFE), static_cast<unsigned short>(500));
            } else {
                write(static_cast<unsigned char>(0xFF), -5);
            }
            archive.WriteSmallValue(6);
            if (version <= 21) {
                write('x');
            }
            // The five-byte form again, here for each character. Version 21 has both the character
            // before it and the one after it, as the two conditions overlap there.
            write(static_cast<unsigned char>(0xFF), -1);
            if (version >= 21) {
                write('\0');
            }
            if (version >= 22) {
                archive.WriteSmallValue(0);
            }
        }
    }
    if (version >= 15) {
        if (hasVariants) {
            writeCharacterVariants(size);
            writeWordVariants(size);
        } else {
            // Two zeros stand for the character variants and the word variants, so the fields are
            // present even where the caller wants none.
            write(0, 0);
        }
    }
    if (version <= 2) {
        write(size);
        for (int i = 0; i < size; i++) {
            write(99);
        }
    } else if (version <= 14 || version == 16) {
        archive.WriteSmallValue(size);
        archive.WriteSmallValue(0);
        archive.WriteSmallValue(8);
        for (int i = 0; i < size; i++) {
            write(99LL);
        }
    }
    write(size);
    for (int i = 0; i < size; i++) {
        write('\x01');
        if (version >= 21) {
            write('\x01');
        }
    }
}

// The index points into the font names that WriteText puts at the head: 0 is "Arial", 1 is
// "Symbol".
inline void COldTextWriter::writeRun(int fontIndex)
{
    const short font = static_cast<short>(fontIndex);
    const short language = 0;
    // Text version 17 gives 0, 20 gives 3, and 23 and later give 6. Below 17 the result is 0 as
    // well, so the text version must be asked too before a record version is written.
    const int own = recordVersion(17, 6);
    if (version >= 17) {
        archive.SerializeVersion(own);
    }
    // Record version 6 has an order of its own and is complete after these two calls. The older
    // ones share one beginning and add fields to its end step by step.
    if (version >= 17 && own == 6) {
        write(0x404u, language, font, 240, 900, 5, 0x654321u, short{ 3 }, short{ 22 }, short{ -7 }, '\x09', 1, 2, -1);
        write(short{ 0x409 }, 1, 0x40000000000LL);
        return;
    }
    write(0x404u, language, font, 240, 900, 5, 0x654321u, short{ -1 }, short{ 3 }, short{ 22 }, short{ -7 });
    if (version < 17) {
        return;
    }
    write(1);
    if (own >= 4) {
        write(2);
    }
    if (own >= 1) {
        write(-1);
    }
    if (own >= 2) {
        write(short{ 0x409 });
    }
    if (own >= 3) {
        write(1);
    }
    if (own == 5) {
        write(0x40000000000LL);
    } else if (own >= 3) {
        // The same mark, of the font size, in its old place.
        write(1u << 27);
    }
}

inline void COldTextWriter::writeCharacterVariants(int size)
{
    // After the size come pairs of a run length and the index of the chosen variant. For a size of
    // 3 that is 3, then 1 and 1 with the list of "a" and "b", then 2 and -1 with no list behind
    // them.
    write(size, 1, 1);
    if (version <= 16) {
        archive << Brv::CString("TextCharVariants");
    }
    write(2);
    for (const wchar_t* const text : { L"a", L"b" }) {
        writeString(text);
        write('\x01', '\x02', '\x03');
        // Objects with a class name have it always.
        write(short{ 4 });
    }
    if (size > 1) {
        write(size - 1, -1);
    }
}

inline void COldTextWriter::writeWordVariants(int size)
{
    // A single run over all characters, with variant 0 chosen, the only one in the list.
    write(size, size, 0);
    write(1);
    writeString(L"Latin");
    write(1);
    writeString(L"Courier");
    write(1);
    if (version >= 26) {
        write(1u);
    }
    writeString(L"word");
    write(4, 5, 6, -7, 2.5);
    if (version >= 16) {
        write(true);
    }
    // The size is that of "word". Passing false ends the recursion: with true, this method would
    // be called again from there without end.
    writeCharParams(4, false);
}

inline void COldTextWriter::writeLinksAndProperties(int length)
{
    if (version < 11) {
        return;
    }
    writeRuns(length, [&] {
        if (version <= 18) {
            writeString(L"target");
            writeString(L"no use");
        } else {
            writeString(L"TalvoHyperlink");
            archive.SerializeVersion(0);
            writeString(L"target");
            archive.WriteSmallValue(0);
        }
    });
    if (version <= 18) {
        writeRuns(length, [&] { writeString(L"mark"); });
        return;
    }
    // From version 19 on the bookmarks lie in a set under a name. An empty paragraph has a count
    // of 0 there and neither the name nor the runs.
    archive.SerializeVersion(0);
    write(length > 0 ? 1 : 0);
    if (length > 0) {
        writeString(L"Bookmark");
        writeRuns(length, [&] { writeString(L"mark"); });
    }
    write(length);
    writeString(L"id");
    archive.WriteSmallValue(8);
}

inline void COldTextWriter::writeLines(const std::wstring& text)
{
    // Starts with one line, so an empty text still has a line of 0 characters. A separator counts
    // for the line that it ends: "ab", the separator and "c" give 3 and 1, and the counts add up
    // to the length of the text.
    std::vector<int> counts = { 0 };
    for (const wchar_t character : text) {
        counts.back()++;
        if (character == 0x2028) {
            counts.push_back(0);
        }
    }
    archive.WriteSmallValue(static_cast<int>(counts.size()));
    for (const int count : counts) {
        write(1, 2, 3, 4, 50, count);
        if (version >= 21) {
            write(6);
        }
    }
}

} // namespace Testing
