/*
 * Archives a separator's fields in a fixed order, which reading depends on.
 */
#include "Text/Structure/Decoration/PageBlackSeparator.h"

void CPageBlackSeparator::Serialize(Brv::CArchive& archive)
{
    const int version = archive.SerializeVersion(1);
    archive.SerializeSmallValue(type);
    archive.Serialize(startPoint);
    archive.Serialize(endPoint);
    archive.Serialize(thickness);
    if (version >= 1) {
        archive.SerializeSmallValue(role);
    } else {
        // An object that is read into again must not keep its former role.
        role = {};
    }
}
