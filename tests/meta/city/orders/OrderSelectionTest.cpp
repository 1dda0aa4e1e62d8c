/*
 * Checks which levels the city offers as orders, who brings them, where they stand on the map, and
 * which one the play button starts. Each scenario lays its settings over a common base, loads a
 * save, builds a town and runs the selection, which reads the saved orders and writes its result
 * back to the save. A second visit therefore starts from what the first one stored. The play
 * button's choice is tested on the orders of such a visit.
 */
#include "meta/city/orders/OrderSelection.h"

#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/data/CityData.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/map/MapObject.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace city {

namespace {

using game::GameSaveData;
using game::GameSettings;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// Five main levels, two of each other kind, and a town of five houses and one sorting shop.
class OrderSelectionTest : public ProgramTest {
protected:
    /// Both arguments are JSON.
    void Begin(const std::string& settings, const std::string& save) {
        Start();
        GameSaveData::Open();
        // The base gives one place for an order and a start of 99 for both side queues. They stay
        // out of the way until a scenario lowers that number.
        engine::MergeRecord(GameSettings::Instance(), engine::ReadJson(R"({
            "_mainLevels": [{"_id": "m1"}, {"_id": "m2"}, {"_id": "m3"}, {"_id": "m4", "_category": 4}, {"_id": "m5", "_category": 4}],
            "_sortingLevels": [{"_id": "s1", "_type": 5}, {"_id": "s2", "_type": 5}],
            "_vipLevels": [{"_id": "v1", "_type": 1}, {"_id": "v2", "_type": 1}],
            "_levelsExcludedFromReplay": [], "_citySettings": {"_pinsCount": [1]},
            "_sortingLevelsStart": 99, "_sortingLevelsRecharge": 3, "_vipLevelsStart": 99, "_vipLevelsRecharge": 3})"));
        // Comes after the base so that the scenario wins. A list given here replaces the one in
        // the base: an empty list of main levels really leaves none.
        engine::MergeRecord(GameSettings::Instance(), engine::ReadJson(settings));
        // Has to follow both merges, as the lookup by id is made from the lists as they are at
        // this moment.
        GameSettings::Instance().InitializeLevelDictionaries();
        engine::LoadRecord(Save(), engine::ReadJson(save));
        // The shop takes sorting levels, and the five houses are there for the others. A scenario
        // thus has six places on the map at most.
        map = engine::MakeDescribed(R"({ "CityMap": { "MapObjects": ["a", "b", "c", "d", "e", "shop"] }, "children": [
            { "name": "a", "city::MapObject": { "Id": "a" } }, { "name": "b", "city::MapObject": { "Id": "b" } },
            { "name": "c", "city::MapObject": { "Id": "c" } }, { "name": "d", "city::MapObject": { "Id": "d" } },
            { "name": "e", "city::MapObject": { "Id": "e" } },
            { "name": "shop", "city::MapObject": { "Id": "shop", "LevelTypes": ["Sorting"] } } ] })")
                  .Get<CityMap>();
    }
    /// The ordered levels, in order.
    std::string Visit(std::set<std::string> damaged = {}) {
        // Takes the orders of an earlier visit off the map, so that the selection puts them there
        // anew.
        map->ResetMapObjects();
        orders = OrderSelection(GameSettings::Instance(), Save(), *map, std::move(damaged)).Run();
        std::string levels;
        for (const auto& order : orders) levels += (levels.empty() ? "" : " ") + order->Level()->Id;
        return levels;
    }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }

    CityMap* map = nullptr;
    Orders orders;
};

