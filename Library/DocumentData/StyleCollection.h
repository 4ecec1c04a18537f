// Styles with numbers that callers choose. A number stands for one style, and the free ones begin
// above all that were ever used.
#pragma once

#include "DocumentData/ItemCollection.h"

#include <algorithm>
#include <climits>

namespace OldText {

template<class TInterface, class TStyle>
class CStyleCollection : public CItemCollection<TInterface, TStyle> {
public:
    int GetFreeIdSpace() const override { return freeIdSpace; }

    void Serialize(Brv::CArchive& archive) override
    {
        archive.SerializeVersion(0);
        SerializeObjectArray(this->items, archive);
        if (archive.IsLoading()) {
            for (const Brv::CPtr<TStyle>& style : this->items) {
                takeId(style->GetId());
            }
        }
    }

protected:
    // The source of its internal errors.
    explicit CStyleCollection(const wchar_t* source) : source(source) {}

    TStyle* findById(int id) const
    {
        for (const Brv::CPtr<TStyle>& style : this->items) {
            if (style->GetId() == id) {
                return style;
            }
        }
        return nullptr;
    }
    TStyle* addStyle(const Brv::CPtr<TStyle>& style)
    {
        const int id = style->GetId();
        Brv::Require(id < INT_MAX && (id >= freeIdSpace || findById(id) == nullptr), source);
        takeId(id);
        return this->add(style);
    }

private:
    const wchar_t* source;
    int freeIdSpace = 0;

    void takeId(int id) { freeIdSpace = std::max(freeIdSpace, id < INT_MAX ? id + 1 : id); }
};

} // namespace OldText
