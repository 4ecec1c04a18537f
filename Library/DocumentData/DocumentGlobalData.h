#pragma once

#include "DocumentData/DocumentFootNotes.h"
#include "DocumentData/DocumentRunningTitles.h"
#include "DocumentData/DocumentTextSections.h"
#include "DocumentData/FontFormattingStyles.h"
#include "DocumentData/IDocumentGlobalData.h"
#include "DocumentData/ParagraphFormattingStyles.h"

namespace OldText {

// Clients may make one themselves, or derive from it to read old document data.
class __attribute__((visibility("default"))) CDocumentGlobalDataImpl : public IDocumentGlobalData {
public:
    CDocumentGlobalDataImpl();

    IFontFormattingStyles* GetFontFormattingStyles() override { return fontStyles; }
    IParagraphFormattingStyles* GetParagraphFormattingStyles() override { return paragraphStyles; }
    IDocumentTextSections* GetDocumentTextSections() override { return textSections; }
    IDocumentRunningTitleTemplates* GetDocumentRunningTitleTemplates() override { return runningTitles; }
    IDocumentFootNoteSeriesArray* GetDocumentFootNoteSeriesArray() override { return footNotes; }
    Brv::IObject* GetExtendedDocumentInfo() override { return extendedInfo; }

    void Serialize(Brv::CArchive& archive) override;

private:
    const Brv::CPtr<CFontFormattingStylesImpl> fontStyles;
    const Brv::CPtr<CParagraphFormattingStylesImpl> paragraphStyles;
    const Brv::CPtr<CDocumentTextSectionsImpl> textSections;
    const Brv::CPtr<CDocumentRunningTitleTemplatesImpl> runningTitles;
    const Brv::CPtr<CDocumentFootNoteSeriesArrayImpl> footNotes;
    Brv::CPtr<Brv::IObject> extendedInfo;
};

} // namespace OldText
