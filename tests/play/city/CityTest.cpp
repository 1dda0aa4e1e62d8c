/*
 * Plays the city as a player does, through pins, order windows, the home button and the map's
 * camera. A test lays its own config and save over the common ones with StartInCity, finds an
 * order by its type, taps its pin and then checks which level started and what was paid. Some
 * tests end the game halfway and start it again without handing over a save, so that they meet
 * what the game itself has kept. The others watch the camera, the pins, the traffic and the
 * offers, or take pictures on other screens.
 */
#include "engine/render/Quality.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Clock.h"
#include "engine/ui/Text.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "meta/city/characters/SkinnedCustomerController.h"
#include "meta/city/traffic/Car.h"
#include "meta/home/data/HomeData.h"
#include "play/city/CityPlayTest.h"
#include "ui/localization/LocalizationService.h"

namespace city {

namespace {

using engine::Vector2;
using game::Currency;
using game::LevelType;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

class CityTest : public CityPlayTest {
protected:
    // Takes fractions of the screen, so gestures keep their shape at any size: on a screen of 540
    // by 1200, (0.5, 0.5) gives (270, 600).
    static Vector2 ScreenPoint(float x, float y) {
        return {x * static_cast<float>(engine::Screen::Width()), y * static_cast<float>(engine::Screen::Height())};
    }
    // The camera goes to the place first, so that its pin is in reach; TapPin then waits for the
    // pins to follow.
    static void ShowOrder(LevelType type) {
        const MapObject& place = PlaceOf(type);
        Screen().Map().SnapTo(&place.GetTransform(), false);
        TapPin(place);
    }
    /// The phone pauses the game and ends it, and the player starts it again.
    void ReturnAfterKill(const std::string& remoteConfig) {
        // The pause has to come before the end, as on a phone. No save is passed to StartGame, so
        // the game goes on from its stored one, while the config has to be given again. References
        // to screens or places from before the call must not be used after it.
        engine::Engine::Pause(true);
        Kill();
        Restart();
        StartGame(remoteConfig);
    }
    /// A due sorting order that has to be paid for. Any scene serves as its level.
    static std::string PaidSorting() {
        // The common save is at level 5, past the start of the sorting levels at 3, so the order
        // is due. With -1 as the limit for free sorting, no level number is low enough to get it
        // for nothing.
        return R"({ "_isEnergyAvailable": true, "_isSortingLevelAvailableForADs": true, "_playFreeSortingBeforeLevel": -1,
                    "_sortingLevelsStart": 3, "_sortingLevels": [{ "_id": "Garden", "_name": "Garden", "_size": 2, "_type": 5 }] })";
    }
};

