// How the numbers of a list look, level by level. The level at index i has level index i.
//
// A template keeps its identifier for life; its copies in other storages share it.
#pragma once

#include "BrevoObjects/Array.h"
#include "Interfaces/GuidHelper.h"
#include "Text/Formatting/IListTemplate.h"

class CListLevel : public IListLevel {
public:
    explicit CListLevel(int levelIndex);
    explicit CListLevel(const IListLevel* source);

    int GetLevelIndex() const override { return levelIndex; }
    TNumberingStyle GetNumberingStyle() const override { return numberingStyle; }
    void SetNumberingStyle(TNumberingStyle style) override { numberingStyle = style; }
    int GetStartNumber() const override { return startNumber; }
    void SetStartNumber(int number) override { startNumber = number; }
    wchar_t GetBulletSymbol() const override { return bulletSymbol; }
    void SetBulletSymbol(wchar_t symbol) override { bulletSymbol = symbol; }
    int GetResetLevel() const override { return resetLevel; }
    void SetResetLevel(int level) override { resetLevel = level; }
    Brv::CUnicodeString GetTemplateText() const override { return templateText; }
    void SetTemplateText(Brv::CUnicodeString text) override { templateText = text; }

    // Keeps 16 bits of the bullet, and not the level index: that is the place in the template.
    void Serialize(Brv::CArchive& archive) override;

private:
    int levelIndex;
    TNumberingStyle numberingStyle = NS_NONE;
    int startNumber = 0;
    wchar_t bulletSymbol;
    int resetLevel = -1;
    Brv::CUnicodeString templateText;
};

class CListTemplate : public IListTemplate {
public:
    CListTemplate() : id(CGuidHelper::CreateGuidString()) {}
    // The same levels under the same identifier.
    explicit CListTemplate(const IListTemplate* source);

    using IListTemplate::Item;

    int Count() const override { return levels.Size(); }
    IListLevel* Item(int index) override { return levels[index]; }
    IListLevel* AddLevel() override;
    void Clean() override { levels.DeleteAll(); }
    Brv::CUnicodeString GetId() const override { return id; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CObjectArray<CListLevel> levels;
    Brv::CUnicodeString id;
};
