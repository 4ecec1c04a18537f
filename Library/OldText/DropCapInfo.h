/*
 * Keeps one parameter object for each character and gives it out by index; a wrong index raises an
 * internal error. When the count grows, new characters copy the last one, or have defaults if
 * there was none.
 */
#pragma once

#include "OldText/CharParams.h"
#include "OldText/IParagraph.h"

namespace OldText {

class CNameTables;

class CDropCapInfo : public IDropCapInfo {
public:
    ICharParams* GetCharParams(int index) override { return at(index); }
    const ICharParams* GetCharParams(int index) const override { return at(index); }
    int GetCharsCount() const override { return characters.Size(); }
    void SetCharsCount(int count) override;
    void CopyFrom(const IDropCapInfo* source) override;

    void Serialize(Brv::CArchive& archive, const CNameTables& names, int textVersion);

private:
    Brv::CObjectArray<CCharParams> characters;

    CCharParams* at(int index) const;
};

} // namespace OldText
