// The link that a run of characters carries. Class name "Text::Hyperlink".
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/UnicodeString.h"

enum THyperlinkScheme : int {
    HS_NONE = 0,
    HS_OTHER = 1,
    HS_FTP = 2,
    HS_GOPHER = 3,
    HS_HTTP = 4,
    HS_HTTPS = 5,
    HS_FILE = 6,
    HS_NEWS = 7,
    HS_MAILTO = 8
};

class IHyperlink : public virtual Brv::IObject {
public:
    virtual Brv::CUnicodeString GetTarget() const = 0;
    virtual void SetTarget(const Brv::CUnicodeString& target) = 0;
    virtual THyperlinkScheme GetScheme() const = 0;
    virtual void SetScheme(THyperlinkScheme scheme) = 0;
    // By target and scheme, whoever made the link.
    virtual bool IsEqual(const IHyperlink* other) const = 0;
    virtual bool IsFromUser() const = 0;
    virtual void SetIsFromUser(bool isFromUser) = 0;
    // Completes a target as it was typed, writes it in canonical form and gives its scheme, or
    // HS_NONE when the result is no valid target. HS_NONE as the wanted scheme accepts any.
    virtual THyperlinkScheme ParseTarget(Brv::CUnicodeString& target, THyperlinkScheme wantedScheme) const = 0;
};
