#pragma once

#include "Text/Structure/Sections/IMainText.h"

class CMainTextParams : public IMainTextParams {
public:
    bool IsRtl() const override { return hasFlag(rtl); }
    void SetRtl(bool isRtl) override { setFlag(rtl, isRtl); }
    bool HasSeparatorsBetweenColumns() const override { return hasFlag(separatorsBetweenColumns); }
    void SetSeparatorsBetweenColumns(bool hasSeparators) override { setFlag(separatorsBetweenColumns, hasSeparators); }
    bool HasSeparatorBefore() const override { return hasFlag(separatorBefore); }
    void SetSeparatorBefore(bool hasSeparator) override { setFlag(separatorBefore, hasSeparator); }
    int ColumnCount() const override { return columns.Size(); }
    const CColumnBounds& GetColumnBounds(int index) const override;
    void SetColumnsBounds(const CColumnsBounds& bounds) override { columns = bounds; }
    int GetWhiteGapBefore() const override { return whiteGapBefore; }
    void SetWhiteGapBefore(int gap) override { whiteGapBefore = gap; }
    bool IsFirstOnPage() const override { return hasFlag(firstOnPage); }
    void SetFirstOnPage(bool isFirst) override { setFlag(firstOnPage, isFirst); }

    void Serialize(Brv::CArchive& archive) override;

private:
    static constexpr unsigned rtl = 0x1;
    static constexpr unsigned separatorsBetweenColumns = 0x2;
    static constexpr unsigned separatorBefore = 0x4;
    static constexpr unsigned firstOnPage = 0x8;

    // Archives may hold further flags, which are kept.
    unsigned flags = 0;
    CColumnsBounds columns;
    int whiteGapBefore = 0;

    bool hasFlag(unsigned flag) const { return (flags & flag) != 0; }
    void setFlag(unsigned flag, bool isSet) { flags = isSet ? flags | flag : flags & ~flag; }
    void serializeColumns(Brv::CArchive& archive);
};
