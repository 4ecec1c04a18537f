// What the system's user has chosen for all programs.
#pragma once

#include "ObjectLibrary/UserInterface.h"

// How many lines one step of the mouse wheel scrolls.
int GetWheelScrollLines();
void GetGUILogFont(LOGFONTW& font);
