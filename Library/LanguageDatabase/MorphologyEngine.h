// The one morphology engine of the process, through which all dictionaries are opened.
#pragma once

// Creates nothing: the engine is made on its first use.
void InitMorphologyEngine();
void FreeMorphologyEngine();
