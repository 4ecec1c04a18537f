#include "Mosswick/ProcessorFeatures.h"

#if defined(__x86_64__) || defined(__i386__)
#include <cpuid.h>
#endif

unsigned ProcessorFeatures::GetFeatures()
{
    static const unsigned features = determineFeatures();
    return features;
}

unsigned ProcessorFeatures::determineFeatures()
{
    unsigned features = 0;
#if defined(__x86_64__) || defined(__i386__)
    unsigned eax = 0;
    unsigned ebx = 0;
    unsigned ecx = 0;
    unsigned edx = 0;
    if (__get_cpuid(1, &eax, &ebx, &ecx, &edx) == 0) {
        return 0;
    }
    const auto addWhere = [&](unsigned isPresent, TFeature feature) {
        if (isPresent != 0) {
            features |= feature;
        }
    };
    addWhere(edx & bit_MMX, MMX);
    addWhere(edx & bit_SSE, SSE);
    addWhere(edx & bit_SSE2, SSE2);
    addWhere(ecx & bit_SSE3, SSE3);
    addWhere(ecx & bit_SSSE3, SSSE3);
#endif
    return features;
}
