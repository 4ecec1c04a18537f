// The parameters, the list and the tab stops of a paragraph, which clients read and change directly. The
// paragraph derives from this and hears of each change, before and after it.
//
//   settings     all three or none: made when one is first needed, since most paragraphs never need them
#pragma once

#include "Text/Formatting/ListParams.h"
#include "Text/Formatting/ParagraphParams.h"
#include "Text/Formatting/TabPositions.h"
#include "Text/Model/IAbstractText.h"

#include <functional>

class CParagraphSettings :
    public IParagraphParamsNotification,
    public ITabPositionsNotification,
    public IListParamsNotification {
public:
    CParagraphSettings(const CParagraphSettings&) = delete;
    CParagraphSettings& operator=(const CParagraphSettings&) = delete;

    void NotifyBeforeChange(IParagraphParams* changed, unsigned fields) override;
    void NotifyAfterChange(IParagraphParams* changed, unsigned fields) override;
    void NotifyBeforeChange(IListParams* changed) override;
    void NotifyAfterChange(IListParams* changed) override;
    void NotifyBeforeAdd(ITabPositions* changed, int) override { beforeTabsChange(changed); }
    void NotifyAfterAdd(ITabPositions* changed, int) override { afterTabsChange(changed); }
    void NotifyBeforeDeleteAt(ITabPositions* changed, int) override { beforeTabsChange(changed); }
    void NotifyAfterDeleteAt(ITabPositions* changed, int) override { afterTabsChange(changed); }
    void NotifyBeforeChangeAll(ITabPositions* changed) override { beforeTabsChange(changed); }
    void NotifyAfterChangeAll(ITabPositions* changed) override { afterTabsChange(changed); }
    void NotifyBeforeChange(ITabPositions* changed, int) override { beforeTabsChange(changed); }
    void NotifyAfterChange(ITabPositions* changed, int) override { afterTabsChange(changed); }

protected:
    struct CSettings {
        Brv::CPtr<CParagraphParamsWithNotify> Params;
        Brv::CPtr<CListParamsWithNotify> List;
        Brv::CPtr<CTabPositionsWithNotify> Tabs;

        // The storage is where the list is found.
        explicit CSettings(IStyleStorage* storage);
        CSettings() = default;
        // Silently: the paragraph would take it for a change by a client.
        void CopyFrom(const IAbstractTextParagraph* source, unsigned fields) const;
    };
    // Makes the same change in another paragraph.
    using TSettingsChange = std::function<void(IAbstractTextParagraph& other)>;

    CParagraphSettings() = default;
    ~CParagraphSettings();

    bool hasSettings() const { return ownSettings.Params != nullptr; }
    const CSettings& settings() const;
    void adoptSettings(const CSettings& adopted) const;
    CSettings releaseSettings() const;

    virtual CSettings newSettings() const = 0;
    // An internal error of the paragraph, unless the condition holds.
    virtual void requireOwnSettings(bool isOwn) const = 0;
    // The fields are those of the parameters; the list and the tab stops have none.
    virtual void beforeSettingsChange(unsigned fields) = 0;
    virtual void afterSettingsChange(const TSettingsChange& change) = 0;

private:
    mutable CSettings ownSettings;

    void beforeTabsChange(const ITabPositions* changed);
    void afterTabsChange(const ITabPositions* changed);
};
