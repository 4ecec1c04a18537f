// The archived forms of what a section of a document consists of. Each record owns its parameters and
// its stream for good; the opened form shares them. Nothing is ever taken from a list of members:
// they go together with their section.
#pragma once

#include "BrevoObjects/PointerArray.h"
#include "Text/Document/Archived/DocumentSerializableStream.h"
#include "Text/Structure/Sections/FootnoteParams.h"
#include "Text/Structure/Sections/IncutParams.h"
#include "Text/Structure/Sections/MainTextParams.h"

#include <memory>

struct CDocumentSerializableMainText {
    const Brv::CPtr<CMainTextParams> Params{ new CMainTextParams };
    const Brv::CPtr<CDocumentSerializableStream> Stream{ new CDocumentSerializableStream };

    void Serialize(Brv::CArchive& archive);
};

struct CDocumentSerializableFootnote {
    const Brv::CPtr<CFootnoteParams> Params{ new CFootnoteParams };
    const Brv::CPtr<CDocumentSerializableStream> Stream{ new CDocumentSerializableStream };

    void Serialize(Brv::CArchive& archive);
};

struct CDocumentSerializableIncut {
    const Brv::CPtr<CIncutParams> Params;
    const Brv::CPtr<CDocumentSerializableStream> Stream{ new CDocumentSerializableStream };

    explicit CDocumentSerializableIncut(CIncutsGroupParams* groupParams) : Params(new CIncutParams(groupParams)) {}

    void Serialize(Brv::CArchive& archive);
};

// The footnotes, incut groups or incuts that one record owns.
template<class T>
class CSerializableMembers {
public:
    int Size() const { return members.Size(); }
    T& operator[](int index) const { return *members[index]; }
    T* const* begin() const { return members.begin(); }
    T* const* end() const { return members.end(); }
    T& Add(std::unique_ptr<T> member)
    {
        members.Add(member.get());
        return *member.release();
    }

private:
    Brv::CPointerArray<T> members;
};

class CDocumentSerializableIncutsGroup {
public:
    explicit CDocumentSerializableIncutsGroup(const COwnerLink<const IIncutsSection>& section);

    CDocumentSerializableIncutsGroupParams* Params() const { return params; }
    const CSerializableMembers<CDocumentSerializableIncut>& Incuts() const { return incuts; }
    CDocumentSerializableIncut& AddIncut() { return incuts.Add(makeIncut()); }

    void Serialize(Brv::CArchive& archive);

private:
    const Brv::CPtr<CDocumentSerializableIncutsGroupParams> params;
    CSerializableMembers<CDocumentSerializableIncut> incuts;

    std::unique_ptr<CDocumentSerializableIncut> makeIncut() const;
    // The groups of older archives have one incut each.
    void loadOldIncut(Brv::CArchive& archive, int version);
};
