#include "Text/Model/Hyperlink.h"

constinit Brv::CPtr<Brv::IObject> CHyperlink::addressPatterns[10];

void CHyperlink::Deinitialize()
{
    for (Brv::CPtr<Brv::IObject>& pattern : addressPatterns) {
        pattern = nullptr;
    }
}
