/*
 * Plays the parts of the city that a test has to start by hand: buildings with their unlocking and
 * tutorials, and the dialogs of the characters. A test calls StartInCity, then OpenShowcase, which
 * replaces the city with the CityExtras location; the building tests then call WireBuildings
 * before they touch a building. After that they call the screen's methods directly and compare the
 * save, the visible objects and sometimes the log.
 */
#include "meta/city/buildings/Building.h"
#include "meta/events/SpecialEventsController.h"
#include "play/city/CityPlayTest.h"

namespace city {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// What no flow starts, in the showcase city: buildings, the intro and the dialog after a date.
class CityExtrasTest : public CityPlayTest {
protected:
    // The location is loaded from the ScreenClosed handler, so the handler has to be added before
    // Close. A failed ASSERT leaves this helper but not the calling test.
    static void OpenShowcase() {
        Screen().ScreenClosed.Add([] { LocationSelector::LoadLocation("CityExtras", {}); });
        Screen().Close();
        ASSERT_TRUE(Fingers::Sees("Map/Club"));
        Fingers::Wait(0.5f);
    }
    static void WireBuildings() {
        CityMap& map = Screen().Map();
        for (Building* building : engine::FindAll<Building>()) {
            building->Initialize(*events::SpecialEventsController::Instance(), map.Surface());
            // Without this subscription the map would not hear that the player enters a building.
            building->EnteredTo.Add(&map, &CityMap::OnEnteredToBuilding);
        }
    }
    /// Taps through a conversation, and gives its number of lines.
    static int Listen(const std::string& picture, const bool& isOver) {
        int lines = 0;
        // isOver is a reference to the caller's flag, which the dialog's callback sets while this
        // loop runs. The limit of nine ends the loop if the conversation never does.
        for (; !isOver && lines < 9 && Fingers::Sees("Conversations/Bubble", 5); ++lines) {
            Fingers::Wait(1.5f);
            Fingers::Picture(picture + " " + std::to_string(lines + 1));
            Fingers::Back();
            Fingers::Wait(0.5f);
        }
        return lines;
    }
};

TEST_F(CityExtrasTest, ABuildingUnlocksWhenDueAndLeadsIntoItsLevel) {
    // The common save has two completed levels and the start count is 1, so 2 - 1 = 1 level
    // counts. That is enough for the club, which needs 1, but not for the home, which needs 2.
    StartInCity(
        R"({ "_specialEventsSettings": { "_eventsSettings": [{ "_id": "winter_cabin" }] }, "_buildingsSettings": [
                       { "_id": "home", "_completedLevelsCountToUnlock": 2 },
                       { "_id": "club", "_completedLevelsCountToUnlock": 1, "_isTutorialAvailable": true,
                         "_specialEventId": "winter_cabin", "_unlockLevelId": ")" +
            LevelId(2) + R"(" }] })",
        R"({ "_completedLevelsStartCountForBuildings": 1, "ProposedEvents": ["winter_cabin"] })");
    OpenShowcase();
    WireBuildings();
    EXPECT_FALSE(Fingers::Find("BuildingButton"));
    Screen().UnlockBuildingsIfNeeded();
    EXPECT_THAT(Save().UnlockedBuildings, ElementsAre("club")) << "only one level counts so far";
    Screen().ShowTutorialIfNeeded();
    Fingers::Wait(2);
    Fingers::Picture("city/building tutorial");
    EXPECT_TRUE(Fingers::Find("BuildingButton/Button/Badge"));

    // The badge stands for the proposed event, so it has to go once the event is completed and the
    // controller has moved on.
    Save().CompletedEvents.insert("winter_cabin");
    events::SpecialEventsController::Instance()->UnlockNextSpecialEventIfNeededAndPossible();
    EXPECT_FALSE(Fingers::Find("BuildingButton/Button/Badge"));
    game::Tap("BuildingButton");
    ASSERT_TRUE(IsLevelStarted());
    // Indices start at 0, so this is the third main level, the one named as the club's
    // _unlockLevelId.
    EXPECT_EQ(Save().LevelName, LevelId(2));
    EXPECT_FALSE(Save().Tutorials().TapToBuilding);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityExtrasTest, AnEventBuildingsTutorialGoesBeforeThePlainOne) {
    StartInCity(R"({ "_buildingsSettings": [{ "_id": "home" }, { "_id": "club" }] })",
                R"({ "UnlockedBuildings": ["home", "club"] })");
    OpenShowcase();
    WireBuildings();
    // The plain tutorial is added first on purpose of the check: a single dismissal must still end
    // the event one and leave the plain one waiting.
    ASSERT_TRUE(Screen().TryAddBuildingTutorial(Screen().Map().FindBuilding("home")));
    ASSERT_TRUE(Screen().TryAddEventBuildingTutorial(Screen().Map().FindBuilding("club")));
    Screen().ShowTutorialIfNeeded();
    Screen().DismissTutorialIfNeeded();
    EXPECT_FALSE(Save().Tutorials().SpecialEventTapToBuilding);
    EXPECT_TRUE(Save().Tutorials().TapToBuilding);
}

