// Templates of the running titles of a document. The model only keeps the values.
#pragma once

#include "Interfaces/IArray.h"

namespace OldText {

// The engine gives the values their meaning.
enum TRunningTitleTemplateLocation : int {};
enum TRunningTitlePageNumberFormat : int {};

class IDocumentRunningTitleTemplate : public virtual Brv::IObject {
public:
    virtual TRunningTitleTemplateLocation GetLocation() const = 0;
    virtual void SetLocation(TRunningTitleTemplateLocation location) = 0;
    virtual int GetRunningTitleIdsCount() const = 0;
    virtual unsigned GetRunningTitleId(int index) const = 0;
    virtual void AddRunningTitleId(unsigned id) = 0;
    // -1 when none is recorded.
    virtual int GetPageNumberById(unsigned id) const = 0;
    // Once for each running title, which need not be one of the template's.
    virtual void AddPageNumber(unsigned id, int pageNumber) = 0;
    virtual TRunningTitlePageNumberFormat GetPageNumberFormat() const = 0;
    virtual void SetPageNumberFormat(TRunningTitlePageNumberFormat format) = 0;
};

class IDocumentRunningTitleTemplates : public IArray<IDocumentRunningTitleTemplate> {
public:
    virtual IDocumentRunningTitleTemplate* AddItem() = 0;
    virtual void DeleteAll() = 0;
};

} // namespace OldText
