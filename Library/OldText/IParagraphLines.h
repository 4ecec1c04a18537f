// The lines in which a paragraph of the earlier text model stood on its page.
#pragma once

#include "Interfaces/IArray.h"
#include "ObjectLibrary/Geometry.h"

namespace OldText {

class IParagraphLine : public virtual Brv::IObject {
public:
    virtual Brv::CRect GetRect() const = 0;
    virtual void SetRect(const Brv::CRect& rect) = 0;
    virtual int GetBaseLine() const = 0;
    virtual void SetBaseLine(int baseLine) = 0;
    virtual int GetFirstCharIndex() const = 0;
    virtual int GetCharactersCount() const = 0;
};

class IParagraphLines : public IArray<IParagraphLine> {};

} // namespace OldText
