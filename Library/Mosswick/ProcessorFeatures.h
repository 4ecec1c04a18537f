// The vector instructions that the processor knows.
#pragma once

namespace ProcessorFeatures {

enum TFeature : unsigned {
    MMX = 1,
    SSE = 2,
    SSE2 = 4,
    SSE3 = 8,
    SSSE3 = 16
};

// The union of features, asked of the processor once; determineFeatures asks each time.
unsigned GetFeatures();
unsigned determineFeatures();

} // namespace ProcessorFeatures
