// The archive form of the footnotes, the incut groups and the incuts of a section, of a page or of a
// document: an int32 count, then each one's own form. What is loaded is appended, and a negative count
// stands for none.
#pragma once

#include "ObjectLibrary/Archive.h"

#include <utility>

// `make` gives a new member, which is read before it is added.
template<class TMembers, class TMake>
void SerializeMembers(Brv::CArchive& archive, TMembers& members, TMake make)
{
    int count = members.Size();
    archive.Serialize(count);
    if (!archive.IsLoading()) {
        for (const auto& member : members) {
            member->Serialize(archive);
        }
        return;
    }
    for (int i = 0; i < count; i++) {
        auto member = make();
        member->Serialize(archive);
        members.Add(std::move(member));
    }
}