TEST_F(CityTest, TutorialsLeadANewcomerFromThePinIntoTheLevel) {
    // Set to a recognisable value before the start, so that the check at the end shows whether the
    // way into the level has kept or restored it.
    engine::Quality().ShadowDistance = 33;
    // The player is at level 3 and the home comes after level 3, so the home button must still be
    // missing.
    StartInCity(R"({ "_homeGeneralSettings": { "_homeAfterLevel": 3 } })",
                R"({ "LevelNumber": 3, "_tutorials": { "TapToPin": true, "TapToStart": true } })");
    EXPECT_FALSE(Fingers::Find("Buttons/GoHome"));
    Fingers::Picture("city/pin tutorial");
    const MapObject& place = PlaceOf(LevelType::Default);
    Fingers::Tap(*Fingers::Find("Buttons/Play"));
    EXPECT_FALSE(Fingers::Find("StartLevel")) << "only the pin can be tapped";

    TapPin(place);
    // Back is pressed right after the tap, while the window is still opening, and must not close
    // it.
    Fingers::Back();
    Fingers::Wait(2.2f);
    ASSERT_TRUE(Fingers::Find("Default/Start")) << "the back button waits for the window";
    Fingers::Picture("city/start tutorial");
    // A tap beside the window cancels the order. The tutorial has to survive this and lead to the
    // same pin again.
    Fingers::Tap(ScreenPoint(0.1f, 0.8f));
    Fingers::Wait(2);
    EXPECT_FALSE(Fingers::Find("StartLevel"));
    EXPECT_TRUE(Fingers::Find("Tutorials/Shade") && Save().Tutorials().TapToStart) << "cancelling teaches nothing";

    TapPin(place);
    game::Tap("Default/Start");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().LevelName, LevelId(2));
    EXPECT_FALSE(Save().Tutorials().TapToPin || Save().Tutorials().TapToStart);
    EXPECT_EQ(engine::Quality().ShadowDistance, 33);
    EXPECT_THAT(engine::PhoneLog::Lines(), Contains(HasSubstr("start_play_button")));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityTest, TheTownLivesAndItsPinsStayInSight) {
    StartInCity(R"({ "_citySettings": { "_pinsCount": [2] } })", R"({ "CollectedStuffChanged": true })");
    Fingers::Wait(6);
    Fingers::Picture("city/town");
    EXPECT_GE(engine::FindAll<Car>().size(), 12);
    const auto people = engine::FindAll<SkinnedCustomerController>();
    // Each controller is compared by its ActiveState, so people who stand or do something else are
    // not counted.
    EXPECT_EQ(std::ranges::count(people, CustomerState::Walk, &CustomerController::ActiveState), 6);

    CityMap& map = Screen().Map();
    // The swipes begin above and below the area of the pins.
    const std::tuple<const char*, Vector2, Vector2> swipes[] = {
        {"north-west", ScreenPoint(0.4f, 0.84f), ScreenPoint(0.9f, 0.2f)},
        {"south-east", ScreenPoint(0.6f, 0.195f), ScreenPoint(0.1f, 0.8f)}};
    // Five swipes in a row take the camera more than 20 units from the origin. The distance check
    // proves that it really moved; otherwise the pins would pass without having been pushed to the
    // edge.
    for (const auto& [name, from, to] : swipes) {
        for (int swipe = 0; swipe < 5; ++swipe) Fingers::Drag(from, to, 0.1f);
        Fingers::Picture(std::string("city/") + name);
        EXPECT_GT(engine::Distance(map.Camera().GetTransform().Position(), {}), 20);
        for (const MapObject* place : map.GetMapObjectsWithOrder())
            EXPECT_TRUE(
                map.Surface().Rect->Rect().Contains(place->ButtonAnchor()->ButtonTransform()->AnchoredPosition()));
    }
    map.SnapTo(engine::Vector3{}, false);
    map.HideAllButtons(false);
    // The fingers spread from 100 to 400, four times the distance, yet the zoom has to stop at
    // exactly 2. The camera test below meets the same limit when it asks for 9.
    Fingers::Pinch(ScreenPoint(0.5f, 0.5f), 100, 400);
    EXPECT_FLOAT_EQ(map.Zoom(), 2);
    Fingers::Picture("city/close");
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityTest, NoPinHidesAnotherWhereverTheCameraIs) {
    StartInCity(R"({ "_citySettings": { "_pinsCount": [4] } })");
    CityMap& map = Screen().Map();
    const std::vector<MapObject*> places = map.GetMapObjectsWithOrder();
    ASSERT_GE(places.size(), 5);
    // Reads the position anew on each call, because the pins move with the camera while the list
    // of places stays the same.
    const auto pinOf = [&](std::size_t i) { return places[i]->ButtonAnchor()->ButtonTransform()->AnchoredPosition(); };
    // Four values for x and four for z give 16 camera positions.
    for (const float x : {-40.0f, -15.0f, 15.0f, 40.0f})
        for (const float z : {-40.0f, -15.0f, 15.0f, 40.0f}) {
            map.SnapTo({x, 0, z}, false);
            Fingers::Wait(0.05f);
            // With j below i each pair is measured once and no pin against itself: five places
            // give 10 pairs per camera position.
            for (std::size_t i = 0; i < places.size(); ++i)
                for (std::size_t j = 0; j < i; ++j)
                    EXPECT_GT(engine::Distance(pinOf(i), pinOf(j)), 130) << "camera at " << x << ", " << z;
        }
    Fingers::Picture("city/crowded edge");
}

