/*
 * Makes footnote series with identifiers of their own, ties each to its array by a link, and reads
 * and writes both.
 */
#include "Text/Document/Archived/FootnoteSeries.h"

#include "BrevoObjects/ObjectArray.h"

using namespace Brv;

CFootnoteSeries::CFootnoteSeries(CFootnoteSeriesArray* array) :
    array(LinkTo(array, L"Text/FootnoteSeries"))
{
    // Loading replaces this identifier by the stored one.
    id.CreateAsGuid();
}

IFootnoteSeriesArray* CFootnoteSeries::GetSeriesArray() const
{
    return array.Find();
}

void CFootnoteSeries::SetPosition(TFootnotePosition newPosition, TFootnoteColumnPosition newColumnPosition)
{
    // Column position 1 goes only with position 0, and position 3 only with column position 2: (0,
    // 1) and (3, 2) pass, (3, 1) doesn't.
    Require(newColumnPosition != 1 || newPosition == 0, L"Text/FootnoteSeries");
    Require(newPosition != 3 || newColumnPosition == 2, L"Text/FootnoteSeries");
    position = newPosition;
    columnPosition = newColumnPosition;
}

void CFootnoteSeries::Serialize(CArchive& archive)
{
    archive.SerializeVersion(0);
    id.Serialize(archive);
    archive.SerializeSmallValue(numberType);
    archive.SerializeSmallValue(position);
    archive.SerializeSmallValue(columnPosition);
    archive.Serialize(flags);
}

void CFootnoteSeriesArray::Serialize(CArchive& archive)
{
    archive.SerializeVersion(0);
    // Loaded series get their link to this array here.
    SerializeObjects(archive, series, [this] { return new CFootnoteSeries(this); });
}
