// The identifiers of a page's elements and of its recognition results.
#pragma once

#include "Interfaces/GuidBasedIdentifier.h"

class CPageElementId : public CGuidBasedIdentifier<CPageElementId> {};
class CRecognizedTextId : public CGuidBasedIdentifier<CRecognizedTextId> {};
