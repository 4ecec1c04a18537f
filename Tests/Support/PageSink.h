// Hears the changes of a page's content and keeps them as texts in the order in which they came.
//
//   Testing::CPageSink sink;
//   storage->Advise(&sink, 0);
//   storage->CreatePicture(block);
//   EXPECT_EQ(sink.Take(), "+block +element element+ block+ ");
//
// A sign before the word is the notification before the change, one behind it that after.
#pragma once

#include "Text/Content/ITextStorage.h"

#include <string>
#include <utility>

namespace Testing {

class CPageSink : public ITextStorageNotification {
public:
    using CBlockId = DocumentProcessing::CBlockId;

    CPageSink() : log(ownLog) {}
    // Several sinks with one log.
    CPageSink(std::string& log, std::string name) : log(log), name(std::move(name)) {}

    // What came since the last call, each ended by a space.
    std::string Take() { return std::exchange(log, {}); }

    void NotifyBeforeDeleteBlock(ITextStorage*, CBlockId) override { write("-block"); }
    void NotifyAfterDeleteBlock(ITextStorage*, CBlockId) override { write("block-"); }
    void NotifyBeforeCreateBlock(ITextStorage*, CBlockId) override { write("+block"); }
    void NotifyAfterCreateBlock(ITextStorage*, CBlockId) override { write("block+"); }
    void NotifyBeforeDeleteAll(ITextStorage*) override { write("-all"); }
    void NotifyAfterDeleteAll(ITextStorage*) override { write("all-"); }
    void NotifyBeforeLoadFromArchive(ITextStorage*) override { write("+load"); }
    void NotifyAfterLoadFromArchive(ITextStorage*) override { write("load+"); }
    void NotifyBeforeDeletePageElement(ITextStorage*, CPageElementId) override { write("-element"); }
    void NotifyAfterDeletePageElement(ITextStorage*, CPageElementId) override { write("element-"); }
    void NotifyBeforeCreatePageElement(ITextStorage*, CPageElementId) override { write("+element"); }
    void NotifyAfterCreatePageElement(ITextStorage*, CPageElementId) override { write("element+"); }
    void NotifyBeforeDeleteStorage(ITextStorage*) override { write("end"); }
    void NotifyAfterMergeTexts(ITextStorage*, CBlockId, int index) override { write("merge" + std::to_string(index)); }
    void NotifyAfterSplitText(ITextStorage*, CBlockId, int index) override { write("split" + std::to_string(index)); }
    void NotifyBeforeCreateRunningTitle(ITextStorage*, bool isHeader) override { write("+" + title(isHeader)); }
    void NotifyAfterCreateRunningTitle(ITextStorage*, bool isHeader) override { write(title(isHeader) + "+"); }
    void NotifyBeforeDeleteRunningTitle(ITextStorage*, bool isHeader) override { write("-" + title(isHeader)); }
    void NotifyAfterDeleteRunningTitle(ITextStorage*, bool isHeader) override { write(title(isHeader) + "-"); }

private:
    std::string ownLog;
    std::string& log;
    std::string name;

    static std::string title(bool isHeader) { return isHeader ? "header" : "footer"; }
    void write(const std::string& event) { log += name + event + " "; }
};

} // namespace Testing
