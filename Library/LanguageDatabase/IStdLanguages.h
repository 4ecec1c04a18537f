// All languages of a database, in the order of their internal names.
#pragma once

#include "Interfaces/IArray.h"
#include "LanguageDatabase/IStdLanguage.h"

class IStdLanguages : public IArray<IStdLanguage> {
public:
    // Takes a copy of a user language, whose name must be new, and gives its index.
    virtual int Add(const IStdLanguage* language) = 0;
    // Only user languages can go; groups lose them as members.
    virtual void Delete(int index) = 0;
    // A copy of the language takes the place of a user language, in groups too.
    virtual void Replace(int index, const IStdLanguage* language) = 0;
    // -1 when there is none. What stands behind a '!' in the name is ignored.
    virtual int FindIndexByInternalName(const Brv::CUnicodeString& name) const = 0;
    virtual ILanguageDatabase* LanguageDatabase() = 0;
    const ILanguageDatabase* LanguageDatabase() const { return const_cast<IStdLanguages*>(this)->LanguageDatabase(); }
};
