// What the engine's barcode reader is told to look for. Class name "BarcodeParameters".
#pragma once

#include "BrevoObjects/BitSet.h"
#include "BrevoObjects/Object.h"

namespace Barcodes {

// 0 to 24 and 31 are the types of the reader, 120 to 122 the kinds of supplements.
enum TBarcodeType : int {
    BT_NoSupplement = 120,
    BT_Unknown = 127
};

enum TBarcodeOrientation : int {
    BO_Any = 0
};

// The numbers of the barcode types.
using CBarcodeTypeSet = Brv::CBitSet<128>;
inline constexpr CBarcodeTypeSet BT_EMPTY = {};

class IBarcodeParameters : public virtual Brv::IObject {
public:
    virtual CBarcodeTypeSet GetBarcodeTypes() const = 0;
    virtual void SetBarcodeTypes(const CBarcodeTypeSet& types) = 0;
};

} // namespace Barcodes
