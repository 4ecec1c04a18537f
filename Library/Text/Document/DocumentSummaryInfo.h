/*
 * Keeps the notes about a document in memory as plain values. Setters take what they are given
 * without checking it or telling anyone, and getters return copies, so changing a returned text
 * doesn't reach the object. Serialize passes all the values to or from an archive in one go.
 */
#pragma once

#include "Text/Document/IDocumentSummaryInfo.h"

class CDocumentSummaryInfo : public IDocumentSummaryInfo {
public:
    Brv::CUnicodeString GetTitle() const override { return title; }
    void SetTitle(const Brv::CUnicodeString& newTitle) override { title = newTitle; }
    Brv::CUnicodeString GetAuthor() const override { return author; }
    void SetAuthor(const Brv::CUnicodeString& newAuthor) override { author = newAuthor; }
    Brv::CUnicodeString GetSubject() const override { return subject; }
    void SetSubject(const Brv::CUnicodeString& newSubject) override { subject = newSubject; }
    Brv::CUnicodeString GetKeywords() const override { return keywords; }
    void SetKeywords(const Brv::CUnicodeString& newKeywords) override { keywords = newKeywords; }
    Brv::CUnicodeString GetProducer() const override { return producer; }
    void SetProducer(const Brv::CUnicodeString& newProducer) override { producer = newProducer; }
    Brv::CUnicodeString GetCreator() const override { return creator; }
    void SetCreator(const Brv::CUnicodeString& newCreator) override { creator = newCreator; }
    Brv::CTime GetCreationDate() const override { return creationDate; }
    void SetCreationDate(const Brv::CTime& date) override { creationDate = date; }

    void Serialize(Brv::CArchive& archive) override;

private:
    Brv::CUnicodeString title;
    Brv::CUnicodeString author;
    Brv::CUnicodeString subject;
    Brv::CUnicodeString keywords;
    Brv::CUnicodeString producer;
    Brv::CUnicodeString creator;
    /* Until a date is set or loaded, this is the zero time, which callers must expect; the texts
       start empty. */
    Brv::CTime creationDate = Brv::CTime::CreateZeroTime();
};
