/*
 * Reads and writes the parameters of a character's style with one run of calls, so the order of
 * these calls is the archive format.
 */
#include "Text/Content/Recognition/SynthesisCharParams.h"

#include "ObjectLibrary/Archive.h"

void CSynthesisCharParams::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.Serialize(Value1);
    archive.Serialize(Value2);
    archive.Serialize(Value3);
    archive.Serialize(Value4);
    archive.Serialize(Value5);
    archive.SerializeSmallValue(Value6);
    archive.Serialize(LetterBinding);
    archive.Serialize(PageStyleId);
    archive.Serialize(DocumentStyleId);
    if (version >= 1) {
        archive.Serialize(PagePdfStyleId);
    } else {
        // Version 0 archives lack this field; -1 is also its initial value.
        PagePdfStyleId = -1;
    }
}