TEST_F(CityTest, TheCameraSnapsZoomsAndFollowsUntilAFingerTakesOver) {
    StartInCity();
    CityMap& map = Screen().Map();
    map.HideAllButtons(false);
    const auto focus = [&] { return map.Camera().GetTransform().Position(); };
    // No time passes between these calls, so the second target has to replace the first, and the
    // zoom has to run beside the move without stopping it.
    map.SnapTo({-5, 0, 5}, true);
    map.SnapTo({5, 0, -5}, true);
    map.ZoomTo(9, true);
    Fingers::Wait(1);
    EXPECT_LT(engine::Distance(focus(), {5, 0, -5}), 0.01f);
    EXPECT_FLOAT_EQ(map.Zoom(), 2);

    engine::Transform& target = engine::SceneObject::New("Target").GetTransform();
    map.Follow(target, 0.5f);
    // Waits a little longer than the 0.5 given to Follow, so that the approach is over. From then
    // on the camera has to keep up with the target within 0.05 seconds.
    Fingers::Wait(0.6f);
    target.SetPosition({0, 0, 3});
    Fingers::Wait(0.05f);
    EXPECT_LT(engine::Distance(focus(), {0, 0, 3}), 0.01f);
    // A drag has to end the following; otherwise the camera would be drawn back to the target,
    // which still stands at z = 3.
    Fingers::Drag(ScreenPoint(0.5f, 0.3f), ScreenPoint(0.5f, 0.6f));
    EXPECT_GT(engine::Distance(focus(), {0, 0, 3}), 1);
}

TEST_F(CityTest, ALockedPinCountsDownWithoutDaysAndTakesNoTap) {
    StartInCity();
    MapObject& place = PlaceOf(LevelType::Default);
    Screen().Map().SnapTo(&place.GetTransform(), false);
    const engine::DateTime now = engine::Clock::UtcNow();
    // A time that has already passed must not lock the pin.
    EXPECT_FALSE(place.TryLockUntil(now.AddSeconds(-1)));
    // Whole days are dropped, and so are hours when none are left. 1450 minutes are a day and 10
    // minutes, shown as 09:59 after a moment; 1530 minutes are a day, an hour and 30 minutes,
    // shown as 01:29:59. The last digit is left out of the comparison, so a slow run has some ten
    // seconds to spare.
    for (const auto& [minutes, shown] : {std::pair{24 * 60 + 10, "09:5"}, {25 * 60 + 30, "01:29:5"}}) {
        ASSERT_TRUE(place.TryLockUntil(now.AddSeconds(60 * minutes)));
        Fingers::Wait(0.1f);
        EXPECT_THAT(Fingers::Find("PinLock/Label")->Get<engine::Text>()->Value(), testing::StartsWith(shown));
    }
    Fingers::Picture("city/locked pin");
    TapPin(place);
    EXPECT_FALSE(Fingers::Find("StartLevel"));
    // The same tap is repeated after unlocking, which proves that the lock, and not a missed pin,
    // kept the window away.
    place.Unlock();
    TapPin(place);
    EXPECT_TRUE(Fingers::Find("StartLevel"));
}

