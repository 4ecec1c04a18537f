// The loaded modules of the process and the symbols that they export.
#pragma once

// The handle of a loaded module; null names the main program. Null for a file that is not
// loaded: this never loads anything and never keeps a module from being unloaded.
void* GetModuleHandleA(const char* fileName);
void* GetModuleHandleW(const wchar_t* fileName);

// The address of a symbol that the module itself exports, or null.
void* GetProcAddress(void* module, const char* name);
