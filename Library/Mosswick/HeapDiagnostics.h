// Looks for memory that nobody gave back.
#pragma once

#include "ObjectLibrary/HeapManager.h"

// Destroys the heap. When it still holds blocks, says so, and then destroys it only by force or when
// the user cancels, which also leads into the debugger.
void internalHeapDestroyWithCheck(Brv::CHeapManager& heap, bool forceDestroy);