TEST_F(CityExtrasTest, ABuildingUnlockedEarlierShowsItsButtonAtOnce) {
    StartInCity(R"({ "_buildingsSettings": [{ "_id": "home" }] })", R"({ "UnlockedBuildings": ["home"] })");
    OpenShowcase();
    // UnlockBuildingsIfNeeded is not called here; the entry in the save's UnlockedBuildings has to
    // be enough for the button.
    WireBuildings();
    Screen().Map().HideAllButtons(false);
    Screen().Map().SnapTo(&Screen().Map().FindBuilding("home")->GetTransform(), false);
    Fingers::Wait(0.5f);
    Fingers::Picture("city/home building");
    game::Tap("HomeBuildingButton");
    EXPECT_TRUE(game::SeesHome());
}

TEST_F(CityExtrasTest, TheIntroEndsAtThePlayButton) {
    StartInCity("{}", R"({ "LevelNumber": 1, "_tutorials": { "TapToStart": true } })");
    OpenShowcase();
    EXPECT_FALSE(Fingers::Find("Buttons/Play") || Fingers::Find("Buttons/Album"));
    bool isOver = false;
    Screen().ShowCharactersDialogIfNeeded([&] { isOver = true; });
    EXPECT_EQ(Listen("city/intro", isOver), 2);
    EXPECT_TRUE(isOver);
    Fingers::Picture("city/play tutorial");
    game::Tap("Buttons/Play");
    EXPECT_TRUE(Fingers::Sees("Default/Start"));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityExtrasTest, ADateIsTalkedOverOnce) {
    StartInCity(R"({ "_datingLevels": [{ "level": "date", "datingType": 2, "_conversation": { "_messages": [
                       { "_source": 3, "_text": "city_intro_1_key" }, { "_source": 1, "_text": "city_intro_2_key" }] } }] })",
                R"({ "PartnerID": "leo" })");
    OpenShowcase();
    // The conversation belongs to the level "date" of the config, so that level has to be the last
    // completed one before the dialog is asked for.
    Save().LastCompletedLevel = "date";
    // Kept to show that the conversation puts the screen back to the order it had before.
    const int order = Screen().Order();
    bool isOver = false;
    Screen().ShowCharactersDialogIfNeeded([&] { isOver = true; });
    EXPECT_EQ(Listen("city/dialog", isOver), 2);
    EXPECT_TRUE(isOver);
    EXPECT_EQ(Screen().Order(), order);

    // The flag is reset and no time passes before the check, so the callback has to run inside the
    // second call.
    isOver = false;
    Screen().ShowCharactersDialogIfNeeded([&] { isOver = true; });
    EXPECT_TRUE(isOver) << "at once";
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace

}  // namespace city
