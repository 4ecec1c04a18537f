/*
 * Holds a set of barcode types, stores it in an archive behind a version number and registers the
 * class by name, so that barcode blocks can create it.
 */
#include "Interfaces/Barcodes/BarcodeParameters.h"

#include "BrevoObjects/ClassRegistrar.h"
#include "ObjectLibrary/Archive.h"

namespace {

class CBarcodeParameters : public Barcodes::IBarcodeParameters {
public:
    Barcodes::CBarcodeTypeSet GetBarcodeTypes() const override { return types; }
    void SetBarcodeTypes(const Barcodes::CBarcodeTypeSet& newTypes) override { types = newTypes; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Barcodes::CBarcodeTypeSet types;
};

void CBarcodeParameters::Serialize(Brv::CArchive& archive)
{
    archive.SerializeVersion(0);
    if (archive.IsLoading()) {
        // The set is stored as its plain memory, so its size and layout belong to the archive
        // format.
        archive.Read(&types, sizeof(types));
    } else {
        archive.Write(&types, sizeof(types));
    }
}

const Brv::CClassRegistrar<CBarcodeParameters> registrar(L"BarcodeParameters");

} // namespace
