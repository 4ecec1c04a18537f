// Writes the texts that number the paragraphs of lists. It keeps no data of documents.
#pragma once

#include "Text/Formatting/IListHelper.h"

class CListHelper : public IListHelper {
public:
    // Empty for a number that the style cannot show.
    Brv::CUnicodeString FormatNumber(TNumberingStyle style, int number) const override;
    Brv::CUnicodeString FormatTemplate(const IListTemplate* listTemplate, const Brv::CArray<int>& numbers) const override;
    // Empty for a paragraph in no list, and for a list that has lost its template.
    Brv::CUnicodeString FormatListParams(const IListParams* params) const override;

    // Empties the number texts; they are built again on their next use.
    static void Deinitialize();

private:
    static constexpr int numberingStyleCount = 60;

    // For each numbering style the text of each number from 0 on; empty until first used, and
    // always for the styles that are no lists of symbols.
    static Brv::CArray<Brv::CUnicodeString, Brv::RuntimeHeap> numberTextByStyle[numberingStyleCount];
    static bool isInitialized;

    static void initIfNeed();
};
