#include "Layout/Layout.h"

#include "Interfaces/RecordHelpers.h"

#include <iterator>

using Brv::CPtr;
using Brv::Require;

namespace {

constexpr const wchar_t* unitName = L"Layout/DANormalLayout";

// The class names by the numbers that archives hold.
constexpr const wchar_t* kindNames[] = {
    L"DATextBlock",
    L"DAPictureBlock",
    L"DABarcodeBlock",
    nullptr,
    L"DATableBlock",
    L"DAForAnalysisBlock",
    L"DACheckmarkBlock",
    L"DAGroupCheckmarkBlock",
};
constexpr int kindCount = std::size(kindNames);

int kindOf(const IDABlock* block)
{
    for (int kind = 0; kind < kindCount; kind++) {
        if (kindNames[kind] != nullptr && Brv::IsObjectOfClass(block, kindNames[kind])) {
            return kind;
        }
    }
    Brv::InternalError(unitName);
}

CPtr<IDABlock> createBlock(int kind)
{
    Require(kind >= 0 && kind < kindCount && kindNames[kind] != nullptr, unitName);
    return Brv::CreateObject<IDABlock>(kindNames[kind]);
}

} // namespace

void CBlocks::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    int count = Count();
    archive.SerializeSmallValue(count);
    if (!archive.IsLoading()) {
        for (const CPtr<IDABlock>& block : blocks) {
            archive.WriteSmallValue(kindOf(block));
            block->Serialize(archive);
        }
        return;
    }
    DeleteAll();
    for (int i = 0; i < count; i++) {
        blocks.Add(createBlock(archive.ReadSmallValue()));
        blocks.Last()->Serialize(archive);
    }
}

CLayout::CLayout() :
    blackSeparators(Brv::CreateObject<IBlackSeparators>(L"BlackSeparators")),
    extendedInfo(Brv::CreateObject<Brv::IObject>(L"Vandrel.ExtendedLayoutInfo"))
{
}

void CLayout::SetSize(const Brv::CSize& newSize)
{
    Require(newSize.cx > 0 && newSize.cy > 0, unitName);
    size = newSize;
}

void CLayout::GetDynRangeBrightness(int& white, int& black) const
{
    white = whiteBrightness;
    black = blackBrightness;
}

void CLayout::SetDynRangeBrightness(int white, int black)
{
    whiteBrightness = white;
    blackBrightness = black;
}

void CLayout::SetExtendedLayoutInfo(CPtr<Brv::IObject> info)
{
    Require(info != nullptr, unitName);
    extendedInfo = info;
}

void CLayout::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(8);
    CPropertySetImpl::Serialize(archive);
    SerializeAttributes<IDALayout>(archive, *this);
    Brv::CSize storedSize = size;
    archive.Serialize(storedSize);
    if (storedSize.cx <= 0 || storedSize.cy <= 0) {
        archive.RaiseBadArchive();
    }
    size = storedSize;
    archive.Serialize(resolution);
    if (version >= 1) {
        archive.Serialize(backgroundColor);
    }
    blocks->Serialize(archive);
    if (version == 6 || version == 7) {
        archive.RaiseBadVersion();
    }
    blackSeparators->Serialize(archive);
    if (version >= 2) {
        archive.Serialize(maxEffectiveRect);
    } else {
        maxEffectiveRect = { 0, 0, size.cx, size.cy };
    }
    if (version >= 3) {
        archive.SerializeSmallValue(whiteBrightness);
        archive.SerializeSmallValue(blackBrightness);
    }
    if (version == 4 || version == 5) {
        bool hasLostData = false;
        archive >> hasLostData;
        if (hasLostData || version == 5) {
            archive.RaiseBadVersion();
        }
    }
    if (version >= 8) {
        SerializeRequiredObject(archive, extendedInfo, unitName);
    }
}
