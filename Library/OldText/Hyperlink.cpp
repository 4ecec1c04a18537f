#include "OldText/Hyperlink.h"

namespace OldText {

constinit Brv::CPtr<Brv::IObject> CHyperlink::addressPatterns[6];

void CHyperlink::Deinitialize()
{
    for (Brv::CPtr<Brv::IObject>& pattern : addressPatterns) {
        pattern = nullptr;
    }
}

} // namespace OldText
