/*
 * Archives the fields in one fixed order for both directions, with Value last, so that the part
 * before it can also be used alone.
 */
#include "Interfaces/Recognizer/CharacterRecognitionVariant.h"

#include "ObjectLibrary/Archive.h"

void CCharacterRecognitionVariant::Serialize(Brv::CArchive& archive)
{
    SerializeWithoutValue(archive);
    archive.Serialize(Value);
}

void CCharacterRecognitionVariant::SerializeWithoutValue(Brv::CArchive& archive)
{
    // A Number of 300 is stored as 44 and loaded as 44.
    unsigned char lowByte = static_cast<unsigned char>(Number);
    archive.Serialize(Text);
    archive.Serialize(lowByte);
    archive.Serialize(FirstByte);
    archive.Serialize(SecondByte);
    if (archive.IsLoading()) {
        Number = lowByte;
    }
}
