/*
 * Checks two rules behind gifts on plain values: which planned item a player gets next, and where
 * the cells of a circular reel stand for a given offset.
 */
#include "game/economy/gifts/GiftRules.h"

#include "game/core/data/GameSettings.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Guid;
using testing::ElementsAre;

using GiftRulesTest = ProgramTest;

// Works for one digit only, as a longer number would make the last group too long for a Guid.
std::string IdText(int number) { return "00000000-0000-0000-0000-00000000000" + std::to_string(number); }
Guid Id(int number) { return Guid::Parse(IdText(number)); }

TEST_F(GiftRulesTest, PlannedItemsComeFromTheActiveZoneDownwards) {
    GameSettings& settings = GameSettings::Instance();
    // Zone 1 is searched in list order before zone 0, and zone 2 lies above it and is left alone.
    // The mistyped row is passed over. Premium players get the premium list first, here Id(5), and
    // then the usual one.
    settings.PredefinedZoneStuff = {{0, IdText(1)}, {1, "mistyped"}, {1, IdText(2)}, {1, IdText(3)}, {2, IdText(4)}};
    settings.PredefinedZonePremiumStuff = {{0, IdText(5)}};
    const struct {
        int zone;
        bool isPremium;
        std::set<Guid> collected;
        std::optional<Guid> next;
    } cases[] = {
        {1, false, {}, Id(2)},
        {1, false, {Id(2)}, Id(3)},
        {1, false, {Id(2), Id(3)}, Id(1)},
        {1, false, {Id(1), Id(2), Id(3)}, std::nullopt},
        {1, true, {}, Id(5)},
        {1, true, {Id(5)}, Id(2)},
        {-1, true, {}, std::nullopt},
    };
    for (const auto& c : cases)
        EXPECT_EQ(GiftRules::NextPredefinedItem(settings, c.collected, c.zone, c.isPremium), c.next) << &c - cases;
}

TEST_F(GiftRulesTest, TheReelIsARingAroundItsCurrentCell) {
    // A cell stands at its index times the width minus the offset, wrapped around a ring of 9 *
    // 300 = 2700. Cell 7 gives 2100 + 8850 = 10950, less 4 * 2700, which is 150. Cell 6 is equally
    // near at -150, and the tie goes to cell 7.
    const GiftRules::ReelLayout spinning = GiftRules::LayOutReel(9, 300, -8850);
    EXPECT_EQ(spinning.CurrentIndex, 7);
    EXPECT_THAT(spinning.Positions, ElementsAre(750, 1050, 1350, -1050, -750, -450, -150, 150, 450));

    const GiftRules::ReelLayout landed = GiftRules::LayOutReel(4, 360, 3 * 360);
    EXPECT_EQ(landed.CurrentIndex, 3);
    EXPECT_THAT(landed.Positions, ElementsAre(360, -720, -360, 0));
    EXPECT_THAT(GiftRules::LayOutReel(0, 300, 50).Positions, testing::IsEmpty());
}

}  // namespace
}  // namespace game
