// The standard streams of the process.
#pragma once

// Standard streams go by number.
inline constexpr unsigned STD_INPUT_HANDLE = static_cast<unsigned>(-10);
inline constexpr unsigned STD_OUTPUT_HANDLE = static_cast<unsigned>(-11);
inline constexpr unsigned STD_ERROR_HANDLE = static_cast<unsigned>(-12);

inline constexpr unsigned FILE_TYPE_UNKNOWN = 0;
inline constexpr unsigned FILE_TYPE_DISK = 1;
// Terminals and other character devices.
inline constexpr unsigned FILE_TYPE_CHAR = 2;
inline constexpr unsigned FILE_TYPE_PIPE = 3;

inline constexpr unsigned FILE_BEGIN = 0;
inline constexpr unsigned FILE_CURRENT = 1;
inline constexpr unsigned FILE_END = 2;

// The handle is not to be closed; INVALID_HANDLE_VALUE when the stream is closed or unknown.
void* GetStdHandle(unsigned number);
unsigned GetFileType(void* stream);
// The code page of text written as bytes: UTF-8.
unsigned GetConsoleOutputCP();
bool SetFilePointerEx(void* stream, long long distance, long long* newPosition, unsigned from);
// Writes text to a terminal, and fails on any other stream.
bool WriteConsoleW(void* stream, const wchar_t* text, unsigned length, unsigned* written, void*);
// Writes all of the data unless it fails.
bool WriteFile(void* stream, const void* data, unsigned size, unsigned* written, void*);
