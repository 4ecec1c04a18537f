// What people note about a document. Clients store it where they like. Class name
// "Vandrel.DocumentSummaryInfo".
#pragma once

#include "ObjectLibrary/Time.h"

// Results are returned by value, so a text that a client has fetched stays as it was when the
// object changes or goes. Storing isn't declared here: it goes through Serialize, which comes from
// IObject.
class IDocumentSummaryInfo : public virtual Brv::IObject {
public:
    virtual Brv::CUnicodeString GetTitle() const = 0;
    virtual void SetTitle(const Brv::CUnicodeString& title) = 0;
    virtual Brv::CUnicodeString GetAuthor() const = 0;
    virtual void SetAuthor(const Brv::CUnicodeString& author) = 0;
    virtual Brv::CUnicodeString GetSubject() const = 0;
    virtual void SetSubject(const Brv::CUnicodeString& subject) = 0;
    virtual Brv::CUnicodeString GetKeywords() const = 0;
    virtual void SetKeywords(const Brv::CUnicodeString& keywords) = 0;
    virtual Brv::CUnicodeString GetProducer() const = 0;
    virtual void SetProducer(const Brv::CUnicodeString& producer) = 0;
    virtual Brv::CUnicodeString GetCreator() const = 0;
    virtual void SetCreator(const Brv::CUnicodeString& creator) = 0;
    // There is no separate sign for a missing date: CDocumentSummaryInfo gives the zero time then.
    virtual Brv::CTime GetCreationDate() const = 0;
    virtual void SetCreationDate(const Brv::CTime& date) = 0;
};
