#include "meta/home/HomeUtils.h"

#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "support/ProgramTest.h"

namespace home {
namespace {

using game::Currency;
using game::GameSaveData;
using testing::ElementsAre;

TEST(HomeSettingsTest, PricesGrowBehindTheirLists) {
    const HomeSettings home{.MapObjectPrices = {10, 30},
                            .MapObjectPriceSteps = {{.Count = 2, .PriceStep = 5}, {.Count = 1, .PriceStep = 100}},
                            .SecondTier = 1.5f,
                            .ThirdTier = 2.05f,
                            .PinUnlockPrices = {1, 2},
                            .PinUnlockPriceSteps = {{.PriceStep = 1, .Period = 2}, {.PriceStep = 3, .Period = 1}}};
    const struct {
        int Index;
        std::array<int, 3> Gems;
        int Stars;
    } cases[] = {
        {0, {10, 16, 20}, 1},  // 15 and 20.5, in steps of 2
        {1, {30, 44, 62}, 2},    {2, {35, 52, 72}, 3},    {3, {40, 60, 82}, 3},
        {4, {140, 210, 288}, 6}, {5, {240, 360, 492}, 9},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Index);
        EXPECT_EQ(home.GetMapObjectPrices(one.Index), one.Gems);
        EXPECT_EQ(home.GetPinUnlockPrice(one.Index), one.Stars);
    }
}

class MigrationTest : public ProgramTest {
protected:
    MigrationTest() {
        GameSaveData::Open();
        Read(R"({ "_homeData": [{ "_id": "home-01", "_objectsData": {
                      "hall/lamp": { "IsUnlocked": true, "SelectedSkinId": "hall/lamp/1" },
                      "hall/rug": { "IsUnlocked": true, "SelectedSkinId": "hall/rug/3" },
                      "hall/door": { "IsUnlocked": true } } }] })");
        const HomeSettings first{
            .Id = "home-01",
            .MapObjectPrices = {10},
            .ThirdTier = 2,
            .PinUnlockPrices = {1, 2, 4},
            .Progression = {
                {.ObjectId = "hall/lamp"}, {.ActionId = "Cat"}, {.ObjectId = "hall/rug"}, {.ObjectId = "hall/door"}}};
        Homes() = {std::make_shared<HomeSettings>(first),
                   std::make_shared<HomeSettings>(HomeSettings{.Id = "home-02"})};
    }
    static void Read(const char* json) { engine::LoadRecord(Save(), engine::ReadJson(json), "test"); }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    static std::vector<std::shared_ptr<HomeSettings>>& Homes() { return game::GameSettings::Instance().HomeSettings; }
};

TEST_F(MigrationTest, ThePlayerGetsBackOnceWhatTheFirstHomeHasCost) {
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_EQ(Save().Get(Currency::Gems), 10 + 2 * 10);
    EXPECT_EQ(Save().Get(Currency::Stars), 1 + 4 + 4) << "a pin without a look counts, too";
    EXPECT_TRUE(Save().Tutorials().ShowNewHomePopup);
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_EQ(Save().Get(Currency::Gems), 30);
}

TEST_F(MigrationTest, WhoHasNoNewHomeOrIsThereAlreadyGetsNothing) {
    Homes().pop_back();
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_FALSE(Save().Home1WasMigratedToHome2) << "the new home may come later";
    Homes().push_back(std::make_shared<HomeSettings>(HomeSettings{.Id = "home-02"}));
    Save().GetHomeData("home-02", true);
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_EQ(Save().Get(Currency::Stars), 0);
}

}  // namespace
}  // namespace home
