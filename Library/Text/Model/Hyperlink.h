// The link that characters of a text carry, and the completion and check of what users type as
// a link's target.
//
// A plain value for run-length arrays: a copy shares the text of the target.
#pragma once

#include "Interfaces/RegularExpressions.h"
#include "Text/Model/IHyperlink.h"

class CHyperlink : public IHyperlink {
public:
    CHyperlink() noexcept = default;
    // Null gives an empty link.
    explicit CHyperlink(const IHyperlink* other);

    Brv::CUnicodeString GetTarget() const override { return target; }
    void SetTarget(const Brv::CUnicodeString& newTarget) override { target = newTarget; }
    THyperlinkScheme GetScheme() const override { return scheme; }
    void SetScheme(THyperlinkScheme newScheme) override { scheme = newScheme; }
    bool IsEqual(const IHyperlink* other) const override;
    bool IsFromUser() const override { return isFromUser; }
    void SetIsFromUser(bool newValue) override { isFromUser = newValue; }
    THyperlinkScheme ParseTarget(Brv::CUnicodeString& targetText, THyperlinkScheme wantedScheme) const override;

    // A run of characters with an empty link has no link.
    bool IsEmpty() const { return target.IsEmpty(); }
    // Unlike IsEqual, tells the links of the user from the others.
    bool operator==(const CHyperlink& other) const
    {
        return scheme == other.scheme && isFromUser == other.isFromUser && target == other.target;
    }

    void Serialize(Brv::CArchive& archive) override;

    // Releases the compiled patterns; they are compiled again on their next use.
    static void Deinitialize();

private:
    enum TPattern {
        // What a complete target of each scheme must look like.
        httpExp,
        httpsExp,
        ftpExp,
        commonShemeExp,
        mailtoExp,
        fileExp,
        patternCount
    };

    Brv::CUnicodeString target;
    THyperlinkScheme scheme = HS_NONE;
    bool isFromUser = false;

    static Brv::CPtr<IRegExpChecker> patterns[patternCount];

    static void initRegexps();
    static bool matches(TPattern pattern, const Brv::CUnicodeString& text);
    static bool checkURL(const Brv::CUnicodeString& text);
};

Brv::CArchive& operator<<(Brv::CArchive& archive, const CHyperlink& hyperlink);
Brv::CArchive& operator>>(Brv::CArchive& archive, CHyperlink& hyperlink);