TEST_F(CityTest, AVipOrderCostsATicketAndNoEnergy) {
    StartInCity(R"({ "_isEnergyAvailable": true })");
    Save().Set(Currency::Tickets, 2, "test");
    const int energy = Save().Get(Currency::Energy);
    TapPin(PlaceOf(LevelType::Vip));
    // The window is closed once and opened again, so a ticket taken for merely looking would show
    // up in the balance below.
    game::Tap("Vip/Close");
    Fingers::Wait(1);
    TapPin(PlaceOf(LevelType::Vip));
    Fingers::Wait(1.5f);
    Fingers::Picture("city/vip order");
    game::Tap("Vip/PaidStart");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().Get(Currency::Tickets), 1);
    EXPECT_EQ(Save().Get(Currency::Energy), energy);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityTest, APaymentIsKeptWhenEnergyIsShort) {
    StartInCity(PaidSorting());
    Save().Set(Currency::Tickets, 2, "test");
    // With no energy the ticket can be paid but the level cannot start, which leaves the order
    // paid and unplayed.
    Save().Set(Currency::Energy, 0, "test");
    MapObject& place = PlaceOf(LevelType::Sorting);
    place.Order()->OrderPrice = 3;
    Screen().Map().SnapTo(&place.GetTransform(), false);
    Fingers::Wait(0.1f);
    Fingers::Picture("city/sorting pin");
    TapPin(place);
    game::Tap("Sorting/PaidStart");
    Fingers::Wait(1.5f);
    EXPECT_EQ(Save().Get(Currency::Tickets), 1);
    ASSERT_EQ(ui::UIScreenLayout::Count(), 2) << "the energy screen";
    Fingers::Picture("city/no energy");
    Fingers::Back();
    Fingers::Wait(1);
    Fingers::Picture("city/sorting order paid");
    game::Tap("Sorting/Close");

    ReturnAfterKill(PaidSorting());
    ASSERT_TRUE(game::SeesCity());
    Save().Set(Currency::Energy, 4, "test");
    ShowOrder(LevelType::Sorting);
    // This is the plain start button, not PaidStart: the payment has outlived the restart. The
    // tickets therefore stay at 1, and the start takes one energy, from 4 to 3.
    game::Tap("Sorting/Start");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().Get(Currency::Tickets), 1);
    EXPECT_EQ(Save().Get(Currency::Energy), 3);
    EXPECT_EQ(Save().FreeSortingLevelsNumber, game::GameSettings::Instance().PaidSortingLevelRecharge);
}

TEST_F(CityTest, ARoomIsPaidForOnceHoweverItIsLeft) {
    const std::string settings = R"({ "_isEnergyAvailable": true })";
    // A VIP order shows another button once it is paid, while a default order keeps the same one,
    // so the button for going on is listed apart from the one for paying.
    const struct {
        LevelType Type;
        const char *Pay, *GoOn;
        Currency Price;
    } orders[] = {{LevelType::Vip, "Vip/PaidStart", "Vip/Start", Currency::Tickets},
                  {LevelType::Default, "Default/Start", "Default/Start", Currency::Energy}};
    for (const auto& order : orders) {
        StartInCity(settings);
        // Exactly one unit is given, so a second charge could not be covered.
        Save().Set(order.Price, 1, "test");
        // Copied as a string, because the place and its order do not outlive the restart below.
        const std::string level = PlaceOf(order.Type).Order()->Level()->Id;
        ShowOrder(order.Type);
        game::Tap(order.Pay);
        // The game ends directly after the tap, with no wait between, and has to come back inside
        // the level instead of in the city.
        ReturnAfterKill(settings);
        ASSERT_TRUE(IsLevelStarted()) << "the game ended in the moment of the payment";
        EXPECT_EQ(Save().LevelName, level);

        game::Tap("Corner/Pause");
        game::Tap("Level/Home");
        ASSERT_TRUE(game::SeesCity());
        Fingers::Wait(1);
        ShowOrder(order.Type);
        Fingers::Wait(1.5f);
        // Pay[0] is the first letter of the button's path, so the pictures end in V and D.
        Fingers::Picture(std::string("city/unfinished ") + order.Pay[0]);
        game::Tap(order.GoOn);
        ASSERT_TRUE(IsLevelStarted());
        EXPECT_EQ(Save().LevelName, level);
        EXPECT_EQ(Save().Get(order.Price), 0);
        // Clears the way for the next order, which begins with a new StartInCity.
        Restart();
    }
}

