// Numbered and bulleted lists: a template says, level by level, how numbers look; an instance
// is one list of the document and uses one template.
#pragma once

#include "Interfaces/IArray.h"
#include "ObjectLibrary/UnicodeString.h"
#include "Text/Formatting/ListIdentifiers.h"

// How the number of a list level is written; every other value writes nothing.
enum TNumberingStyle : int {
    NS_NONE = -1,
    NS_DECIMAL = 0,
    NS_UPPER_ROMAN = 1,
    NS_LOWER_ROMAN = 2,
    NS_UPPER_LETTER = 3,
    NS_LOWER_LETTER = 4,
    NS_IDEOGRAPH_DIGIT = 10,
    NS_JAPANESE_LEGAL = 16,
    NS_CIRCLED = 18,
    NS_BULLET = 23,
    NS_CHINESE_FINANCIAL = 34,
    NS_HEBREW = 45
};

class IListLevel : public virtual Brv::IObject {
public:
    virtual int GetLevelIndex() const = 0;
    virtual TNumberingStyle GetNumberingStyle() const = 0;
    virtual void SetNumberingStyle(TNumberingStyle style) = 0;
    virtual int GetStartNumber() const = 0;
    virtual void SetStartNumber(int number) = 0;
    virtual wchar_t GetBulletSymbol() const = 0;
    virtual void SetBulletSymbol(wchar_t symbol) = 0;
    // The level whose new item starts this one again, or -1.
    virtual int GetResetLevel() const = 0;
    virtual void SetResetLevel(int level) = 0;
    // "%k" stands for the number of level k, "%%" for a percent sign.
    virtual Brv::CUnicodeString GetTemplateText() const = 0;
    virtual void SetTemplateText(Brv::CUnicodeString text) = 0;
};

class IListTemplate : public IArray<IListLevel> {
public:
    virtual IListLevel* AddLevel() = 0;
    virtual void Clean() = 0;
    virtual Brv::CUnicodeString GetId() const = 0;
};

class IListInstance : public virtual Brv::IObject {
public:
    virtual const IListTemplate* GetListTemplate() const = 0;
    virtual void SetListTemplate(const IListTemplate* listTemplate) = 0;
    virtual Brv::CUnicodeString GetId() const = 0;
};
