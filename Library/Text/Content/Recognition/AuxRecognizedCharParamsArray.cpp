#include "Text/Content/Recognition/AuxRecognizedCharParamsArray.h"

constinit Brv::CPtr<Image::IImageServices> CAuxRecognizedCharParamsArray::imageServices;

void CAuxRecognizedCharParamsArray::Deinitialize()
{
    imageServices = nullptr;
}
