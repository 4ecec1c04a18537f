/*
 * Reads and sets the floating-point mode of x86 processors, held in the x87 control word and,
 * where there is SSE, in MXCSR as well. A snapshot carries both from Save to Restore.
 */
#include "Mosswick/Fpu.h"

#include "Mosswick/ProcessorFeatures.h"

#if defined(__x86_64__) || defined(__i386__)

namespace {

// Exceptions that were noted before would interrupt the program under the new mode.
constexpr unsigned exceptionFlags = 0x3F;

bool hasSse()
{
    return (ProcessorFeatures::GetFeatures() & ProcessorFeatures::SSE) != 0;
}

unsigned short getControlWord()
{
    unsigned short word = 0;
    asm volatile("fnstcw %0" : "=m"(word));
    return word;
}

// Noted exceptions are cleared first, since an unmasked one would be raised by the load.
void setControlWord(unsigned short word)
{
    asm volatile("fnclex\n\tfldcw %0" : : "m"(word));
}

unsigned getMxcsr()
{
    unsigned word = 0;
    asm volatile("stmxcsr %0" : "=m"(word));
    return word;
}

void setMxcsr(unsigned word)
{
    asm volatile("ldmxcsr %0" : : "m"(word));
}

} // namespace

void Fpu::ResetMode()
{
    // A snapshot that was never saved holds the default mode in its field initialisers.
    CModeSnapshot().Restore();
}

void Fpu::UnmaskExceptions()
{
    constexpr unsigned short maskedInControlWord = 0x0D;
    // The same three mask bits as in the control word, seven places higher.
    constexpr unsigned maskedInMxcsr = 0x680;
    setControlWord(getControlWord() & ~maskedInControlWord);
    if (hasSse()) {
        setMxcsr(getMxcsr() & ~maskedInMxcsr);
    }
}

void Fpu::CModeSnapshot::Save()
{
    controlWord = getControlWord();
    if (hasSse()) {
        // Without the flags, Restore brings back the mode but no old exceptions.
        mxcsr = getMxcsr() & ~exceptionFlags;
    }
}

void Fpu::CModeSnapshot::Restore() const
{
    setControlWord(controlWord);
    if (hasSse()) {
        setMxcsr(mxcsr);
    }
}

#else

void Fpu::ResetMode() {}
void Fpu::UnmaskExceptions() {}
void Fpu::CModeSnapshot::Save() {}
void Fpu::CModeSnapshot::Restore() const {}

#endif
