// The base of all document elements: sinks can be advised on each one.
#pragma once

#include "Text/Content/Elements/IDocumentElement.h"

class CDocumentElement : public IDocumentElement, public CGenericNotifySourceImpl {
public:
    // All sinks have one priority: they are called in the order in which they came.
    virtual void Advise(IDocumentElementNotification* sink) const { GenericAdvise(sink, 0); }
    virtual void Unadvise(IDocumentElementNotification* sink) const { GenericUnadvise(sink); }
};
