/*
 * Pins down the countdown text: a second is added before formatting, so 3599.5 s shows a full
 * hour, 25 hours lose their day, and a negative rest shows zero.
 */
#include "meta/events/EventViews.h"

#include <gtest/gtest.h>

namespace events {
namespace {

TEST(EventViewsTest, ACountdownAddsASecondAndDropsWholeDays) {
    const struct {
        double Seconds;
        const char* Text;
    } cases[] = {{45, "00:46"}, {30.2, "00:31"}, {3599.5, "01:00:00"}, {25 * 3600, "01:00:01"}, {-90, "00:00"}};
    for (const auto& one : cases)
        EXPECT_EQ(EventViews::FormatCountdown(engine::TimeSpan::FromSeconds(one.Seconds)), one.Text);
}

}  // namespace
}  // namespace events
