// The identifiers of a page structure's parts, and of the series that pages of a document share.
#pragma once

#include "Interfaces/GuidBasedIdentifier.h"

class CPageSectionId : public CGuidBasedIdentifier<CPageSectionId> {};
class CPageStreamId : public CGuidBasedIdentifier<CPageStreamId> {};
class CFootnoteSeriesId : public CGuidBasedIdentifier<CFootnoteSeriesId> {};
class CRunningTitleSeriesId : public CGuidBasedIdentifier<CRunningTitleSeriesId> {};
