// The recognizer's parameters: named values, as whoever recognizes texts understands them.

#include "Interfaces/Recognizer/RecognizerParams.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/PropertySetImpl.h"

namespace {

class CRecognizerParams : public IRecognizerParams, public CPropertySetImpl {};

const Brv::CClassRegistrar<CRecognizerParams> registrar(L"RecognizerParams");

} // namespace
