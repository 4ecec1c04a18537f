// A module whose hooks write into the log when they run. It has a class of its own, and its
// attach hook fails as long as nobody has registered the class "Test.NeededByModule".

#include "BrevoObjects/ClassRegistrar.h"
#include "Platform/Module.h"

#include <string>

namespace {

class CModuleClass : public Brv::IObject {};

const Brv::CClassRegistrar<CModuleClass> registrar(L"Test.ModuleClass");

} // namespace

void InitializeModule()
{
    Brv::Trace(L"start");
}

void DeinitializeModule()
{
    Brv::Trace(L"end");
}

int BrevoDllMain(void*, unsigned reason, void*)
{
    Brv::Trace(L"hook " + Brv::CUnicodeString(std::to_wstring(reason).c_str()));
    Brv::CreateObject<Brv::IObject>(L"Test.NeededByModule");
    return 1;
}
