// A version in four parts, most significant first.
#pragma once

#include "ObjectLibrary/Errors.h"

namespace Brv {

// Holds four numbers that compare for equality part by part; the constructor requires each to be
// zero or more, and IsValid can repeat that check after a part is assigned.
struct CVersion {
    int Major = 0;
    int Minor = 0;
    int Build = 0;
    int Revision = 0;

    explicit CVersion(int major = 0, int minor = 0, int build = 0, int revision = 0) :
        Major(major),
        Minor(minor),
        Build(build),
        Revision(revision)
    {
        Require(IsValid(), L"BrevoObjects/Inc/VersionInfo", 30);
    }

    bool operator==(const CVersion&) const = default;
    bool IsValid() const { return Major >= 0 && Minor >= 0 && Build >= 0 && Revision >= 0; }
};

} // namespace Brv
