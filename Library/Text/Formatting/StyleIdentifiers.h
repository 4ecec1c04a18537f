// The identifiers by which texts refer to styles. They never change, also when a style moves
// from a page into the document.
#pragma once

#include "Interfaces/GuidBasedIdentifier.h"

class CFontStyleId : public CGuidBasedIdentifier<CFontStyleId> {};
class CParagraphStyleId : public CGuidBasedIdentifier<CParagraphStyleId> {};
