#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/PropertySetImpl.h"

// A property set of its own, alone or as the value of another set.
class CStandalonePropertySet : public CPropertySetImpl {};

static const Brv::CClassRegistrar<CStandalonePropertySet> registrar(L"Properties.StandalonePropertySet");
