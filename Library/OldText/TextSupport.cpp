/*
 * Registers CTextSupport under its class name, for creation by name.
 */
#include "OldText/TextSupport.h"

#include "BrevoObjects/ClassRegistrar.h"

static const Brv::CClassRegistrar<OldText::CTextSupport> registrar(L"TextSupport");
