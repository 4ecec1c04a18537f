// A collection that makes and owns its items, for the implementations of the interfaces here.
#pragma once

#include "BrevoObjects/ObjectArray.h"

namespace OldText {

template<class TInterface, class TItem>
class CItemCollection : public TInterface {
public:
    int Count() const override { return items.Size(); }
    TItem* Item(int index) override { return items[index]; }

protected:
    Brv::CObjectArray<TItem> items;

    TItem* add(TItem* item)
    {
        items.Add(item);
        return item;
    }
};

} // namespace OldText
