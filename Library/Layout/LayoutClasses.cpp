// The names under which the engine's modules and the archives know the layout and its blocks. They
// stand in one place because an engine may bring its own classes for them; it leaves this unit out.

#include "BrevoObjects/ClassRegistrar.h"
#include "Layout/BarcodeBlock.h"
#include "Layout/CheckmarkBlock.h"
#include "Layout/ForAnalysisBlock.h"
#include "Layout/GroupCheckmarkBlock.h"
#include "Layout/Layout.h"
#include "Layout/PictureBlock.h"
#include "Layout/TableBlock.h"
#include "Layout/TextBlock.h"

namespace {

const Brv::CClassRegistrar<CLayout> layoutRegistrar(L"DALayout");
const Brv::CClassRegistrar<CTextBlock> textRegistrar(L"DATextBlock");
const Brv::CClassRegistrar<CPictureBlock> pictureRegistrar(L"DAPictureBlock");
const Brv::CClassRegistrar<CBarcodeBlock> barcodeRegistrar(L"DABarcodeBlock");
const Brv::CClassRegistrar<CTableBlock> tableRegistrar(L"DATableBlock");
const Brv::CClassRegistrar<CForAnalysisBlock> forAnalysisRegistrar(L"DAForAnalysisBlock");
const Brv::CClassRegistrar<CCheckmarkBlock> checkmarkRegistrar(L"DACheckmarkBlock");
const Brv::CClassRegistrar<CGroupCheckmarkBlock> groupCheckmarkRegistrar(L"DAGroupCheckmarkBlock");

} // namespace
