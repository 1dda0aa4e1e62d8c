/*
 * Feeds an AdaptiveQuality runs of equal frame times against a thirtieth of a second and checks
 * its answer after each; one object carries its state throughout, so the order matters.
 */
#include "engine/render/Quality.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(AdaptiveQualityTest, FollowsWhatLasts) {
    AdaptiveQuality quality(1 / 30.0f);
    auto take = [&quality](int frames, float seconds) {
        for (int i = 0; i < frames; ++i) quality.Took(seconds);
        return quality.IsNeeded();
    };
    EXPECT_FALSE(take(100, 0.03f));
    EXPECT_FALSE(take(4, 0.2f));  // a stutter
    EXPECT_FALSE(take(1, 0.01f));
    EXPECT_FALSE(take(4, 0.2f));
    // With the four slow frames above, eight in a row are now over the limit.
    EXPECT_TRUE(take(4, 0.05f));
    EXPECT_TRUE(take(1000, 0.02f));  // complete ones would take too long again
    EXPECT_TRUE(take(100, 0.004f));
    EXPECT_TRUE(take(1, 0.02f));
    EXPECT_TRUE(take(100, 0.004f));
    EXPECT_FALSE(take(100, 0.004f));
}

}  // namespace
}  // namespace engine
