/*
 * Gives each kind of scalar property its initial value and registers it under a class name, with a
 * second name for flags and texts.
 */
#include "Interfaces/ScalarProperty.h"

#include "BrevoObjects/ClassRegistrar.h"

using Brv::CUnicodeString;

// Constant initialization makes these values ready before any dynamic initializer runs, in
// whatever source file.
template<>
constinit const int CScalarProperty<int>::initialValue = -1;
template<>
constinit const bool CScalarProperty<bool>::initialValue = false;
template<>
constinit const CUnicodeString CScalarProperty<CUnicodeString>::initialValue = {};

static const Brv::CClassRegistrar<CScalarProperty<int>> intRegistrar(L"Properties.IntProperty");
static const Brv::CClassRegistrar<CScalarProperty<bool>> boolRegistrar(L"Properties.BoolProperty");
static const Brv::CClassRegistrar<CScalarProperty<CUnicodeString>> stringRegistrar(L"Properties.StringProperty");

// Names from older archives.
static const CAdditionalClassNameRegistrar olderBoolName(L"Properties.BoolProperty", L"BooleanProperty");
static const CAdditionalClassNameRegistrar olderStringName(L"Properties.StringProperty", L"UnicodeStringProperty");
