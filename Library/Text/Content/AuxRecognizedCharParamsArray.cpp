/*
 * Keeps one static pointer, constant-initialised, until Deinitialize drops its reference.
 */
#include "Text/Content/AuxRecognizedCharParamsArray.h"

constinit Brv::CPtr<Brv::IObject> CAuxRecognizedCharParamsArray::imageServices;

void CAuxRecognizedCharParamsArray::Deinitialize()
{
    imageServices = nullptr;
}
