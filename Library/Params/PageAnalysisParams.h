// Switches for the engine's analysis of a page and of its tables: a word of attributes and named
// values, which the engine gives their meaning. Class names "PageAnalysisParams" and
// "TableAnalysisParams".
#pragma once

#include "Interfaces/IBinaryAttributes.h"
#include "Interfaces/PropertySetImpl.h"

class IPageAnalysisParams : public IBinaryAttributes {};

class ITableAnalysisParams : public IBinaryAttributes {};

class CPageAnalysisParams : public IPageAnalysisParams, public CPropertySetImpl {
public:
    CPageAnalysisParams() { ChangeAttributes(0, 0x00F00018); }

    void Serialize(Brv::CArchive& archive) override;
};

class CTableAnalysisParams : public ITableAnalysisParams, public CPropertySetImpl {
public:
    CTableAnalysisParams() { ChangeAttributes(0, 0x8); }

    void Serialize(Brv::CArchive& archive) override;
};
