// The structure of one page: the order in which its elements are read.
#pragma once

#include "BrevoObjects/Object.h"

class IPageStructure : public virtual Brv::IObject {};