TEST_F(CityTest, TheHomeButtonLeadsThereAndBack) {
    StartInCity("{}", R"({ "_tutorials": { "TapToHome": true } })");
    Fingers::Wait(1);
    Fingers::Picture("city/home tutorial");
    game::Tap("Buttons/GoHome");
    ASSERT_TRUE(game::SeesHome());
    // The tap itself ends the tutorial; the way back is not needed for it.
    EXPECT_FALSE(Save().Tutorials().TapToHome);
    game::PlayFromHome();
    EXPECT_TRUE(game::SeesCity());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(CityTest, TheWaysHomeAndBackEachBringAnInterstitial) {
    // The no-ads screen is switched off and the rating marked as shown, so that neither can come
    // between the two interstitials.
    StartInCity(R"({ "_noAdsScreenSettings": { "_enabled": false } })");
    engine::DesktopPublisher::Current().HasShownRating = true;
    game::Tap("Buttons/GoHome");
    game::PlayFromHome();
    ASSERT_TRUE(game::SeesCity());
    for (const char* placement : {"ad_interstitial_home_in", "ad_interstitial_home_out"})
        EXPECT_THAT(engine::PhoneLog::Lines(), Contains(HasSubstr(placement)).Times(1));
}

TEST_F(CityTest, ASubscriberIsOfferedNeitherNoAdsNorVipUntilTheSubscriptionEnds) {
    engine::DesktopPublisher& publisher = engine::DesktopPublisher::Current();
    publisher.HasShownRating = true;
    // Set before the start, because the first round checks the buttons without fetching the
    // subscriptions itself.
    publisher.SubscriptionExpirySeconds = 4'000'000'000;
    StartInCity("{}");
    for (const bool hasEnded : {false, true}) {
        Fingers::Wait(1.5f);
        for (const char* button : {"Offers/NoAds", "Offers/Vip"})
            EXPECT_EQ(Fingers::Find(button) != nullptr, hasEnded) << button;
        // This prepares the second round: the expiry now lies in the past, and the fetch makes the
        // game notice. Both buttons then have to appear.
        publisher.SubscriptionExpirySeconds = 1;
        game::IapServiceHelper::FetchSubsciptions();
    }
}

TEST_F(CityTest, AnOwedEventRewardArrivesInTheCityAheadOfItsTutorials) {
    // The event "gone" is in no config of this test, so the reward has to be given from the saved
    // record alone.
    StartInCity("{}", R"({ "_tutorials": { "TapToPin": true },
                           "OwedEventRewards": { "rewards": [{ "eventId": "gone", "reward": { "_rewardSkinId": "sledge",
                                                  "_rewardGuid": "77bc24fd-2a13-47e4-9908-9fd53a5cd1f3" } }] } })");
    ASSERT_FALSE(Fingers::Find("Tutorials/Shade"));
    game::OpenGifts();
    EXPECT_TRUE(Save().Tutorials().TapToPin);
    // The record has to be emptied, or the same reward would be owed again.
    EXPECT_FALSE(Save().OwedEventRewards);
    EXPECT_THAT(Save().GetHomeData("home-02")->HighlightedSpecialEventSkins(), Contains("sledge"));
}

TEST_F(CityTest, OrderAndGalleryFitOtherScreensAndLanguages) {
    StartInCity(R"({ "_isEnergyAvailable": true, "_enableQualityStars": true })");
    // A tall, narrow screen is paired with Russian and a wider one with Arabic, which is written
    // from right to left.
    const struct {
        const char* Language;
        int Width, Height;
    } screens[] = {{"ru-RU", 540, 1200}, {"ar", 768, 1024}};
    for (const auto& screen : screens) {
        engine::Screen::SetSize(screen.Width, screen.Height);
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(screen.Language));
        game::Tap("Buttons/Play");
        Fingers::Wait(1.2f);
        Fingers::Picture(std::string("city/order ") + screen.Language);
        game::Tap("Default/Close");
        game::Tap("Buttons/Album");
        Fingers::Wait(1);
        Fingers::Picture(std::string("city/gallery ") + screen.Language);
        game::Tap("Book/Close");
    }
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace

}  // namespace city
