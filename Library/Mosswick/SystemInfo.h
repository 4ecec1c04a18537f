// Questions about the machine. Architectures go by the numbers of PROCESSOR_ARCHITECTURE_*.
#pragma once

#include "BrevoObjects/Array.h"
#include "ObjectLibrary/SystemInfo.h"

int GetPageSize();
// Offsets into memory mappings are multiples of this.
int GetAllocationGranularity();
int GetNumberOfProcessors();

// What this process runs as.
unsigned short GetProcessorArchitecture();
// What the machine is.
unsigned short GetNativeProcessorArchitecture();
void SafeGetNativeSystemInfo(SYSTEM_INFO* info);
// What processes can run as on this machine, its own architecture first.
void GetSupportedProcessorArchitectures(Brv::CArray<unsigned short>& result);
// For people.
Brv::CUnicodeString GetProcessorArchitectureName(unsigned short architecture);

// Processor time that the caller's own thread or process has used, in milliseconds.
unsigned GetThreadTickCount(void* thread);
unsigned GetProcessTickCount(void* process);
int CalibrateTimeStampCounter(int);
