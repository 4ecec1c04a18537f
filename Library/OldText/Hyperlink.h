// The link that characters of the earlier text model carry: a plain value for run-length arrays,
// where a run of characters without a link has an empty one. Class name "Hyperlink".
#pragma once

#include "BrevoObjects/Object.h"
#include "Text/Model/IHyperlink.h"

namespace OldText {

using ::THyperlinkScheme;

class IHyperlink : public virtual Brv::IObject {
public:
    virtual Brv::CUnicodeString GetTarget() const = 0;
    virtual void SetTarget(const Brv::CUnicodeString& target) = 0;
    virtual THyperlinkScheme GetScheme() const = 0;
    virtual void SetScheme(THyperlinkScheme scheme) = 0;
    // Completes a target as it was typed, writes it in canonical form and gives its scheme.
    // HS_NONE as the wanted scheme accepts any.
    virtual THyperlinkScheme ParseTarget(Brv::CUnicodeString& target, THyperlinkScheme wantedScheme) const = 0;
};

class CHyperlink : public IHyperlink {
public:
    CHyperlink() noexcept = default;
    // Null gives an empty link.
    explicit CHyperlink(const IHyperlink* other);

    Brv::CUnicodeString GetTarget() const override { return target; }
    void SetTarget(const Brv::CUnicodeString& newTarget) override { target = newTarget; }
    THyperlinkScheme GetScheme() const override { return scheme; }
    void SetScheme(THyperlinkScheme newScheme) override { scheme = newScheme; }
    THyperlinkScheme ParseTarget(Brv::CUnicodeString& targetText, THyperlinkScheme wantedScheme) const override;

    bool IsEmpty() const { return target.IsEmpty(); }
    bool operator==(const CHyperlink& other) const { return scheme == other.scheme && target == other.target; }

    void Serialize(Brv::CArchive& archive) override;

    // Releases the compiled patterns; they are compiled again on their next use.
    static void Deinitialize();

private:
    Brv::CUnicodeString target;
    THyperlinkScheme scheme = HS_NONE;
};

Brv::CArchive& operator<<(Brv::CArchive& archive, const CHyperlink& hyperlink);
Brv::CArchive& operator>>(Brv::CArchive& archive, CHyperlink& hyperlink);

} // namespace OldText
