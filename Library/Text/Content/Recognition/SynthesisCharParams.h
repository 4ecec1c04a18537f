// What the style of a character is worked out from, in both text models.
#pragma once

namespace Brv {

class CArchive;

} // namespace Brv

struct CSynthesisCharParams {
    int Value1 = 0;
    int Value2 = 0;
    unsigned char Value3 = 255;
    unsigned char Value4 = 0;
    // Recognized texts don't keep these two.
    int Value5 = -1;
    int Value6 = -1;
    int LetterBinding = 0;
    int PageStyleId = -1;
    int DocumentStyleId = -1;
    int PagePdfStyleId = -1;

    bool operator==(const CSynthesisCharParams&) const = default;
    void Serialize(Brv::CArchive& archive);
};
