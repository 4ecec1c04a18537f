// The start of a program that stands on the object library. The program links the objects of
// ExecutableEntry and defines BrevoMain, which gets its arguments as wide texts and may leave
// by an exception: it is reported, and the program's exit code is -1. Never part of a module.
#pragma once

class IErrorInfo;

int BrevoMain(int argumentCount, wchar_t** arguments);

// What main does, for a system that starts programs with wide texts.
int wmain(int argumentCount, wchar_t** arguments);

// Called by compiler-made component wrappers on a failed result.
void _com_raise_error(int result, IErrorInfo* info);
