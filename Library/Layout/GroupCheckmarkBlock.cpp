#include "Layout/GroupCheckmarkBlock.h"

#include "Interfaces/RecordHelpers.h"
#include "Layout/CheckmarkBlock.h"

#include <algorithm>

bool CGroupCheckmarkBlock::IsValid() const
{
    const auto isLikeFirst = [&](const Brv::CPtr<IDACheckmarkBlock>& checkmark) {
        return checkmark->GetCheckmarkType() == checkmarks[0]->GetCheckmarkType()
            && checkmark->IsCorrectionEnabled() == checkmarks[0]->IsCorrectionEnabled();
    };
    return std::all_of(checkmarks.begin(), checkmarks.end(), isLikeFirst) && 0 <= minimumSelected
        && minimumSelected <= maximumSelected && maximumSelected <= CheckmarksCount();
}

void CGroupCheckmarkBlock::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    CBlock::Serialize(archive);
    if (version == 0) {
        SkipRecord(archive, L"BlockPreprocessingParams");
        archive.ReadSmallValue();
    }
    archive.Serialize(maximumSelected);
    archive.Serialize(minimumSelected);
    if (version == 0) {
        SkipValue<bool>(archive);
    }
    SerializeObjectList<CCheckmarkBlock>(archive, checkmarks);
}
