// The rarely needed recognition data of one page, apart from its text storage, so that it can be kept
// and loaded apart. Class name "Text.TextVariantsStorageClass".
#pragma once

#include "BrevoObjects/Object.h"

class ITextVariantsStorage : public virtual Brv::IObject {};
