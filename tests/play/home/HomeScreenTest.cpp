/*
 * Plays the home screen as a finger would: a test brings the story to a chosen point, usually just
 * before a named step, taps pins and buttons by their paths in the scene, lets time pass, and then
 * reads the save, the camera or the objects on screen. Wait lets a fixed time go by, while
 * WaitUntil and PlayUntil report whether their condition came true, so their result has to be
 * checked. What one part of a test spends or unlocks carries over to its next part. Bursts of taps
 * and early presses of Back check that surplus input neither leaves the home nor pays twice.
 */
#include "engine/render/Screen.h"
#include "game/hud/screens/NewHomePopupScreen.h"
#include "game/hud/screens/SettingsScreen.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/characters/ChooseCharacterScreen.h"
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"
#include "meta/home/screen/MapMissionButton.h"
#include "meta/home/screen/ShadedHint.h"
#include "meta/home/screen/StarsTutorialScreen.h"
#include "play/home/StoryPlayer.h"
#include "ui/localization/LocalizationService.h"

namespace home {
namespace {

using game::Currency;
using testing::IsEmpty;

class HomeScreenTest : public StoryPlayer {
protected:
    // Compares by localization key, so a check holds in whatever language the game runs. An object
    // that isn't there gives an empty string, which fails a comparison with a key instead of
    // crashing; an object that is there must carry a LocalizedTextModule.
    static std::string KeyOf(const char* path) {
        const engine::SceneObject* text = Fingers::Find(path);
        return text ? text->Get<ui::LocalizedTextModule>()->Key() : "";
    }
    // A failed ASSERT returns from this function alone. The calling test is marked as failed but
    // carries on with its next line.
    static void Tap(const char* path) {
        ASSERT_TRUE(Fingers::Find(path)) << path;
        Fingers::Tap(*Fingers::Find(path));
    }
    // Leaving the home shows itself as a running level, so this also tells whether a press of Back
    // went too far.
    static bool HasLeft() { return game::GameManager::Instance()->IsLevelRunning(); }
};

TEST_F(HomeScreenTest, TooFewStarsOrGemsCostNothingAndPointToThePlayButton) {
    StartBefore("h1-living/sofa");
    Save().Set(Currency::Stars, 0, "test");
    TapPin("h1-living/sofa");
    Wait(1.5f);
    Picture("screen/not enough stars");
    EXPECT_EQ(KeyOf("Home/Toast/Words"), "not_enough_stars");
    EXPECT_TRUE(Fingers::Find("Tutorials/Hand"));
    EXPECT_FALSE(Map().GetObject("h1-living/sofa")->IsUnlocked());
    // With the 1.5 seconds above this makes about 5.1 seconds since the tap, by which time the
    // hand must have gone by itself.
    Wait(3.6f);
    EXPECT_FALSE(Fingers::Find("Tutorials/Hand"));

    // Enough stars for the pin but too few gems for the sofa: the unlock succeeds and the purchase
    // after it is what fails.
    Save().Set(Currency::Stars, 3, "test");
    Save().Set(Currency::Gems, 1, "test");
    TapPin("h1-living/sofa");
    TapPin("h1-living/sofa");
    ASSERT_TRUE(PlayUntil([] { return KeyOf("Home/Toast/Words") == "not_enough_money"; }, 5));
    Fingers::Back();
    Wait(2);
    EXPECT_TRUE(IsSettled()) << "the second tap has queued no second visit to the shop";
    EXPECT_TRUE(Fingers::Find("Tutorials/Hand"));
    // 3 - 1 = 2: the pin was paid for once although it was tapped twice, and the refused purchase
    // left the single gem alone.
    EXPECT_EQ(Save().Get(Currency::Stars), 2);
    EXPECT_EQ(Save().Get(Currency::Gems), 1);
}

TEST_F(HomeScreenTest, BackLeavesDuringTheUnlockAnimationButNotDuringAScene) {
    StartBefore("h1-living/lamp");
    TapPin("h1-living/lamp");
    // Back comes straight after the tap, while the unlock animation is still running, and has to
    // lead into a level.
    Fingers::Back();
    ASSERT_TRUE(WaitUntil(HasLeft));
    Wait(2);

    // The visit was cut short after the star was spent, so the story must take up the lamp's scene
    // on the next visit without asking for the pin again. The balance of 99 shows that one star
    // was taken and not two.
    ASSERT_TRUE(PlayUntil([] { return HomeScreen::Find() && Line() == "story_lamp_1"; }));
    EXPECT_EQ(Save().Get(Currency::Stars), 99);
    ASSERT_TRUE(PlayUntil([] { return Fingers::Find("RepairPanel/Safe/Window"); }));
    Wait(0.5f);
    Fingers::Back();  // closes the panel
    // This second press arrives while the scene is winding up, when Back must do nothing; the
    // extra second below gives a wrongly started level time to show.
    Fingers::Back();
    ASSERT_TRUE(WaitUntil(IsSettled));
    Wait(1);
    ASSERT_FALSE(HasLeft());

    TapPin("h1-living/lamp");
    EXPECT_TRUE(WaitUntil([] { return Fingers::Find("RepairPanel/Safe/Window"); }, 10)) << "without talking again";
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(HomeScreenTest, TheMapIsDraggedBetweenScenesAndTheSettingsLeadOutExceptDuringAnArrival) {
    StartBefore("H02_PartnerPinProposal");
    // Gives the distance the camera travelled during one drag of 400 pixels to the left. A result
    // near 0 means that the map ignored the finger.
    const auto drag = [] {
        const engine::Vector3 before = Map().Camera()->GetTransform().Position();
        Fingers::Drag({800, 1200}, {400, 1200});
        return Distance(before, Map().Camera()->GetTransform().Position());
    };
    // Opens the settings, notes whether they offer the button that leads out, and closes them
    // again, so that it can be called repeatedly from the home.
    const auto settingsLeadOut = [] {
        Tap("Corner/Settings");
        Wait(1);
        EXPECT_TRUE(ui::UIScreenLayout::FindScreen<game::SettingsScreen>());
        const bool hasButton = Fingers::Find("Safe/Panel/Level/Home") != nullptr;
        Fingers::Back();
        Wait(1);
        return hasButton;
    };
    EXPECT_TRUE(settingsLeadOut());
    EXPECT_GT(drag(), 3);

    Map().SnapTo(People().Player(), false);
    // From here on the arrival scene has the camera. The same two probes that succeeded above must
    // now fail; the limit of 0.1 leaves room for a slight drift of the camera itself.
    ASSERT_TRUE(PlayUntil([] { return People().Taxi().Owner().IsActive(); }));
    Wait(1);
    EXPECT_LT(drag(), 0.1f);
    EXPECT_FALSE(settingsLeadOut());
}

TEST_F(HomeScreenTest, FitsOtherScreensAndLanguages) {
    struct Phone {
        const char *Name, *Language;
        int Width, Height;
        engine::Rect SafeArea;
    };
    StartBefore("h1-living/lamp");
    TapPin("h1-living/lamp");
    // This one talk serves both phones below, so nothing in the loop may move it on. The screens
    // opened over it are closed again before the next look.
    ASSERT_TRUE(WaitUntil([] { return !Line().empty(); }));
    // The tall phone keeps a strip free at both ends of its height, while the tablet may use its
    // whole surface. Between them they also cover a long Cyrillic text and a language written from
    // right to left.
    for (const Phone& phone :
         {Phone{"tall", "ru-RU", 720, 1600, {0, 40, 720, 1490}}, Phone{"tablet", "ar", 960, 1280, {0, 0, 960, 1280}}}) {
        engine::Screen::SetSize(phone.Width, phone.Height, phone.SafeArea);
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(phone.Language));
        // Waits for the new size and language to settle, takes the picture, and then turns the
        // corners of each element into screen coordinates. Testing corners rather than centers
        // catches an element that is merely cut off at one edge.
        const auto look = [&](const std::string& what, std::initializer_list<const char*> paths) {
            Wait(4);
            Picture("screen/" + std::string(phone.Name) + " " + what);
            for (const char* path : paths) {
                const engine::RectTransform& rect = engine::RectOf(Fingers::Find(path)->GetTransform());
                const engine::Camera& camera = game::GameManager::Instance()->UiCamera();
                for (const engine::Vector3& corner : rect.WorldCorners())
                    EXPECT_TRUE(phone.SafeArea.Contains(camera.WorldToScreen(corner).XY()))
                        << phone.Name << " " << path;
            }
        };
        look("talk", {"Bubble/Fitter/Box", "LevelBar", "Home/Play"});
        StarsTutorialScreen::Show();
        look("stars", {"StarsTutorial/Tidy", "StarsTutorial/Close"});
        ui::UIScreenLayout::FindScreen<StarsTutorialScreen>()->Close();
        ChooseCharacterScreen::Show();
        look("choose", {"ChoosePartner/Name", "ChoosePartner/Left", "ChoosePartner/Choose"});
        Tap("ChoosePartner/Choose");
    }
}

TEST_F(HomeScreenTest, QuickTapsThroughATalkNeitherStartALevelNorZoom) {
    StartBefore("h1-kitchen/counter");
    const float zoom = Map().Zoom();
    // The place is noted before the talk starts, so the taps can go on hitting it whatever is
    // shown there later.
    const engine::Vector2 play = Fingers::PlaceOf(*Fingers::Find("Home/Play"));
    // The first place would start a level if a tap slipped through. The second lies 700 pixels
    // away from the button, where two quick taps on the map would zoom.
    for (const engine::Vector2 place : {play, play + engine::Vector2{0, 700}}) {
        ASSERT_TRUE(PlayUntil([] { return !Line().empty(); }));
        while (!Line().empty()) Fingers::Tap(place);
        // The loop above stops with the tap that ends the talk. These six are the surplus of a
        // player who keeps on tapping, and they must be swallowed too.
        for (int tap = 0; tap < 6; ++tap) Fingers::Tap(place);
        Wait(1);
        EXPECT_FALSE(HasLeft());
        EXPECT_NEAR(Map().Zoom(), zoom, 0.01f);
    }
}

TEST_F(HomeScreenTest, TheViewStaysWhereItIsWhileTheResidentsWalkAbout) {
    StartBefore("h1-living/sofa");
    const engine::Vector3 view = Map().Camera()->GetTransform().Position();
    // Sets the player walking at once, as idle walking might not begin within the three seconds.
    // The camera must not follow her.
    People().ForceToMovePlayer();
    Wait(3);
    EXPECT_LT(Distance(view, Map().Camera()->GetTransform().Position()), 0.1f);
}

TEST_F(HomeScreenTest, TheOffersAreHiddenDuringASceneAndComeBackHoweverItEnds) {
    StartBefore("h1-living/lamp");
    // The first round lets a scene end by itself, the second closes the home in the middle of the
    // next one. The check at the top of the second round covers the natural end, the one after the
    // loop covers the forced one.
    for (const bool leavesHalfway : {false, true}) {
        ASSERT_TRUE(Fingers::Find("Corner/Left") && Fingers::Find("Corner/Event"));
        ASSERT_TRUE(PlayUntil([] { return !Line().empty(); }));
        EXPECT_FALSE(Fingers::Find("Corner/Left") || Fingers::Find("Corner/Event"));
        if (leavesHalfway) HomeScreen::Find()->ForceClose();
        // After a forced close there is no home that could settle, so its absence has to count as
        // an end too.
        ASSERT_TRUE(PlayUntil([] { return !HomeScreen::Find() || IsSettled(); }));
    }
    Wait(0.3f);
    EXPECT_TRUE(Fingers::Find("Corner/Left") && Fingers::Find("Corner/Event"));
}

TEST_F(HomeScreenTest, AnEventThatOpensClosesTheHome) {
    StartBefore("h1-living/sofa");
    // Reports the opening directly to the controller, so no real event is needed.
    events::SpecialEventsController::Instance()->EventLocationStateChanged(
        events::SpecialEventLocation::State::Opening);
    EXPECT_TRUE(WaitUntil([] { return !HomeScreen::Find(); }, 2));
    EXPECT_FALSE(Fingers::Find("Edit/Button")) << "it does not stay behind in the HUD";
}

TEST_F(HomeScreenTest, ThePinTutorialShowsOnTwoVisitsOnly) {
    StartBefore("h1-living/sofa");
    Save().Tutorials().HomeTapToPin = true;
    // Each round is a new start of the game, so the number of times the tutorial was shown has to
    // come from the save and not from memory.
    for (const bool shows : {true, true, false}) {
        KillAndRestart();
        ASSERT_TRUE(WaitUntil(IsSettled));
        EXPECT_EQ(Fingers::Find("Tutorials/Shade") != nullptr, shows);
    }
}

TEST_F(HomeScreenTest, ASecondLookIsBoughtInEditModeWithoutMovingTheStory) {
    StartBefore("h1-living/walls");
    Tap("Edit/Button");
    Wait(0.5f);
    Picture("screen/edit mode");
    TapPin("h1-living/sofa");
    Wait(1);
    // Cards count from 0 and the skins' ids from 1, so Item-1 stands for h1-living/sofa/2. The
    // sofa is already finished here, and a second look for it must leave the current step at the
    // walls.
    Tap("Item-1/Face/Buy");
    ASSERT_TRUE(WaitUntil(IsSettled, 3));
    EXPECT_EQ(Data().GetObjectData("h1-living/sofa")->SelectedSkinId, "h1-living/sofa/2");
    EXPECT_EQ(Data().ExperiencePoints, 30);
    EXPECT_EQ(CurrentStep(), "h1-living/walls");
}

TEST_F(HomeScreenTest, PinsPassBehindTheButtonsOfTheHud) {
    StartBefore("h1-living/walls");
    Tap("Edit/Button");
    const engine::Vector2 brush = Fingers::PlaceOf(*Fingers::Find("Edit/Button"));
    // Looked up anew at each call, because the pin moves over the screen with the map.
    const auto pin = [] {
        return Fingers::PlaceOf(Map().GetObject("h1-living/sofa")->ButtonAnchor()->ButtonTransform()->Owner());
    };
    const engine::Vector2 from{1000, 1000};
    // Drags the map by exactly the gap between pin and brush. With the pin at (600, 900) and the
    // brush at (1000, 200) the finger would move by (400, -700), which carries the pin under the
    // brush.
    Fingers::Drag(from, from + brush - pin());
    // Without this the last check would also pass if the pin had ended up somewhere else.
    ASSERT_LT(Distance(pin(), brush), 20);
    Picture("screen/pin behind the brush");
    EXPECT_EQ(engine::EventSystem::HitAt(brush).Object->InParents<engine::Button>()->Name(), "Button");
}

TEST_F(HomeScreenTest, TheMissionButtonStandsForAPin) {
    StartBefore("h1-living/sofa");
    MapMissionButton& button = *HomeScreen::Find()->Owner().Below<MapMissionButton>(true);
    // The button has to know its object before it is shown. A tap on it then unlocks the sofa as a
    // tap on the pin would.
    button.SetMapObject(Map().GetObject("h1-living/sofa"));
    button.Show(true);
    Wait(0.5f);
    Picture("screen/mission button");
    Tap("Safe/Mission");
    EXPECT_TRUE(Map().GetObject("h1-living/sofa")->IsUnlocked());
}

TEST_F(HomeScreenTest, ALockedRoomIsExplainedBesideTheLevelBar) {
    StartBefore("h1-living/plants");
    Map().SnapTo(Map().GetZoneByID("h1-kitchen")->ButtonAnchor()->GetTransform().Position(), false);
    Wait(0.2f);
    Fingers::Tap(Map().GetZoneByID("h1-kitchen")->ButtonAnchor()->ButtonTransform()->Owner());
    Wait(0.6f);
    Picture("screen/locked room");
    EXPECT_EQ(KeyOf("ShadedHint/Words"), "unlock_rooms_key");
    // Back may close the hint but must not also leave the home.
    Fingers::Back();
    Wait(1);
    ASSERT_FALSE(HasLeft());
    ASSERT_FALSE(Fingers::Find("ShadedHint"));

    // A target where the text usually stands pushes the text aside; the hole outlasts the target.
    ShadedHint& hint = *HomeScreen::Find()->Owner().Below<ShadedHint>(true);
    engine::RectTransform& target = engine::RectTransform::New("Target", HomeScreen::Find()->Owner());
    target.SetAnchors({0.5f, 0.7f}, {0.5f, 0.7f});
    // Measured now, because the target is destroyed while the hint is still open. Corner 0 gives
    // the bottom edge and corner 2, used for the text below, the top edge.
    const float targetBottom = target.WorldCorners()[0].y;
    int closings = 0;
    hint.Show(target, true, "unlock_rooms_key", [&] { ++closings; });
    engine::DestroyNow(&target.Owner());
    Wait(0.5f);
    EXPECT_LT(engine::RectOf(Fingers::Find("ShadedHint/Words")->GetTransform()).WorldCorners()[2].y, targetBottom);
    Tap("ShadedHint");
    Wait(0.5f);
    // The tap has already closed the hint. Hiding it once more must not report a second closing,
    // so the count stays at 1.
    hint.Hide();
    EXPECT_EQ(closings, 1);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(HomeScreenTest, AMigratedPlayerIsWelcomedBeforeTheStoryBegins) {
    // A save that has data for home-01 but none for the current home is what brings up the
    // welcome.
    StartGame("{}", R"({"_homeData": [{"_id": "home-01"}]})");
    ASSERT_TRUE(WaitUntil(ui::UIScreenLayout::FindScreen<game::NewHomePopupScreen>));
    Wait(1);
    // A second later the story is still at rest, so no scene has started behind the popup; closing
    // it is what sets the arrival going.
    EXPECT_TRUE(IsSettled());
    ui::UIScreenLayout::FindScreen<game::NewHomePopupScreen>()->Close();
    EXPECT_TRUE(WaitUntil([] { return Line() == "story_arrival_1"; }));
}

TEST_F(HomeScreenTest, TapsHurryTheStarsTutorialButCannotCloseItUnread) {
    StartBefore("h1-living/sofa");
    bool isClosed = false;
    StarsTutorialScreen::Show({.Closed = [&] { isClosed = true; }});
    ASSERT_TRUE(Fingers::Sees("StarsTutorial/Tidy/Icon"));
    // Tap fails when the shade is gone, so a tutorial that closed under one of these taps is
    // noticed right here.
    for (int tap = 0; tap < 5; ++tap) Tap("StarsTutorial/Shade");
    Fingers::Wait(0.5f);
    EXPECT_TRUE(Fingers::Find("StarsTutorial/Close"));
    Fingers::Back();
    Fingers::Wait(0.5f);
    EXPECT_TRUE(isClosed);
    EXPECT_FALSE(HasLeft());
}

TEST_F(HomeScreenTest, ThePartnersAreLeafedThroughInACircle) {
    StartBefore("h1-living/sofa");
    std::string chosen;
    ChooseCharacterScreen::Show({.Closed = [&](const std::string& id) { chosen = id; }});
    ASSERT_TRUE(Fingers::Sees("ChoosePartner/Choose"));
    // Taps in the first moments after opening are ignored. Otherwise a player hurrying through the
    // talk would choose a partner without having seen one.
    for (int tap = 0; tap < 5; ++tap) Tap("ChoosePartner/Choose");
    Wait(1);
    EXPECT_EQ(chosen, "") << "these taps were meant for the talk before";
    // Right undoes the Left before it, so leo is the partner shown at the start; one more step to
    // the right gives noah.
    const std::pair<const char*, const char*> turns[] = {
        {"ChoosePartner/Left", "maya"}, {"ChoosePartner/Right", "leo"}, {"ChoosePartner/Right", "noah"}};
    for (const auto& [button, id] : turns) {
        Tap(button);
        Wait(1);
        Picture(std::string("screen/choose ") + id);
        EXPECT_EQ(KeyOf("ChoosePartner/Name"), std::string(id) + "_name_key");
        // The model of the partner shown before must be gone after the turn, or two would stand in
        // the same place.
        EXPECT_EQ(Fingers::Find("ChoosePartner")->AllBelow<city::CustomerController>().size(), 1u);
    }
    // Back has no effect here because a partner must be chosen: the button is still there for the
    // next tap, and the choice is still noah.
    Fingers::Back();
    Tap("ChoosePartner/Choose");
    Wait(1);
    EXPECT_EQ(chosen, "noah");
}

}  // namespace
}  // namespace home
