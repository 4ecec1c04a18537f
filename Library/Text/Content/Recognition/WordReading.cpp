/*
 * Copies a word variant of the recognizer into plain values, joining its characters into one text,
 * and archives them in a fixed order without a version of its own.
 */
#include "Text/Content/Recognition/WordReading.h"

#include "Interfaces/Recognizer/RecognizedWord.h"

CWordReading::CWordReading(const IRecognizerTextWordVariant& source) :
    ModelType(source.GetModelType()),
    PathQuality(source.GetPathQuality()),
    ModelQuality(source.GetModelQuality()),
    AdditionalQuality(source.GetAdditionalQuality())
{
    const Brv::rational strokeWidth = source.GetMeanStrokeWidth();
    // The cast comes before the division, so that 7/2 gives 3.5 and not 3.
    MeanStrokeWidth = static_cast<double>(strokeWidth.numerator) / strokeWidth.denominator;
    const IRecognizerTextCharacters* const characters = source.GetCharacters();
    for (int i = 0; i < characters->Count(); i++) {
        Text += characters->Item(i)->Character;
    }
}

void CWordReading::Serialize(Brv::CArchive& archive)
{
    archive.Serialize(Text);
    archive.Serialize(ModelType);
    archive.Serialize(PathQuality);
    archive.Serialize(ModelQuality);
    archive.Serialize(AdditionalQuality);
    archive.Serialize(MeanStrokeWidth);
}
