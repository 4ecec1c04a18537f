// How the platform names the file of a module.
#pragma once

namespace PortLayer {

template<class TString>
TString BuildModuleName(const TString& name)
{
    return TString(L"lib") + name + L".dylib";
}

} // namespace PortLayer