TEST_F(OrderSelectionTest, FillsThePlacesByTheQueuesRules) {
    // The number of places is read by level number, counting from 1, and the last entry serves all
    // later levels: level 2 gives two places and level 9 gives three. Saved orders come first and
    // in their saved order, free places are filled after them, and two saved orders stay even
    // where there is one place.
    const char* threePlaces = R"({"_citySettings": {"_pinsCount": [1, 2, 3]}})";
    // A side queue opens at level 3 and then rests for three levels after its last order. At level
    // 5 with the last sorting order at 3 only two have passed, so none is added; the same holds
    // for the VIP queue at level 6 after 4. A saved side order is kept regardless.
    const char* sideQueues = R"({"_sortingLevelsStart": 3, "_vipLevelsStart": 3})";
    // With all main levels done, one is played again. While both m1 and m4 are allowed the choice
    // falls on m4, and m1 returns only when the other four are excluded.
    const char* allMainDone = R"({"_completedLevels": ["m1", "m2", "m3", "m4", "m5"]})";
    const struct {
        const char *Settings, *Save, *Levels;
    } cases[] = {
        {threePlaces, R"({"LevelNumber": 2, "_completedLevels": ["m1"]})", "m2 m3"},
        {threePlaces, R"({"LevelNumber": 9, "_cityData": {"_orders": [{"LevelId": "m4"}, {"LevelId": "m2"}]}})",
         "m4 m2 m1"},
        {"{}", R"({"_cityData": {"_orders": [{"LevelId": "m4"}, {"LevelId": "m2"}]}})", "m4 m2"},
        {"{}", R"({"_completedLevels": ["m1"], "_cityData": {"_orders": [{"LevelId": "m1"}]}})", "m2"},
        // Start and recharge of the side queues.
        {sideQueues, R"({"LevelNumber": 2})", "m1"},
        {sideQueues, R"({"LevelNumber": 3})", "m1 s1 v1"},
        {sideQueues, R"({"LevelNumber": 5, "LastSortingLevelNumberInGeneralOrder": 3, "_completedLevels": ["v1"]})",
         "m1 v2"},
        {sideQueues,
         R"({"LevelNumber": 6, "LastVipLevelNumberInGeneralOrder": 4, "_cityData": {"_orders": [{"LevelId": "s2"}]}})",
         "s2 m1"},
        // There is always something to play.
        {R"({"_levelsExcludedFromReplay": ["m2", "m3", "m5"]})", allMainDone, "m4"},
        {R"({"_levelsExcludedFromReplay": ["m2", "m3", "m4", "m5"]})", allMainDone, "m1"},
        {R"({"_citySettings": {"_pinsCount": []}})", "{}", "m1"},
        {R"({"_mainLevels": []})", "{}", "s1"},
        {R"({"_mainLevels": [], "_sortingLevels": [], "_vipLevels": []})", "{}", ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.Settings) + " " + one.Save);
        Begin(one.Settings, one.Save);
        EXPECT_EQ(Visit(), one.Levels);
        // Each order must have a map object of its own; two on the same one would make this count
        // smaller.
        EXPECT_EQ(map->GetMapObjectsWithOrder().size(), orders.size());
        // The second run reads the orders that the first one saved. It must neither add to them
        // nor shuffle them.
        EXPECT_EQ(Visit(), one.Levels) << "at the next visit";
    }
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(OrderSelectionTest, ALevelThatFailedToLoadMakesRoomForTheNext) {
    Begin("{}", R"({"_cityData": {"_orders": [{"LevelId": "m1"}]}})");
    // The saved order would normally be kept. Its level is reported as damaged, so the order is
    // given up and its place goes to the next main level.
    EXPECT_EQ(Visit({"m1"}), "m2");
}

