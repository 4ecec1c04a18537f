// The rarely needed part of what recognition knows of each character of a text.
#pragma once

#include "BrevoObjects/Object.h"

class CAuxRecognizedCharParamsArray {
public:
    // Releases the shared image services; they are created again on their next use.
    static void Deinitialize();

private:
    static Brv::CPtr<Brv::IObject> imageServices;
};
