#include "OldText/DropCapInfo.h"

#include "OldText/CharParamsArray.h"

namespace OldText {

namespace {

constexpr Brv::CErrorUnit unitName(L"OldText/OldTextParagraph", 1);

} // namespace

CCharParams* CDropCapInfo::at(int index) const
{
    Brv::Require(index >= 0 && index < characters.Size(), unitName);
    return characters[index];
}

void CDropCapInfo::SetCharsCount(int count)
{
    Brv::Require(count >= 0, unitName);
    const Brv::CPtr<CCharParams> last(characters.IsEmpty() ? nullptr : characters.Last().Ptr());
    characters.SetBufferSize(count);
    while (characters.Size() < count) {
        characters.Add(new CCharParams);
        if (last != nullptr) {
            characters.Last()->CopyFrom(last);
        }
    }
    characters.SetSize(count);
}

void CDropCapInfo::CopyFrom(const IDropCapInfo* source)
{
    SetCharsCount(source->GetCharsCount());
    for (int i = 0; i < characters.Size(); i++) {
        characters[i]->CopyFrom(source->GetCharParams(i));
    }
}

// The characters stand in the record as those of a paragraph do.
void CDropCapInfo::Serialize(Brv::CArchive& archive, const CNameTables& names, int textVersion)
{
    CCharParamsArray params(names);
    if (archive.IsStoring()) {
        Brv::Require(textVersion >= 25, unitName);
        for (int i = 0; i < characters.Size(); i++) {
            params.Insert(i, characters[i], true);
        }
        params.Serialize(archive, textVersion);
        return;
    }
    params.Serialize(archive, textVersion);
    const int storedCount = params.Size();
    SetCharsCount(storedCount);
    // The end of a paragraph has no rectangle: none of the characters may stand there.
    const CCharParams end;
    params.Insert(storedCount, &end, true);
    for (int i = 0; i < storedCount; i++) {
        params.Get(i, characters[i]);
    }
    if (textVersion <= 24) {
        const int count = archive.ReadSmallValue();
        // More than could have been meant would take memory that the archive never had.
        if (count < 0 || count > 2 * storedCount + 16) {
            archive.RaiseBadArchive();
        }
        SetCharsCount(count);
    }
}

} // namespace OldText
