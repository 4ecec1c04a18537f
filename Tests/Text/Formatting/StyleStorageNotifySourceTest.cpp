#include "Support/Expect.h"
#include "Support/StyleStorageDouble.h"
#include "Text/Formatting/StyleStorageNotifySource.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace {

using CLog = std::vector<std::string>;

class CStorage : public Testing::CStyleStorageDouble, public CStyleStorageNotifySource {
public:
    explicit CStorage(CLog& log) : log(log) {}

    void UnregisterStyleRole(IParagraphStyle*) override { log.push_back("unregister"); }
    void RegisterStyleRole(IParagraphStyle*) override { log.push_back("register"); }

private:
    CLog& log;
};

class CSink : public IStyleStorageNotification {
public:
    const IStyleStorage* Sender = nullptr;

    CSink(CLog& log, std::string name) : log(log), name(std::move(name)) {}

    void NotifyAfterFontStyleChange(IStyleStorage* sender, IFontStyle*, unsigned formattingFields, unsigned overriddenFields) override
    {
        write(sender, "font change " + std::to_string(formattingFields) + " " + std::to_string(overriddenFields));
    }
    void NotifyAfterFontStyleAdd(IStyleStorage* sender, IFontStyle*) override { write(sender, "font add"); }
    void NotifyAfterParagraphStyleChange(IStyleStorage* sender, IParagraphStyle*, unsigned fields) override
    {
        write(sender, "change " + std::to_string(fields));
    }
    void NotifyAfterParagraphStyleAdd(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "add"); }
    void NotifyBeforeParagraphRoleChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "before role"); }
    void NotifyAfterParagraphRoleChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "after role"); }
    void NotifyAfterNameChange(IStyleStorage* sender, IParagraphStyle*) override { write(sender, "name"); }

private:
    CLog& log;
    std::string name;

    void write(const IStyleStorage* sender, const std::string& event)
    {
        Sender = sender;
        log.push_back(name + event);
    }
};

} // namespace

TEST(StyleStorageNotifySource, SendsEachEventToTheSinksByPriority)
{
    CLog log;
    CStorage storage(log);
    CSink first(log, "1 "), second(log, "2 ");
    storage.Advise(&second, 1);
    storage.Advise(&first, 5);

    storage.SendNotifyAfterFontStyleChange(nullptr, 1, 2);
    EXPECT_EQ(log, (CLog{ "1 font change 1 2", "2 font change 1 2" }));
    EXPECT_EQ(first.Sender, &storage);

    storage.Unadvise(&second);
    log.clear();
    storage.SendNotifyAfterFontStyleAdd(nullptr);
    storage.SendNotifyAfterParagraphStyleChange(nullptr, 3);
    storage.SendNotifyAfterParagraphStyleAdd(nullptr);
    storage.SendNotifyAfterNameChange(nullptr);
    storage.SendNotifyBeforeParagraphRoleChange(nullptr);
    storage.SendNotifyAfterParagraphRoleChange(nullptr);
    EXPECT_EQ(log, (CLog{ "1 font add", "1 change 3", "1 add", "1 name", "1 before role", "unregister", "register", "1 after role" }));
}

TEST(StyleStorageNotifySource, RegistersRolesWhileItIsSilent)
{
    CLog log;
    CStorage storage(log);
    CSink sink(log, "");
    storage.Advise(&sink, 0);
    {
        const CStyleStorageNotifySource::CSilence silence(storage);
        storage.SendNotifyBeforeParagraphRoleChange(nullptr);
        storage.SendNotifyAfterParagraphRoleChange(nullptr);
        storage.SendNotifyAfterNameChange(nullptr);
    }
    EXPECT_EQ(log, (CLog{ "unregister", "register" }));
    storage.SendNotifyAfterNameChange(nullptr);
    EXPECT_EQ(log.back(), "name");
}

TEST(StyleStorageNotifySource, SpeaksAgainAfterAFailure)
{
    CStyleStorageNotifySource source;
    EXPECT_THROW(
        {
            const CStyleStorageNotifySource::CSilence silence(source);
            throw 1;
        },
        int);
    source.StopSendNotify();
    EXPECT_INTERNAL_ERROR_IN(source.StopSendNotify(), L"Text/StyleStorageNotifySource");
    source.ResumeSendNotify();
    EXPECT_INTERNAL_ERROR_IN(source.ResumeSendNotify(), L"Text/StyleStorageNotifySource");
}
