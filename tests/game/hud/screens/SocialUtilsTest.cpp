/*
 * Checks that TrimSocialID drops a leading T:_ and that TrimShortSocialID also cuts what is left
 * to ten characters.
 */
#include "game/hud/screens/SocialUtils.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(SocialUtilsTest, PlayersSeeTheBeginningOfTheirId) {
    // The mark counts just at the start: aT:_ stays whole, while T:_ alone leaves an empty id.
    struct {
        const char *id, *whole, *shown;
    } cases[] = {{"T:_abcdefghijkl", "abcdefghijkl", "abcdefghij"},
                 {"T:_abcdefghij", "abcdefghij", "abcdefghij"},
                 {"T:_", "", ""},
                 {"abcdefghij", "abcdefghij", "abcdefghij"},
                 {"abcdefghijk", "abcdefghijk", "abcdefghij"},
                 {"aT:_", "aT:_", "aT:_"}};
    for (const auto& [id, whole, shown] : cases) {
        EXPECT_EQ(SocialUtils::TrimSocialID(id), whole) << id;
        EXPECT_EQ(SocialUtils::TrimShortSocialID(id), shown) << id;
    }
}

}  // namespace
}  // namespace game
