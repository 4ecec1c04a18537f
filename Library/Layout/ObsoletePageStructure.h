// Old layouts carry the page structure of their time: pages, sections, lists of units and running
// titles. Nobody needs it any more, but what follows in the archive can only be read behind it.
#pragma once

#include "ObjectLibrary/Archive.h"

void LoadV6Garbage(Brv::CArchive& archive);
