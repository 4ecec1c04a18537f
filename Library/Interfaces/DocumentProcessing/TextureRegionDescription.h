// What the engine found out about a textured region of a page. The library stores the objects with
// their class names and asks nothing of them.
#pragma once

#include "Interfaces/IBinaryAttributes.h"

class ITextureRegionDescription : public virtual IBinaryAttributes {};
