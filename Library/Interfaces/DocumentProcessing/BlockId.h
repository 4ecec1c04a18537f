// The identifier that a block keeps through every form of a page's layout.
#pragma once

#include "Interfaces/GuidBasedIdentifier.h"

namespace DocumentProcessing {

class CBlockId : public CGuidBasedIdentifier<CBlockId> {};

} // namespace DocumentProcessing
