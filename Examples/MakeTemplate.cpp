// Makes the template that the example starts from: an empty list item with its paragraph style,
// fonts and list. Who makes templates works inside the library, where styles and lists are
// created; its clients load them.

#include "ObjectLibrary/File.h"
#include "Text/Formatting/GlobalStyleStorage.h"
#include "Text/Model/AbstractText.h"
#include "Text/Model/CharParams.h"

#include "Platform/ExecutableEntry.h"

static const IParagraphStyle* makeItemStyle(IGlobalStyleStorage& styles)
{
    IParagraphStyle* const style = styles.CreateParagraphStyle();
    style->SetName(L"List item");
    style->Params()->SetLeftIndent(4);
    style->BaseFont()->Formatting()->SetFont(L"Arial", FFAM_SANS_SERIF, CDM_DEFAULT, FMM_ALL);
    return style;
}

static const IListInstance* makeList(IGlobalStyleStorage& styles)
{
    IListTemplate* const numbers = styles.CreateListTemplate();
    IListLevel* const level = numbers->AddLevel();
    level->SetNumberingStyle(NS_DECIMAL);
    level->SetTemplateText(L"%0.");
    IListInstance* const list = styles.CreateListInstance();
    list->SetListTemplate(numbers);
    return list;
}

int BrevoMain(int, wchar_t** arguments)
{
    const Brv::CPtr<CGlobalStyleStorage> styles(new CGlobalStyleStorage);
    const Brv::CPtr<CAbstractText> text(new CAbstractText(styles));
    IAbstractTextParagraph* const item = text->InsertEmptyParagraph(0);
    item->SetParagraphStyle(makeItemStyle(*styles));
    item->ParagraphParams()->CopyFrom(item->GetParagraphStyle()->Params(), PPF_ALL);
    item->ListParams()->SetListInstance(makeList(*styles));
    item->ListParams()->SetLevelIndex(0);
    item->ListParams()->SetRealListNumber(0, 1);
    CCharParams params;
    item->GetCharParamsForInsert(0, &params);
    item->InsertParagraphBreak(0, &params);

    Brv::CFile file(arguments[1], Brv::CFile::WriteEmptied);
    Brv::CArchive archive(&file, Brv::CArchive::Storing, 4096);
    archive << *text;
    archive.Close();
    file.Close();
    return 0;
}
