// Hears the changes of a style storage and keeps them as texts in the order in which they came.
//
//   Testing::CStyleSink sink;
//   storage->Advise(&sink, 0);
//   style->Formatting()->SetBold(true, FMM_ALL);
//   EXPECT_EQ(sink.Take(), "font change 1 1; ");
#pragma once

#include "Text/Formatting/IStyleStorage.h"

#include <string>
#include <utility>

namespace Testing {

class CStyleSink : public IStyleStorageNotification {
public:
    const IStyleStorage* Sender = nullptr;

    CStyleSink() : log(ownLog) {}
    // Several sinks with one log.
    CStyleSink(std::string& log, std::string name) : log(log), name(std::move(name)) {}

    // What came since the last call, each ended by "; ".
    std::string Take() { return std::exchange(log, {}); }

    void NotifyAfterFontStyleChange(IStyleStorage* sender, IFontStyle*, unsigned changed, unsigned overridden) override
    {
        write(sender, "font change " + fields(changed) + " " + fields(overridden));
    }
    void NotifyAfterFontStyleAdd(IStyleStorage* sender, IFontStyle*) override { write(sender, "font add"); }
    void NotifyAfterParagraphStyleChange(IStyleStorage* sender, IParagraphStyle*, unsigned changed) override
    {
        write(sender, "change " + fields(changed));
    }
    void NotifyAfterParagraphStyleAdd(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "add"); }
    void NotifyBeforeParagraphRoleChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "before role"); }
    void NotifyAfterParagraphRoleChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "after role"); }
    void NotifyAfterNameChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "name"); }

private:
    std::string ownLog;
    std::string& log;
    std::string name;

    static std::string fields(unsigned mask) { return mask == 0xFFFFFFFF ? "all" : std::to_string(mask); }
    void write(const IStyleStorage* sender, const std::string& event)
    {
        Sender = sender;
        log += name + event + "; ";
    }
};

} // namespace Testing
