/*
 * Builds, copies and stores list templates, each an identifier with a row of levels. Copies read
 * their source through its interface, so its class does not matter.
 */
#include "Text/Formatting/ListTemplate.h"

#include "BrevoObjects/ObjectArray.h"
#include "Languages/Unicode.h"

CListLevel::CListLevel(int levelIndex) :
    levelIndex(levelIndex),
    bulletSymbol(Unicode::GetSymbol(L"blt"))
{
}

CListLevel::CListLevel(const IListLevel* source) :
    levelIndex(source->GetLevelIndex()),
    numberingStyle(source->GetNumberingStyle()),
    startNumber(source->GetStartNumber()),
    bulletSymbol(source->GetBulletSymbol()),
    resetLevel(source->GetResetLevel()),
    templateText(source->GetTemplateText())
{
}

void CListLevel::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    // The width of wchar_t differs between platforms, so the symbol passes through a 16-bit value
    // in both directions.
    auto storedBullet = static_cast<char16_t>(bulletSymbol);
    archive.SerializeSmallValue(numberingStyle);
    archive.Serialize(startNumber);
    archive.Serialize(storedBullet);
    archive.Serialize(resetLevel);
    archive.Serialize(templateText);
    if (archive.IsLoading()) {
        bulletSymbol = storedBullet;
    }
}

CListTemplate::CListTemplate(const IListTemplate* source)
{
    Brv::Require(source != nullptr, L"Text/ListTemplate");
    id = source->GetId();
    for (int i = 0; i < source->Count(); i++) {
        levels.Add(new CListLevel(source->Item(i)));
    }
}

IListLevel* CListTemplate::AddLevel()
{
    // The count before adding is the index of the new level: with two levels there, the third gets
    // 2.
    levels.Add(new CListLevel(Count()));
    return levels.Last();
}

void CListTemplate::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    archive.Serialize(id);
    // A level does not store its index, so loading has to supply it when the level is created.
    SerializeObjects(archive, levels, [&] { return new CListLevel(Count()); });
}
