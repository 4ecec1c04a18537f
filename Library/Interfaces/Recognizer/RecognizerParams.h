// How a text is to be recognized: languages, kinds of print and the like. Class name
// "RecognizerParams". The document model keeps, copies and archives the objects and leaves what
// is in them to the recognizer.
#pragma once

#include "BrevoObjects/Object.h"

class IRecognizerParams : public virtual Brv::IObject {};
