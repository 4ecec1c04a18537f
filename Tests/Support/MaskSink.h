// Hears the changes of a formatting object, whose events tell the changed fields as a mask.
//
//   Testing::CMaskSink<IFontFormattingNotification, IFontFormatting> sink;
//   formatting->Advise(&sink, 0);
//   formatting->SetBold(true, FMM_ALL);
//   EXPECT_EQ(sink.Take(), (Testing::TMasks{ FF_BOLD }));
#pragma once

#include <gtest/gtest.h>

#include <utility>
#include <vector>

namespace Testing {

using TMasks = std::vector<unsigned>;

template<class TNotification, class TSender>
class CMaskSink : public TNotification {
public:
    void NotifyBeforeChange(TSender*, unsigned fields) override { before.push_back(fields); }
    void NotifyAfterChange(TSender*, unsigned fields) override { after.push_back(fields); }

    // The masks since the last call, each of which was told before and after its change.
    TMasks Take()
    {
        EXPECT_EQ(before, after);
        before.clear();
        return std::exchange(after, {});
    }

private:
    TMasks before;
    TMasks after;
};

} // namespace Testing
