// The list settings of a paragraph style: a list template and a level.
#pragma once

#include "Text/Formatting/IListParams.h"

// Holds a template by identifier only, so a reader has to look the object up in a storage. Whether
// the settings are empty depends on the identifier alone: a level without a template still counts
// as empty.
class CListStyleParams : public IListStyleParams {
public:
    bool IsEmpty() const override { return listTemplateId.IsEmpty(); }
    void Clean() override;
    Brv::CUnicodeString GetListTemplateId() const override { return listTemplateId; }
    void SetListTemplate(const IListTemplate* listTemplate) override;
    int GetLevelIndex() const override { return LevelIndex(); }
    void SetLevelIndex(int level) override { levelIndex = level; }
    int LevelIndex() const { return levelIndex; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CUnicodeString listTemplateId = UndefinedListTemplateId;
    int levelIndex = -1;
};
