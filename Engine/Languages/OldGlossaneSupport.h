// The numbers by which old archives know languages, and the identifiers that took their place.
#pragma once

namespace OldGlossaneSupport {

// -1, no language, gives 0; an unknown number gives US English.
unsigned short GetLANGIDFromLanguage(short number);
// -1 for an identifier without an old number.
short GetLanguageIdFromLANGID(unsigned short id);

} // namespace OldGlossaneSupport