TEST_F(OrderSelectionTest, CustomersFitTheirOrdersAndStayWithThem) {
    // Four main orders, one sorting and one VIP order fill all six map objects, so a house given
    // twice couldn't go unnoticed.
    Begin(R"({"_citySettings": {"_pinsCount": [4]}, "_sortingLevelsStart": 0, "_vipLevelsStart": 0})",
          R"({"LevelNumber": 3, "_completedLevels": ["m1"]})");
    ASSERT_EQ(Visit(), "m2 m3 m4 m5 s1 v1");
    // Kept aside because the next visit replaces the orders.
    const Orders first = orders;
    EXPECT_EQ(first[2]->CustomerId(), "chloe") << "the first school";
    EXPECT_EQ(first[4]->CustomerId(), "jess");
    EXPECT_EQ(first[4]->MapObjectId, "shop");
    EXPECT_EQ(first[5]->CustomerId(), "aiden");
    std::set<std::string> customers;
    Visit();
    for (std::size_t i = 0; i < first.size(); ++i) {
        customers.insert(first[i]->CustomerId());
        EXPECT_EQ(orders[i]->CustomerId(), first[i]->CustomerId());
        EXPECT_EQ(orders[i]->MapObjectId, first[i]->MapObjectId);
    }
    // A set drops repeats, so equal sizes mean that no customer brings two orders.
    EXPECT_EQ(customers.size(), first.size());
}

TEST_F(OrderSelectionTest, SavedOrdersOutliveWhatHasLeftTheGame) {
    // The first order names a level that no longer exists and is dropped. The second has a valid
    // level but an unknown customer and place, so it stays and gets new ones. The other four
    // occupy houses a to d.
    Begin("{}", R"({"_cityData": {"_orders": [
        {"LevelId": "gone"}, {"LevelId": "m1", "CustomerId": "nobody", "MapObjectId": "demolished"},
        {"LevelId": "m2", "MapObjectId": "a"}, {"LevelId": "m3", "MapObjectId": "b"},
        {"LevelId": "m4", "MapObjectId": "c"}, {"LevelId": "m5", "MapObjectId": "d"}]}})");
    EXPECT_EQ(Visit(), "m1 m2 m3 m4 m5");
    // First in the save now, since the order before it was removed there too and not only left out
    // of the result.
    const OrderData& moved = Save().CityData()->Orders.front();
    EXPECT_EQ(moved.MapObjectId, "e") << "the only house that no saved order names";
    EXPECT_NE(moved.CustomerId, "nobody");
    // One message for the lost level and one for the lost customer, in this order. Moving to
    // another house is done silently.
    EXPECT_THAT(logged, ElementsAre(HasSubstr("LevelId = gone"), HasSubstr("nobody")));
}

TEST_F(OrderSelectionTest, ThePlayButtonPrefersTheLevelInProgressThenSorting) {
    Begin(R"({"_sortingLevelsStart": 0, "_vipLevelsStart": 0})", R"({"LevelNumber": 3})");
    ASSERT_EQ(Visit(), "m1 s1 v1");
    GameSettings& settings = GameSettings::Instance();
    // Reads the settings and the save at each call, so the lines below change one value at a time
    // and ask again.
    const auto chosen = [&] { return ChooseOrderToPlay(orders, settings, Save())->Level()->Id; };
    // The save is at level 3, so a limit of 4 is not reached yet and the main level is chosen.
    // With the limit at 3 sorting takes precedence.
    settings.PlaySortingAfterLevel = 4;
    EXPECT_EQ(chosen(), "m1");
    settings.PlaySortingAfterLevel = 3;
    EXPECT_EQ(chosen(), "s1");
    Save().LevelType = game::LevelType::Sorting;
    EXPECT_EQ(chosen(), "m1") << "not two in a row";
    // A level in progress goes before everything else, even a VIP level, which the button doesn't
    // pick by itself.
    Save().CurrentLevel()->LevelSceneName = "v1";
    EXPECT_EQ(chosen(), "v1");
    Save().CurrentLevel()->Clear();
    // Only the VIP order is offered here and nothing is in progress, so the result is null.
    // Callers have to allow for that.
    EXPECT_FALSE(ChooseOrderToPlay({orders.back()}, settings, Save()));
    Save().LevelName = "v1";
    EXPECT_EQ(chosen(), "v1") << "paid for, and not loaded yet";
}

}  // namespace

}  // namespace city
