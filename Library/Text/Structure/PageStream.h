// A page stream and what it holds:
//
//   unbound   stub*                                      one for each page element
//   bound     { logical text | table | picture | barcode | stub }*
//
// Bound, a stub stands only for what the storage doesn't have, and ends a run of texts. The archive
// form is always that of the unbound stream. A bound stream keeps its stubs, so that it can be unbound when
// there is no memory.
#pragma once

#include "Interfaces/NotifySource.h"
#include "Interfaces/OwnerLink.h"
#include "Text/Structure/IPageStream.h"

class CPageSection;
class CPageStructure;

class CPageStream : public IPageStream, public CNotifySourceImpl<INotifySource<IPageStreamNotification>> {
public:
    CPageStream(CPageSection* section, TStreamType type);
    // A stream of the page itself.
    CPageStream(CPageStructure* structure, TStreamType type);

    using IPageStream::Item;

    int Count() const override { return content().Size(); }
    IPageElement* Item(int index) override { return CheckedItem(content(), index, L"Text/PageStream"); }
    CPageStreamId GetId() const override { return id; }
    TStreamType StreamType() const override { return type; }
    IPageSection* GetSection() override;
    IPageStructure* GetStructure() override;
    const DocumentProcessing::ITextOrientation* GetTextOrientation() const override { return orientation; }
    void SetTextOrientation(const DocumentProcessing::ITextOrientation* newOrientation) override { orientation = newOrientation; }
    void Add(IPageElement* element) override;
    void GetAllPageElementIds(Brv::CArray<CPageElementId>& ids) const override;

    // Leaves the stream unbound.
    void Serialize(Brv::CArchive& archive) override;

    // For the section and the structure: puts the storage's elements in the place of the stubs, and back.
    void Load();
    void Unload();
    // The storage has a new element, or is about to lose one. Nothing happens when it isn't here.
    void Load(const CPageElementId& element);
    void Unload(const CPageElementId& element);

private:
    const COwnerLink<CPageSection> section;
    const COwnerLink<CPageStructure> structure;
    const TStreamType type;
    CPageStreamId id;
    Brv::CPtr<const DocumentProcessing::ITextOrientation> orientation;
    Brv::CObjectArray<IPageElement> stubs;
    // Empty while the stream is unbound.
    Brv::CObjectArray<IPageElement> elements;

    const Brv::CObjectArray<IPageElement>& content() const { return elements.IsEmpty() ? stubs : elements; }
    void bind(IPageElement* element);
    IPageElement* lastElementThere() const;
    bool hasElement(const CPageElementId& element) const;
    // Looks all elements up in the storage anew, but for the one that leaves it.
    void rebind(const CPageElementId& leaving);
};
