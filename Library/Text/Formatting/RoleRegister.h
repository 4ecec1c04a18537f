// The paragraph styles of a storage by role and level. A level can have several.
#pragma once

#include "BrevoObjects/IdentifiedObjects.h"
#include "Text/Formatting/ParagraphStyle.h"

// One value of a kind for each role; a role that doesn't exist is an internal error.
template<class T>
class CRoleArray {
public:
    T& operator[](TParagraphRole role) { return values[indexOf(role)]; }
    const T& operator[](TParagraphRole role) const { return values[indexOf(role)]; }
    T* begin() { return values; }
    T* end() { return values + PR_COUNT; }
    const T* begin() const { return values; }
    const T* end() const { return values + PR_COUNT; }

private:
    T values[PR_COUNT];

    static int indexOf(TParagraphRole role)
    {
        Brv::Require(role >= PR_FIRST && role < PR_COUNT, Brv::CErrorUnit(L"Text/RoleRegister", 1));
        return role;
    }
};

class CRoleRegister {
public:
    void Add(CParagraphStyle* style) { roles[style->GetParagraphRole()].Add(style->GetRoleLevel(), style); }
    // Takes out the style, if it is there under its role and level.
    void Delete(const IParagraphStyle* style);
    void DeleteAll();
    // Both append.
    void CopyTo(TParagraphRole role, Brv::CArray<const IParagraphStyle*>& styles) const;
    void CopyTo(TParagraphRole role, int level, Brv::CArray<const IParagraphStyle*>& styles) const;

    // Each of the styles stands where it belongs, and nothing else.
    void Check(const CIdentifiedObjects<CParagraphStyle>& styles) const;

private:
    using TLevels = Brv::CMap<int, CParagraphStyle*>;

    CRoleArray<TLevels> roles;
};
