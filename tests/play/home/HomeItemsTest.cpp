/*
 * Plays the home screen with taps and drags: gifts are taken out of boxes and set down in rooms,
 * and old things are packed away before the furniture goes. The shared base class turns world
 * points into pixels and moves the camera first, because a finger reaches only what is in view.
 * The tests start in mid-story, often from a save edited as text, and check the scene, the saved
 * data and the phone log. A restart or the closing of the home replaces the scene, so objects are
 * looked up again by path after it.
 */
#include "engine/physics/Collider.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/PhoneLog.h"
#include "game/economy/gifts/HomeScreenBox.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "play/DrawnColliders.h"
#include "play/home/StoryPlayer.h"

namespace home {

namespace {

using engine::Vector2;
using engine::Vector3;
using game::Stuff;
using testing::IsEmpty;

class HomeItemsTest : public StoryPlayer {
protected:
    static Vector2 PixelOf(const Vector3& point) { return Map().Camera()->WorldToScreen(point).XY(); }
    // The thing needs a collider, as its bounds give the point to tap.
    static Vector3 CenterOf(const engine::Component& thing) { return thing.Get<engine::Collider>()->Bounds().Center; }
    static void Tap(const engine::Component& thing) {
        Map().SnapTo(&thing, false);
        Fingers::Tap(PixelOf(CenterOf(thing)));
    }
    /// Puts the item's foot on the point.
    static void Carry(const Stuff& stuff, const Vector3& point) {
        const engine::Bounds bounds = stuff.GetVisibleBounds();
        // The camera goes halfway between the item and its goal, to have both ends of the drag in
        // view. The bounds are in world space, so they still hold after the move.
        Map().SnapTo((bounds.Center + point) / 2, false);
        const Vector2 lift{0, game::GameSettings::Instance().FingerStuffOffset};
        // The drag holds the item by its centre, so the goal is raised by half its height: with an
        // extent of 0.5, a foot at 0.07 means a centre at 0.57. The finger offset is then taken
        // off in pixels, since a carried item is shown that far from the finger.
        Fingers::Drag(PixelOf(bounds.Center), PixelOf(point + Vector3::Up * bounds.Extents().y) - lift, 0.1f);
        Wait(0.7f);
    }
    /// Interstitials begin after the rating prompt; from then on, every second item that is put down brings one.
    static void AllowInterstitials() {
        engine::DesktopPublisher::Current().HasShownRating = true;
        game::GameSettings::Instance().MinimumSnapsBeforeAds = 2;
    }
    static auto Interstitials(const std::string& placement) {
        // Counts whole log lines since the log began, so expected values are running totals and
        // not the number of new adverts.
        return std::ranges::count(engine::PhoneLog::Lines(), "Adverts.ShowInterstitial(\"" + placement + "\")");
    }
    /// Starts in the middle of the shipped story, after replacing a piece of that save.
    void StartEdited(const std::string& step, const std::string& from, const std::string& to,
                     const char* config = Rich) {
        std::string save = SaveBefore(step);
        // Only the first occurrence is replaced. The text must occur in the save, or else
        // replace() throws. Replacing "{" with "{" and a member that ends with a comma puts that
        // member at the front of the save.
        StartGame(config, save.replace(save.find(from), from.size(), to).c_str());
    }
};

// Gifts.

class GiftBoxAtHomeTest : public HomeItemsTest {
protected:
    /// Takes a globe that the player has won out of its box, and puts it there.
    Stuff& PlaceGlobe(const std::function<Vector3()>& point) {
        // The point comes as a function because it may depend on furniture that exists only after
        // this start.
        StartEdited("h1-living/lamp", "{", R"({"_collectedStuff": ["46ca51ef-6e02-46b3-92b0-3b1f3c207b88"],)");
        EXPECT_TRUE(WaitUntil(IsSettled));
        Wait(1);
        const engine::Ref box = Map().GetBoxToFocusOn();
        EXPECT_EQ(box->CurrentStuffCount(), 1);
        Picture("gifts/in the box");
        Tap(*box);
        Wait(1.5f);
        Picture("gifts/out of the box");
        Stuff& globe = *box->LastShownStuff();
        // The item is read from the box after the tap, which is what brings it out.
        Carry(globe, point());
        return globe;
    }
    static SkinnedMapObject& Sofa() { return dynamic_cast<SkinnedMapObject&>(*Map().GetObject("h1-living/sofa")); }
};

TEST_F(GiftBoxAtHomeTest, AGiftStaysOnTheTableUntilTheTableGoes) {
    const Vector3 place =
        PlaceGlobe(
            [] { return Fingers::Find("Table/TableClassic/top")->GetTransform().PointToWorld({0.65f, 0, 0.1f}); })
            .GetTransform()
            .Position();
    Picture("gifts/on the table");
    KillAndRestart();
    ASSERT_TRUE(Fingers::Sees("TableClassic/top/Globe"));
    // The place was noted before the restart, so this compares the restored position with the one
    // the player chose.
    EXPECT_LT(Distance(Fingers::Find("top/Globe")->GetTransform().Position(), place), 0.01f);
    EXPECT_EQ(Map().GetBoxToFocusOn(), nullptr);

    Map().OnObjectPurchased(Sofa(), false);
    EXPECT_TRUE(Fingers::Find("top/Globe")) << "the shop closed without a change";
    // This time the purchase goes through with another skin. The globe has to leave the room's
    // saved content and wait in a visible box again.
    Sofa().SelectSkin(*Sofa().Skins()[2], false);
    Map().OnObjectPurchased(Sofa(), true);
    ASSERT_TRUE(Map().GetBoxToFocusOn());
    EXPECT_TRUE(Map().GetBoxToFocusOn()->Owner().IsActiveInHierarchy());
    EXPECT_THAT(Data().LevelContent.Stuff, IsEmpty());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(GiftBoxAtHomeTest, AnEarlyGiftAppearsOnceThePartnerHasArrived) {
    StartEdited("H02_PartnerPinProposal", "{", R"({"_collectedStuff": ["46ca51ef-6e02-46b3-92b0-3b1f3c207b88"],)");
    // The box already exists at this point of the story but stays hidden until the step below is
    // reached.
    EXPECT_FALSE(Map().GetBoxToFocusOn()->Owner().IsActiveInHierarchy());
    ASSERT_TRUE(PlayUntilStep("h1-living/lamp"));
    EXPECT_TRUE(Map().GetBoxToFocusOn()->Owner().IsActiveInHierarchy());
}

TEST_F(GiftBoxAtHomeTest, ThePartnersBoxIsFullEvenIfTheVisitBeganWithoutAFloor) {
    StartBefore("h1-living/floor");
    // The contents are checked while the box is still hidden, so they can't depend on its being
    // shown.
    EXPECT_EQ(People().PartnerBox().Get<game::Box>()->CurrentStuffCount(), 3);
    EXPECT_FALSE(People().PartnerBox().Owner().IsActive());
}

TEST_F(GiftBoxAtHomeTest, ThePartnersOfferClosesBeforeTheHomeAndGoesWithIt) {
    StartBefore("h1-living/lamp");
    const game::Box& box = *People().PartnerBox().Get<game::Box>();
    const auto openOffer = [&] {
        // Taps until the offer opens, three times at most. It runs twice, the second time after
        // Back has closed the first offer.
        for (int taps = 0; taps < 3 && !Fingers::Find("Premium/Popup"); ++taps) {
            Tap(box);
            Wait(1.5f);
        }
        ASSERT_TRUE(Fingers::Find("Premium/Popup"));
    };
    openOffer();
    Fingers::Back();
    EXPECT_FALSE(Fingers::Find("Premium/Popup"));
    Wait(1);
    ASSERT_TRUE(HomeScreen::Find());

    openOffer();
    HomeScreen::Find()->ForceClose();
    EXPECT_FALSE(Fingers::Find("Premium/Popup")) << "its box goes with the home";
}

TEST_F(GiftBoxAtHomeTest, ThePartnersOfferLiesInFrontOfTheSubscribersDate) {
    engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 4'000'000'000;
    StartBefore("h1-living/lamp");
    Fingers::Tap(*Fingers::Find("Offers/Subscriber"));
    game::Box& box = *People().PartnerBox().Get<game::Box>();
    const Vector2 from{700, 700}, belowTheDate{350, 1250};
    // The drag is the way from the box to the wanted pixel, so the box ends up there if the map
    // follows the finger. With the box at (500, 900) it would be (-150, 350), from (700, 700) to
    // (550, 1050).
    Fingers::Drag(from, from + belowTheDate - PixelOf(CenterOf(box)));
    game::GameHudManager::Instance()->ShowPremiumBoxPopup(box, {});
    Wait(1);
    Picture("gifts/offer and date");
    const engine::SceneObject& close = *Fingers::Find("Premium/Popup/Close");
    // Asks what a finger would hit at the close button. If the date lay in front, the hit would
    // belong to the date instead.
    EXPECT_TRUE(
        engine::EventSystem::HitAt(Fingers::PlaceOf(close)).Object->GetTransform().IsBelow(close.GetTransform()));
}

TEST_F(GiftBoxAtHomeTest, AGiftGoesBackIntoItsBoxWhenNewFurnitureTakesItsPlace) {
    Stuff& globe = PlaceGlobe([] { return Vector3{13, 0.07f, 7}; });
    ASSERT_EQ(globe.GetTransform().Parent()->Name(), "floor");
    // Nothing stands on the globe's spot yet, so a purchase alone must leave it where it is.
    Map().OnObjectPurchased(Sofa(), true);
    EXPECT_TRUE(globe.IsSnapped());

    // The table is moved to the globe's x and z, and the next purchase finds the spot taken.
    Fingers::Find("Table/TableClassic")->GetTransform().SetPosition({13, 0, 7});
    Map().OnObjectPurchased(Sofa(), true);
    EXPECT_FALSE(globe.Owner().IsActive());
    EXPECT_TRUE(Map().GetBoxToFocusOn());
}

TEST_F(GiftBoxAtHomeTest, MovingGiftsAroundBringsInterstitials) {
    const Stuff& globe = PlaceGlobe([] { return Vector3{13, 0.07f, 7}; });
    AllowInterstitials();
    float z = 7;
    // PlaceGlobe() has already put the globe down once. The three moves are therefore snaps 2, 3
    // and 4, and adverts come with 2 and 4.
    for (const int expected : {1, 1, 2}) {
        Carry(globe, {13, 0.07f, z -= 1.5f});
        EXPECT_EQ(Interstitials("ad_interstitial_stuff_snap_meta"), expected);
    }
}

TEST_F(GiftBoxAtHomeTest, PeopleWalkAroundAGiftOnTheFloorAndAreNotStoppedByIt) {
    const Vector3 globe = PlaceGlobe([] { return Vector3{10, 0.07f, 5.6f}; }).GetTransform().Position();
    // Idle walks would compete with the goals set below.
    People().DisableIdleWalking();
    // Somebody who stands beside the gift would leave her no room, and she would walk through it.
    if (auto* partner = People().Partner()) partner->Owner().SetActive(false);
    auto& player = People().Player();
    const auto distanceTo = [&](const Vector3& point) { return Distance(player.GetTransform().Position(), point); };
    const auto walkTo = [&](const Vector3& goal) {
        engine::FindFirst<city::NavigationController>()->MoveCharacterTo(player, goal);
        // Keeps the smallest distance to the globe seen at any poll on the way, and returns it
        // once she is within 0.3 of the goal.
        float closest = distanceTo(globe);
        EXPECT_TRUE(Fingers::WaitUntil([&] {
            closest = std::min(closest, distanceTo(globe));
            return distanceTo(goal) < 0.3f;
        })) << "she stays "
            << distanceTo(goal) << " short of x = " << goal.x;
        return closest;
    };
    walkTo(globe - Vector3{3.5f, 0, 0});
    // She starts 3.5 to one side of the globe and ends 3.5 to the other, so the straight way leads
    // through it. Staying farther off than her own radius shows that she walked around.
    EXPECT_GT(walkTo(globe + Vector3{3.5f, 0, 0}), player.AgentRadius());
    walkTo(globe);  // a scene may send her to where the gift stands
}

TEST_F(GiftBoxAtHomeTest, NoGiftVanishesBehindALowWall) {
    StartBefore("");
    for (const auto& zone : Map().MapZones()) {
        game::DrawnColliders().Add(zone->GetTransform().FindChild("Shell")->Owner());
        // Each room is judged with the camera on its own floor, and the zone's name tells which
        // one failed.
        Map().SnapTo(zone->GetTransform().FindChild("floor"), false);
        Wait(0.5f);
        EXPECT_THAT(game::DrawnColliders::FindFaults("items/gifts/Globe", Map().Owner()), IsEmpty()) << zone->Name();
    }
}

// The old things.

class CleaningTest : public HomeItemsTest {
protected:
    static constexpr const char* WithSkip = R"({"_openCityAfterLevel": 99, "_enableSkipTrashStage": true})";

    void StartCleaning() {
        // The save before the floor step has the cleaning behind it, with a progression value of
        // 1. Setting it to 0 brings the old things back.
        StartEdited("h1-living/floor", R"("StoryProgressionValue": 1)", R"("StoryProgressionValue": 0)", WithSkip);
        WaitForStep();
    }
    void WaitForStep() {
        // The home is looked for first, because Step() goes through its map. This is needed after
        // every restart too, as the step has to start again.
        ASSERT_TRUE(PlayUntil([] { return HomeScreen::Find() && Step().IsStartedStep(); }, 30));
        Wait(1.5f);
    }
    static MapZoneRemoveOldStuffStep& Step() { return *Map().GetZoneByID("h1-living")->RemoveOldStuffStep(); }
    static game::PackBox& Box(const char* name) { return *Step().GetTransform().FindChild(name)->Get<game::PackBox>(); }
    static float Progress() { return game::GameHudManager::Instance()->Progress().TargetProgress(); }
    // Takes the first thing the box still waits for, so the box must not be complete yet.
    static void PackNext(game::PackBox& box) { Carry(*box.TargetStuff().front(), CenterOf(box)); }
    static void RemoveFurniture() {
        for (const auto* piece : Step().Owner().AllBelow<game::RemovableFurniture>()) Tap(*piece);
        Wait(1);
    }
};

TEST_F(CleaningTest, PackedThingsStayPackedAndTheFurnitureComesLast) {
    StartCleaning();
    Picture("cleaning/1 start");
    EXPECT_EQ(Progress(), 0);
    // Tapping the furniture this early must do nothing: the armchair is still there afterwards.
    RemoveFurniture();
    EXPECT_TRUE(Fingers::Find("Junk/Armchair"));
    PackNext(Box("glass box"));
    KillAndRestart(WithSkip);
    WaitForStep();
    EXPECT_EQ(Box("glass box").TargetStuff().size(), 2u);

    for (const char* name : {"glass box", "rubbish box"}) {
        // The glass box needs two more things after the restart. The check for an empty list comes
        // before each PackNext(), which reads the front of that list.
        for (int tries = 0; tries < 3 && !Box(name).TargetStuff().empty(); ++tries) PackNext(Box(name));
        Wait(1.5f);
        if (Progress() < 0.5f) Picture("cleaning/2 box full");
        Tap(Box(name));
        ASSERT_TRUE(WaitUntil([name] { return Box(name).IsPackedAndRemoved; }, 5)) << name;
        // Holds only between the two boxes: one is gone, which makes half of the progress, and the
        // other still stands.
        if (!Box("rubbish box").IsPackedAndRemoved) EXPECT_FLOAT_EQ(Progress(), 0.5f);
    }
    Wait(1.5f);
    Picture("cleaning/3 furniture");
    EXPECT_FALSE(Fingers::Find("Level/Skip"));
    RemoveFurniture();
    EXPECT_FALSE(Step().IsActive());
    EXPECT_TRUE(Fingers::Find("Safe/LevelBar"));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CleaningTest, SkippedThingsNeverComeBack) {
    StartCleaning();
    const Stuff& boot = *Fingers::Find("rubbish/Boot")->Get<Stuff>();
    // The boot is put on the floor, away from the other rubbish, so the skip has to remove things
    // that were moved as well.
    Carry(boot, {5, 0.07f, 1.6f});
    ASSERT_EQ(boot.GetTransform().Parent()->Name(), "floor");
    game::TapWhenReady("Level/Skip");
    Wait(2);
    EXPECT_EQ(Save().FreeSkipsUsed, 1);
    EXPECT_FALSE(Step().IsCompleted()) << "furniture can't be skipped";
    KillAndRestart(WithSkip);
    WaitForStep();
    EXPECT_FALSE(Fingers::Find("Boot") || Fingers::Find("Level/Skip"));
    RemoveFurniture();
    // The value turns to 1 when the furniture is gone. The restart waits for it, so that the
    // finished step is what gets loaded.
    ASSERT_TRUE(WaitUntil([] { return Data().GetZoneData("h1-living")->StoryProgressionValue == 1; }, 10));
    KillAndRestart(WithSkip);
    EXPECT_FALSE(Fingers::Find("Boot") || Fingers::Find("Junk"));
}

TEST_F(CleaningTest, PackingBringsInterstitialsAndSkippingCostsAVideoOnceTheFreeSkipsAreUsed) {
    StartEdited("h1-living/floor", R"("StoryProgressionValue": 1)", R"("StoryProgressionValue": 0)",
                R"({"_openCityAfterLevel": 99, "_freeSkipsCount": 0})");
    WaitForStep();
    AllowInterstitials();
    // Nothing was put down before, so unlike with the globe the first item brings no advert and
    // the second one does.
    for (const int expected : {0, 1}) {
        PackNext(Box("glass box"));
        EXPECT_EQ(Interstitials("ad_interstitial_stuff_depacking_meta"), expected);
    }

    EXPECT_FALSE(Fingers::Find("Level/Skip"));
    Picture("cleaning/paid skip");
    // A video that is broken off leaves the boot in place and the button usable. Only the watched
    // one clears the things away.
    for (const bool isWatched : {false, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        game::TapWhenReady("PaidSkip/Video");
        Wait(3);
        EXPECT_EQ(Fingers::Find("rubbish/Boot") == nullptr, isWatched);
    }
    EXPECT_THAT(engine::PhoneLog::Lines(), testing::Contains(testing::HasSubstr("ad_rewarded_skip_depacking_meta")));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CleaningTest, LeavingInMidStepTakesTheSkipButtonAlong) {
    StartCleaning();
    ASSERT_TRUE(Fingers::Find("Level/Skip"));
    // This reference turns false when the step is destroyed. The checks after it ask static or
    // global state, which must not remember the step.
    const engine::Ref step = &Step();
    HomeScreen::Find()->ForceClose();
    ASSERT_TRUE(Fingers::WaitUntil([&] { return !step; }));
    EXPECT_FALSE(MapZoneRemoveOldStuffStep::CanSkipStep());
    EXPECT_FALSE(game::GameHudManager::Instance()->Progress().Owner().IsActive());
}

}  // namespace

}  // namespace home
