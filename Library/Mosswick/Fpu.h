// How the calling thread computes with floating-point numbers: rounding, and which errors interrupt it.
// A processor of another family keeps its mode whatever is asked here.
//
//   Fpu::CModeSnapshot mode;
//   mode.Save();
//   Fpu::ResetMode();
//   ...
//   mode.Restore();
#pragma once

namespace Fpu {

// The mode of a new process: nothing interrupts, results are rounded to nearest.
void ResetMode();
// Invalid operations, divisions by zero and overflows interrupt the program from here on.
void UnmaskExceptions();

class CModeSnapshot {
public:
    void Save();
    void Restore() const;

private:
    unsigned mxcsr = 0x1F80;
    unsigned short controlWord = 0x037F;
};

} // namespace Fpu
