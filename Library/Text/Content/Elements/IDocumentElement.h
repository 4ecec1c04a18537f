// What a walk through a document hands out: a paragraph, a table, a picture or a barcode.
#pragma once

#include "Interfaces/GenericNotifySource.h"
#include "Text/Content/Elements/IStreamElementParams.h"

// For tables, pictures and barcodes the same numbers as their TPageElementType.
enum TDocumentElementType : int {
    // A paragraph as the document reads it, whose pieces may stand in several texts and pages.
    DET_PARAGRAPH = 0,
    DET_TABLE = 1,
    DET_PICTURE = 2,
    DET_BARCODE = 3
};

class IDocumentElement : public virtual Brv::IObject {
public:
    virtual TDocumentElementType GetDocumentElementType() const = 0;
    virtual int GetColumnNum() const = 0;
    // Null for a paragraph.
    virtual IStreamElementParams* StreamElementParams() = 0;
};

// NotifyDelete comes when the element is hardly there any more: compare the pointer, and no more.
class IDocumentElementNotification : public IGenericNotifySink {};
