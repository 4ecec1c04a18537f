// Runs registry scripts (see RegScriptParser.h) in either direction:
//
//   registering       creates the keys and values; ForceRemove first removes what is there, Delete
//                     does only that
//   unregistering     removes the values, and then the keys that are left without contents; ForceRemove
//                     removes a key with whatever it holds, NoRemove keeps a key or value
//
// %NAME% in a script, its comments and quotes included, stands for the text that the program gives
// for the name, put in just as it is; %% stands for one %. Names are equal without regard to case.
//
// A faulty script is an internal error before anything has changed. An error of the registry is raised
// with its code, and leaves the changes that were made before it.
#pragma once

#include "BrevoObjects/Map.h"
#include "Mosswick/RegScriptParser.h"

class CRegScriptInterpreter {
public:
    void AddMacro(const Brv::CUnicodeString& name, const Brv::CUnicodeString& value);
    void RunScript(const Brv::CUnicodeString& script, bool registerScript);

private:
    // By names in upper case.
    Brv::CMap<Brv::CUnicodeString, Brv::CUnicodeString> macros;

    Brv::CUnicodeString preprocess(const Brv::CUnicodeString& script) const;
};
