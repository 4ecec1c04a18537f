/*
 * Keeps the settings objects of a paragraph and passes on what they report. The first call of
 * settings makes and adopts them; adopting registers the paragraph as their listener until
 * releaseSettings takes it off. Each report must come from the paragraph's own object and then
 * goes to the derived class, after a change together with a function that repeats it in another
 * paragraph.
 */
#include "Text/Model/ParagraphSettings.h"

#include <utility>

CParagraphSettings::CSettings::CSettings(IStyleStorage* storage) :
    Params(new CParagraphParamsWithNotify),
    List(new CListParamsWithNotify(storage)),
    Tabs(new CTabPositionsWithNotify)
{
}

void CParagraphSettings::CSettings::CopyFrom(const IAbstractTextParagraph* source, unsigned fields) const
{
    // The fields limit only the parameters; tab stops and list are copied without such a choice.
    Params->CopyFromWithoutNotify(source->ParagraphParams(), fields);
    Tabs->CopyFromWithoutNotify(source->TabPositions());
    List->CopyFromWithouNotify(source->ListParams());
}

CParagraphSettings::~CParagraphSettings()
{
    // Settings that someone still holds would otherwise go on notifying a destroyed paragraph.
    if (hasSettings()) {
        releaseSettings();
    }
}

const CParagraphSettings::CSettings& CParagraphSettings::settings() const
{
    if (!hasSettings()) {
        adoptSettings(newSettings());
    }
    return ownSettings;
}

// Replaces ownSettings without unadvising, so settings held before must be released first.
void CParagraphSettings::adoptSettings(const CSettings& adopted) const
{
    auto* const sink = const_cast<CParagraphSettings*>(this);
    adopted.Params->Advise(sink, 0);
    adopted.List->Advise(sink, 0);
    adopted.Tabs->Advise(sink, 0);
    ownSettings = adopted;
}

CParagraphSettings::CSettings CParagraphSettings::releaseSettings() const
{
    auto* const sink = const_cast<CParagraphSettings*>(this);
    ownSettings.Params->Unadvise(sink);
    ownSettings.List->Unadvise(sink);
    ownSettings.Tabs->Unadvise(sink);
    return std::exchange(ownSettings, {});
}

void CParagraphSettings::NotifyBeforeChange(IParagraphParams* changed, unsigned fields)
{
    requireOwnSettings(changed == ownSettings.Params);
    // No fields means no change to report. The zero that list and tab stops pass on is different:
    // they have no fields to name.
    if (fields != 0) {
        beforeSettingsChange(fields);
    }
}

void CParagraphSettings::NotifyAfterChange(IParagraphParams* changed, unsigned fields)
{
    requireOwnSettings(changed == ownSettings.Params);
    if (fields != 0) {
        // The function refers to the local fields, so it must not be kept beyond this call.
        afterSettingsChange(
            [&](IAbstractTextParagraph& other) { other.ParagraphParams()->CopyFrom(ownSettings.Params, fields); });
    }
}

void CParagraphSettings::NotifyBeforeChange(IListParams* changed)
{
    requireOwnSettings(changed == ownSettings.List);
    beforeSettingsChange(0);
}

void CParagraphSettings::NotifyAfterChange(IListParams* changed)
{
    requireOwnSettings(changed == ownSettings.List);
    afterSettingsChange([this](IAbstractTextParagraph& other) { other.ListParams()->CopyFrom(ownSettings.List); });
}

void CParagraphSettings::beforeTabsChange(const ITabPositions* changed)
{
    requireOwnSettings(changed == ownSettings.Tabs);
    beforeSettingsChange(0);
}

void CParagraphSettings::afterTabsChange(const ITabPositions* changed)
{
    requireOwnSettings(changed == ownSettings.Tabs);
    afterSettingsChange([this](IAbstractTextParagraph& other) { other.TabPositions()->CopyFrom(ownSettings.Tabs); });
}
