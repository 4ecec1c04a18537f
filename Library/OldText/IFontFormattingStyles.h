// The font styles to which the characters of the earlier text model refer by number.
// Class name "Vandrel::FontFormattingStyle".
#pragma once

#include "Interfaces/IArray.h"
#include "Interfaces/IBinaryAttributes.h"
#include "OldText/ICharParams.h"

namespace OldText {

class IFontFormattingStyle : public IBinaryAttributes {
public:
    virtual int GetId() const = 0;
    // Once, for a style that has none (-1) yet.
    virtual void SetId(int id) = 0;
    virtual Brv::CUnicodeString GetName() const = 0;
    virtual void SetName(Brv::CUnicodeString name) = 0;
    virtual int GetScaling() const = 0;
    virtual void SetScaling(int scaling) = 0;
    virtual int GetSpacing() const = 0;
    virtual void SetSpacing(int spacing) = 0;
    virtual int GetFontSize() const = 0;
    virtual void SetFontSize(int size) = 0;
    virtual Brv::CUnicodeString GetFontName() const = 0;
    virtual TFontFamily GetFontFamily() const = 0;
    virtual void SetFont(Brv::CUnicodeString name, TFontFamily family) = 0;
};

// Callers choose the numbers; GetFreeIdSpace gives the next one above all that were ever used.
class IFontFormattingStyles : public IArray<IFontFormattingStyle> {
public:
    virtual IFontFormattingStyle* AddNewStyle(int id) = 0;
    virtual void AddStyle(IFontFormattingStyle* style) = 0;
    // Null when there is none.
    virtual IFontFormattingStyle* FindItemById(int id) const = 0;
    virtual int GetFreeIdSpace() const = 0;
};

} // namespace OldText
