#include "Languages/OldGlossaneSupport.h"

#include <algorithm>
#include <iterator>

namespace OldGlossaneSupport {

namespace {

// The old number of a language is its place here: the order is for ever.
constexpr unsigned short idsByNumber[] = {
    0x0409, // English
    0x0407, // German
    0x040C, // French
    0x0410, // Italian
    0x040A, // Spanish
    0x0419, // Russian
    0x0413, // Dutch
    0x0816, // Portuguese
    0x041D, // Swedish
    0x0406, // Danish
    0x0414, // Norwegian
    0x040B, // Finnish
    0x0415, // Polish
    0x0405, // Czech
    0x040E, // Hungarian
    0x0408, // Greek
    0x041F, // Turkish
    0x0422, // Ukrainian
    0x0809, // British English
};

} // namespace

unsigned short GetLANGIDFromLanguage(short number)
{
    if (number == -1) {
        return 0;
    }
    return number >= 0 && number < static_cast<int>(std::size(idsByNumber)) ? idsByNumber[number] : idsByNumber[0];
}

short GetLanguageIdFromLANGID(unsigned short id)
{
    const auto place = std::find(std::begin(idsByNumber), std::end(idsByNumber), id);
    return place == std::end(idsByNumber) ? -1 : static_cast<short>(place - std::begin(idsByNumber));
}

} // namespace OldGlossaneSupport
