/*
 * Plays the winter event from the offer in the city to the last room and its reward. The first
 * group follows the main road and the ways to open a locked room; the second moves the clock so
 * that rooms open and the event ends at awkward moments; the rest covers languages, screen shapes
 * and parts loaded by hand. Tests combine the fixture's StartInLocation with Pass, Pause, Kill and
 * Restart. Many run headless, as they check states and not pictures.
 */
#include "engine/services/desktop/DesktopDevice.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/store/StoreScreen.h"
#include "meta/events/location/CityMap2D.h"
#include "meta/events/location/EventScreenProgress.h"
#include "meta/events/offers/EventOfferScreen.h"
#include "play/events/EventPlayTest.h"
#include "support/ContentServer.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/UICamera.h"

#include <atomic>

namespace events {
namespace {

using game::TapWhenReady;
using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

using EventTest = EventPlayTest;

// Read from the current save at each call, so a test can compare amounts before and after a
// payment.
int Tickets() { return game::GameSaveData::Instance()->Get(game::Currency::Tickets); }

// The main road.

TEST_F(EventTest, AnAcceptedOfferLeadsToTheFirstRoomAndOnToTheLockedSecond) {
    StartWithUnlockedEvent();
    ASSERT_TRUE(Fingers::Sees("EventOffer/Card"));
    Fingers::Wait(2);
    // Still the full three days after 2 s on the screen: the time does not run before the offer is
    // accepted.
    EXPECT_THAT(TextOf("Card/Time/Label"), HasSubstr("72:00:00"));
    EXPECT_THAT(TextOf("Card/Description"), StartsWith("Chloe has"));
    Fingers::Picture("events/01 offer");
    TapWhenReady("Card/Accept");
    ASSERT_TRUE(SeesLocation());
    Fingers::Wait(1);
    EXPECT_EQ(ShownStates(), "Unlocked Locked Locked");
    EXPECT_FALSE(Fingers::Find("Event/Icon"));
    Fingers::Picture("events/02 location with tutorial");

    TapWhenReady("Controls/Play");
    Fingers::Wait(1.5f);
    // The tap on Play is what the tutorial asked for, so it is no longer due.
    EXPECT_FALSE(Save().Tutorials().SpecialEventTapToStart);
    Fingers::Picture("events/03 order");
    TapWhenReady("Default/Start");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().LevelName, "CabinHearth");
    game::FinishLevel();
    game::TakeReward();

    ASSERT_TRUE(Fingers::Sees("Controls/Play"));
    // The strip first shows the old state and then plays the change. Back stays disabled
    // meanwhile, so the player cannot leave in the middle. Some 5 s later the first room is
    // completed and the second waits for its time.
    EXPECT_EQ(ShownStates(), "Unlocked Locked Locked");
    EXPECT_FALSE(Fingers::Find("Controls/Back")->Get<engine::Control>()->IsInteractableInHierarchy());
    Fingers::Wait(2.2f);
    Fingers::Picture("events/04 completed");
    Fingers::Wait(2.5f);
    EXPECT_EQ(ShownStates(), "Completed Waiting Locked");
    Fingers::Picture("events/05 waiting");
    TapWhenReady("Controls/Back");
    ASSERT_TRUE(game::SeesCity());
    Fingers::Wait(1.5f);
    // Fewer than ten minutes have passed since the acceptance; the short prefix leaves the exact
    // second open.
    EXPECT_THAT(TextOf("Event/Icon/Clock/Label"), StartsWith("71:5"));
    Fingers::Picture("events/06 running in the city");
}

TEST_F(EventTest, ADeclinedOfferReturnsOnlyAsAnIcon) {
    StartWithUnlockedEvent();
    ASSERT_TRUE(Fingers::Sees("EventOffer/Card"));
    Fingers::Wait(2);
    Fingers::Back();
    ASSERT_TRUE(game::SeesNoMore("EventOffer/Card"));
    // The save remembers that the offer was made, so the next start brings the icon without the
    // card.
    EXPECT_THAT(Save().ProposedEvents, Contains("winter_cabin"));

    // Pause comes first, as on a phone, where a game goes to the background before it is closed.
    engine::Engine::Pause(true);
    Restart();
    StartGame();
    ASSERT_TRUE(Fingers::Sees("Invitation/Icon"));
    Fingers::Wait(1);
    EXPECT_FALSE(Fingers::Find("EventOffer/Card"));
    Fingers::Picture("events/07 declined");
    TapWhenReady("Invitation/Icon/Button");
    ASSERT_TRUE(Fingers::Sees("EventOffer/Card"));
    Fingers::Back();
    Fingers::Wait(1.5f);
    ASSERT_TRUE(Fingers::Find("EventOffer/Card")) << "an early back press is swallowed";
    TapWhenReady("Card/Accept");
    ASSERT_TRUE(SeesLocation());
    EXPECT_FALSE(Fingers::Find("Invitation/Icon"));
}

TEST_F(EventTest, ATicketOrVideosOpenALockedRoom) {
    // One room was completed this very moment, so the second is locked for another 30 minutes.
    StartInLocation(1, 0);
    TapWhenReady("Controls/Play");
    Fingers::Wait(0.1f);
    Fingers::Back();
    Fingers::Wait(2);
    ASSERT_TRUE(Fingers::Find("UnlockLevel/Card")) << "a back press during the pop-in is swallowed";
    Fingers::Picture("events/08 unlock window");
    TapWhenReady("Skip/Video");
    ASSERT_TRUE(Fingers::WaitUntil([] { return Location().IsDirty(); }, 30));
    Fingers::Wait(0.5f);
    // The video has taken about 15 of the 30 minutes off the wait. The room is still locked, which
    // leaves something for the ticket to open.
    EXPECT_THAT(TextOf("Head/Clock/Label"), StartsWith("14:"));
    EXPECT_FALSE(Location().IsLevelUnlocked());

    const int tickets = Tickets();
    // Without a ticket the button leads to the store and the room stays locked. The former amount
    // is put back afterwards, so that exactly one ticket has to be missing in the end.
    Save().Set(game::Currency::Tickets, 0, "test");
    TapWhenReady("Unlock/Tickets");
    EXPECT_FALSE(Location().IsLevelUnlocked());
    Fingers::Wait(1.5f);
    ASSERT_TRUE(ui::UIScreenLayout::FindScreen<game::StoreScreen>());
    Fingers::Back();
    Fingers::Wait(1.5f);
    Save().Set(game::Currency::Tickets, tickets, "test");
    TapWhenReady("Unlock/Tickets");
    EXPECT_EQ(Tickets(), tickets - 1);
    // Puts the clock ten minutes back. A room that was paid for has to stay open whatever the time
    // says.
    Pass(-600);
    Fingers::Wait(3);
    EXPECT_EQ(ShownStates(), "Completed Unlocked Locked") << "a clock set back does not undo the payment";
    EXPECT_TRUE(Fingers::Find("Play/Open"));
}

TEST_F(EventTest, WithoutPurchasesAVideoOpensTheRoom) {
    WithoutGraphics();
    // Set after the restart in WithoutGraphics and before the game starts. With purchases off, one
    // video opens the whole room, and neither the ticket button nor the one that shortens the wait
    // is shown.
    engine::DesktopPublisher::Current().PurchasesEnabled = false;
    StartInLocation(1, 0);
    TapWhenReady("Controls/Play");
    TapWhenReady("Unlock/Video");
    EXPECT_FALSE(Fingers::Find("Unlock/Tickets") || Fingers::Find("Skip/Video"));
    ASSERT_TRUE(game::SeesNoMore("UnlockLevel/Card"));
    EXPECT_TRUE(Location().IsLevelUnlocked());
}

TEST_F(EventTest, TheStripScrollsToAReplayAndTheHostGivesTips) {
    // The default age leaves the second room open and the third locked, with the first there for a
    // replay.
    StartInLocation(1);
    std::string lastTip;
    for (int i = 0; i < 8; ++i) {
        TapWhenReady("Hints/Host");
        Fingers::Wait(0.5f);
        // The exchange stores the new tip and returns the old one, so each tip is compared with
        // its predecessor. The same words twice in a row would fail.
        EXPECT_NE(std::exchange(lastTip, TextOf("Body/Words")), TextOf("Body/Words"));
        if (i == 0) Fingers::Picture("events/09 tip");
        // The first tip is left to vanish by itself within 3.2 s; the later ones are tapped away.
        if (i > 0) Fingers::Tap(*Fingers::Find("Shift/Body"));
        Fingers::Wait(i == 0 ? 3.2f : 0.4f);
        ASSERT_FALSE(Fingers::Find("Hints/Tip"));
    }

    const engine::Vector2 middle = Fingers::PlaceOf(*Fingers::Find("Levels/Strip"));
    const engine::Vector2 cell{middle.x * 1.2f, 0};
    // Moves the strip by one or two cells and taps the room that is then in the middle. For -1 a
    // single drag runs from +1/4 to -3/4 of a cell; for 2 there are two drags, each from -1/2 to
    // +1/2. The factors fit these distances and would overshoot with three cells.
    const auto dragAndTap = [&](float cells) {
        for (int i = 0; i < std::abs(cells); ++i)
            Fingers::Drag(middle - cell * cells / 4, middle + cell * cells / 4 * (std::abs(cells) > 1 ? 1 : 3));
        Fingers::Wait(1);
        Fingers::Tap(middle);
        Fingers::Wait(0.5f);
    };
    // From the second room one cell to the left brings up the locked third; two cells back from
    // there reach the first.
    dragAndTap(-1);
    EXPECT_FALSE(Fingers::Find("StartLevel") || Fingers::Find("UnlockLevel")) << "a locked room takes no tap";
    Fingers::Picture("events/10 locked room");
    dragAndTap(2);
    TapWhenReady("Default/Start");
    ASSERT_TRUE(IsLevelStarted());
    EXPECT_EQ(Save().LevelName, "CabinHearth");
    WinLevel();
    ASSERT_TRUE(SeesLocation());
    // A replay must not count as another completed room.
    EXPECT_EQ(Location().CompletedLevelsCount(), 1);
}

TEST_F(EventTest, TheClockIconLeadsFromTheHomeToTheLocation) {
    WithoutGraphics();
    StartWithUnlockedEvent(RunningEvent(0));
    TapWhenReady("Buttons/GoHome");
    ASSERT_TRUE(game::SeesHome());
    Fingers::Wait(1);
    // Raises the button's click directly and not through a tap on the screen.
    Fingers::Find("Event/Icon/Button")->Get<engine::Button>()->Clicked();
    EXPECT_TRUE(SeesLocation());
}

TEST_F(EventTest, ASubscriberUnlocksARoomWithoutVideos) {
    engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 4'000'000'000;
    StartInLocation(1, 0);
    // Counted after the start, so that tickets a subscriber may receive there are already
    // included. The room then costs one ticket and no video.
    const int tickets = Tickets();
    TapWhenReady("Controls/Play");
    Fingers::Wait(2);
    Fingers::Picture("events/08 unlock window for a subscriber");
    EXPECT_FALSE(Fingers::Find("Unlock/Tickets") || Fingers::Find("Skip/Video"));
    TapWhenReady("Unlock/Vip");
    EXPECT_TRUE(Location().IsLevelUnlocked());
    EXPECT_EQ(Tickets(), tickets - 1);
}

TEST_F(EventTest, WhoSubscribesAtTheLockedRoomPaysForItOnce) {
    WithoutGraphics();
    StartInLocation(1, 0);
    const int tickets = Tickets();
    TapWhenReady("Controls/Play");
    // The purchase is made behind the open unlock window, which has to change to the subscriber's
    // button. It brings the daily tickets, and the room takes one; a second charge would leave the
    // sum one lower.
    game::IapServiceHelper::PurchaseProduct("vipweek", {});
    TapWhenReady("Unlock/Vip");
    EXPECT_TRUE(Location().IsLevelUnlocked());
    EXPECT_EQ(Tickets(), tickets + game::GameSettings::Instance().VipDailyTickets - 1);
}

// Time.

TEST_F(EventTest, TheUnlockWindowClosesWhenTheRoomsTimeHasCome) {
    WithoutGraphics();
    StartInLocation(1, 0);
    TapWhenReady("Controls/Play");
    Fingers::Wait(2);
    // The 30 minutes end while the window is open. It has to close by itself, as there is nothing
    // left to pay for.
    Pass(1800);
    Fingers::Wait(3);
    EXPECT_FALSE(Fingers::Find("UnlockLevel/Card"));
    EXPECT_EQ(ShownStates(), "Completed Unlocked Locked");
    EXPECT_TRUE(Fingers::Find("Play/Open") && !Fingers::Find("Play/Locked"));
}

TEST_F(EventTest, AnUnlockDuringTheUpdateNeitherLosesTheGiftNorFreezesTheScreen) {
    StartInLocation(1);
    StartActiveLevel();
    WinLevel();
    ASSERT_TRUE(Fingers::Sees("Controls/Play"));
    // The third room's time comes while the screen is still busy with the completion of the
    // second. Both changes have to be shown, the gift handed over in between, and Back has to work
    // at the end.
    Pass(7200);
    ASSERT_TRUE(Fingers::Sees("Gifts/Stage"));
    Fingers::Wait(2);
    Fingers::Picture("events/11 gift");
    game::OpenGifts();
    // Cleared once the gift has been opened, so that nothing is left to be handed out again.
    EXPECT_FALSE(Save().OwedEventRewards);
    Fingers::Wait(1);
    Fingers::Picture("events/12 reward received");
    Fingers::Wait(5);
    EXPECT_EQ(ShownStates(), "Completed Completed Unlocked");
    TapWhenReady("Controls/Back");
    EXPECT_TRUE(game::SeesCity());
}

TEST_F(EventTest, TheEventEndsOnItsOwnScreen) {
    WithoutGraphics();
    StartInLocation(1, 0);
    TapWhenReady("Controls/Play");
    // The unlock window still lies over the location when the event ends. The player has to arrive
    // in the city with no event icon left.
    Pass(eventSeconds);
    ASSERT_TRUE(game::SeesCity());
    EXPECT_FALSE(Events().ActualActiveEvent());
    EXPECT_FALSE(Fingers::Find("Event/Icon") || Fingers::Find("Hud/Background"));
    // The UI camera stays in use after the location is gone. Clearing depth only keeps the picture
    // of the city beneath the UI.
    EXPECT_EQ(ui::UICamera::Instance()->Camera().ClearMode, engine::ClearMode::DepthOnly);
}

TEST_F(EventTest, TheScreenLeadsBackToTheCityWhenItLoadsWithoutAnEvent) {
    WithoutGraphics();
    StartInCity();
    // Closes the city and loads the event's screen by hand, with no event to show. The screen has
    // to come up and then lead back by itself.
    Screen().Close();
    Fingers::Wait(0.2f);
    city::LocationSelector::LoadLocation(city::CityScreenBase::ScreenName, {});
    ASSERT_TRUE(Fingers::Sees("Controls/Play"));
    EXPECT_TRUE(game::SeesCity());
    EXPECT_FALSE(Fingers::Find("Controls/Play"));
}

TEST_F(EventTest, ALevelDuringWhichTheEventEndsStillGivesItsReward) {
    WithoutGraphics();
    // Two rooms are done, so the one started next is the last, and winning it earns the gift.
    StartInLocation(2);
    StartActiveLevel();
    Pass(eventSeconds);
    WinLevel();
    ASSERT_TRUE(SeesLocation());
    // The location opens once more to hand over the gift, but without a clock, as no time is left.
    // The city follows after that.
    EXPECT_FALSE(Fingers::Find("Title/Clock"));
    game::OpenGifts();
    ASSERT_TRUE(game::SeesCity());
    EXPECT_TRUE(HasSnowmanAndSofa());
    EXPECT_FALSE(Events().ActualActiveEvent());
}

TEST_F(EventTest, AnEventThatEndsWhileAResultWithoutAGiftIsOpenIsLeftForTheCity) {
    for (const bool isReplay : {false, true}) {
        WithoutGraphics();
        StartInLocation(isReplay ? 1 : 0);
        // Starts the first room from its settings and not with the Play button, which would lead
        // to the second room in the replay pass.
        const auto first = Location().Settings().FindLevelSettings(0)->Level;
        ui::UIScreenLayout::FindScreen<city::CityScreenBase>()->CloseAndStartLevel(first, city::StartSource::Pin,
                                                                                   isReplay);
        ASSERT_TRUE(IsLevelStarted());
        Fingers::Wait(1);
        game::GameManager::Instance()->CompleteLevel(true, {}, 2, false);
        ASSERT_TRUE(Fingers::Sees("Result/Panel"));
        // The event ends behind the result. No gift is due for the first room, so the player goes
        // on to the city and not to the location.
        Pass(eventSeconds);
        game::TakeReward();
        EXPECT_TRUE(game::SeesCity()) << isReplay;
        EXPECT_FALSE(Events().ActualActiveEvent());
    }
}

TEST_F(EventTest, TheButtonNamesNoPriceForARoomThatGoesOn) {
    WithoutGraphics();
    StartInLocation(0);
    EXPECT_TRUE(Fingers::Find("Open/Top/Energy"));
    StartActiveLevel();
    // Leaves the started room without finishing it. The button then continues that room and must
    // not name an energy price again.
    game::GameManager::Instance()->LoadLocation(true);
    ASSERT_TRUE(SeesLocation());
    EXPECT_FALSE(Fingers::Find("Open/Top/Energy"));
}

TEST_F(EventTest, ARoomFinishedAfterARestartLeadsBackToTheLocation) {
    WithoutGraphics();
    StartInLocation(0);
    StartActiveLevel();
    // The game closes inside the room and has to come back there. Winning the room then leads to
    // the event's location, although this run began without passing through it.
    engine::Engine::Pause(true);
    Restart();
    StartGame();
    ASSERT_TRUE(IsLevelStarted());
    WinLevel();
    ASSERT_TRUE(SeesLocation());

    game::TapWhenReady("Controls/Back");
    ASSERT_TRUE(game::SeesCity());
    engine::Engine::Pause(true);
    Restart();
    StartGame();
    EXPECT_TRUE(game::SeesCity()) << "as the player has left the event";
}

TEST_F(EventTest, TheLastRoomGivesItsRewardWhenTheGameIsClosedAsTheEventEnds) {
    // In one pass the event is over before the first kill, in the other it runs out while the game
    // is closed.
    for (const bool endsFirst : {false, true}) {
        SCOPED_TRACE(endsFirst);
        WithoutGraphics();
        StartInLocation(2);
        StartActiveLevel();
        if (endsFirst) Pass(eventSeconds);
        // Closes the game twice in a row, for three days each time. WithoutGraphics sets the
        // clock, so the advance has to follow it. The room has to resume after both starts,
        // although the event's time is up.
        for (int start = 0; start < 2; ++start) {
            engine::Engine::Pause(true);
            Kill();
            WithoutGraphics();
            engine::Clock::Advance(engine::TimeSpan::FromSeconds(eventSeconds));
            StartGame();
            ASSERT_TRUE(IsLevelStarted());
        }
        WinLevel();
        ASSERT_TRUE(SeesLocation());
        game::OpenGifts();
        ASSERT_TRUE(game::SeesCity());
        EXPECT_TRUE(HasSnowmanAndSofa());
        // Neither the controller nor the save may keep the event once its gift has been taken.
        EXPECT_FALSE(Events().ActualActiveEvent() || Save().SpecialEvent);
    }
}

TEST_F(EventTest, ARewardOutlivesAGameClosedBeforeItAndAnEventThatLeftTheSettings) {
    WithoutGraphics();
    StartInLocation(2);
    StartActiveLevel();
    WinLevel();
    engine::Engine::Pause(true);
    Restart();
    // This start knows no events at all, so the reward has to come from what the save recorded
    // when the level was won.
    StartGame(R"({ "_specialEventsSettings": { "_eventsSettings": [] } })");
    game::OpenGifts();
    EXPECT_TRUE(HasSnowmanAndSofa());
}

TEST_F(EventTest, AnEventThatRanOutWhileTheGameWasClosedIsNeverOfferedAgain) {
    WithoutGraphics();
    // Written before the clock moves on, so the save holds a start that lies three days and one
    // second back. The game has to file the event as completed and show neither its icon nor its
    // offer.
    const std::string event = RunningEvent(1);
    engine::Clock::Advance(engine::TimeSpan::FromSeconds(eventSeconds + 1));
    StartWithUnlockedEvent(event);
    EXPECT_THAT(Save().CompletedEvents, Contains("winter_cabin"));
    EXPECT_FALSE(Fingers::Find("Event/Icon") || Fingers::Find("EventOffer/Card"));
}

TEST_F(EventTest, NothingIsOfferedOrStartedBeforeItsDownload) {
    engine::ContentServer server;
    // Atomic, because the server may answer on another thread than the one the test runs on.
    std::atomic<bool> isDown = true;
    server.Spoil = [&](const auto&, engine::TestServer::Answer& answer) {
        if (isDown) answer = {.Status = 404};
    };
    content = server.ProgramFolder();
    isDevelopmentBuild = true;
    WithoutGraphics();
    engine::DesktopPublisher::Current().ContentAddressText = server.Address();
    StartWithUnlockedEvent();
    Fingers::Wait(3);
    // The event could be unlocked by now, so the missing download alone holds the offer back.
    EXPECT_TRUE(Events().IsUnlockSpecialEventAvailable());
    EXPECT_FALSE(Fingers::Find("EventOffer/Card") || Fingers::Find("Invitation/Icon"));

    isDown = false;
    // The download finishes at some later step, so the unlocking is tried again until the offer
    // shows up.
    ASSERT_TRUE(engine::StepUntil([] {
        Events().UnlockNextSpecialEventIfNeededAndPossible();
        Fingers::Wait(0.1f);
        return Fingers::Find("EventOffer/Card") != nullptr;
    }));
    TapWhenReady("Card/Accept");
    ASSERT_TRUE(SeesLocation());
    // The location is already open when the network goes. A tap on Play must then not bring up the
    // start window.
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    TapWhenReady("Controls/Play");
    Fingers::Wait(0.5f);
    EXPECT_FALSE(Fingers::Find("StartLevel"));
    logged.clear();  // the refused downloads
}

TEST_F(EventTest, AStartWithoutConnectionDelaysTheClockIconUntilTheNextVisitToTheCity) {
    engine::ContentServer server;
    content = server.ProgramFolder();
    isDevelopmentBuild = true;
    WithoutGraphics();
    engine::DesktopPublisher::Current().ContentAddressText = server.Address();
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    StartWithUnlockedEvent(RunningEvent(1));
    EXPECT_FALSE(Fingers::Find("Event/Icon"));
    // The connection is back; loading the city again is what brings the icon.
    engine::DesktopDevice::Current().Network = engine::Reachability::LocalNetwork;
    game::GameManager::Instance()->LoadLocation(true);
    EXPECT_TRUE(Fingers::Sees("Event/Icon"));
}

// Looks.

TEST_F(EventTest, ItsScreensFitOtherPhonesAndLanguages) {
    StartInLocation(1, 0, R"({ "_enableBanner": true })");
    const struct {
        const char* Language;
        int Width, Height;
    } screens[] = {{"ru-RU", 540, 1200}, {"ar", 768, 1024}};
    for (const auto& screen : screens) {
        engine::Screen::SetSize(screen.Width, screen.Height);
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(screen.Language));
        Fingers::Wait(0.2f);
        Fingers::Picture(std::string("events/location ") + screen.Language);
        TapWhenReady("Controls/Play");
        Fingers::Wait(2);
        Fingers::Picture(std::string("events/unlock ") + screen.Language);
        TapWhenReady("Head/Close");
        ASSERT_TRUE(game::SeesNoMore("UnlockLevel/Card"));
        // An event that is already running is not offered in the city, so the offer is opened
        // directly with the data of the first configured event.
        EventOfferScreen::Show({.Parameters = EventOfferScreen::FromHost(
                                    game::GameSettings::Instance().SpecialEventsSettings.EventsSettings[0])});
        Fingers::Wait(3);
        Fingers::Picture(std::string("events/offer ") + screen.Language);
        TapWhenReady("EventOffer/Card/Close");
        ASSERT_TRUE(game::SeesNoMore("EventOffer/Card"));
    }
}

// What no flow starts.

TEST_F(EventTest, ThePinMapAndTheProgressBarFollowTheLocation) {
    StartWithUnlockedEvent(RunningEvent(1));
    // The scene is loaded by hand over the running game, so the test also supplies what it needs:
    // the UI camera, the location and the numbers for the bar.
    engine::Content::LoadScene("EventPinMap");
    ASSERT_TRUE(Fingers::Sees("EventPinMap/Map"));
    Fingers::Find("EventPinMap")->Get<engine::Canvas>()->SetWorldCamera(&ui::UICamera::Instance()->Camera());
    Fingers::Wait(0.1f);
    CityMap2D& map = *Fingers::Find("EventPinMap/Map")->Get<CityMap2D>();
    EventScreenProgress& bar = *Fingers::Find("EventPinMap/Progress")->Get<EventScreenProgress>();
    map.Initialize(Events().ActiveEvent()->ShareLocation());
    bar.Initialize(1, 3, Location().Rewards());
    std::vector<std::string> tapped;
    map.MapObjectSelected.Add([&](auto&, Map2DObject& pin) { tapped.push_back(pin.LinkedLevelSettings->Id); });
    Fingers::Wait(0.1f);
    // Of the three pins only the second, the active room, reports its tap; the completed one and
    // the locked one stay silent.
    for (const char* pin : {"Map/1/Pin", "Map/2/Pin", "Map/3/Pin"}) Fingers::Tap(*Fingers::Find(pin));
    EXPECT_THAT(tapped, testing::ElementsAre("CabinKitchen"));
    Fingers::Picture("events/pin map 1");

    // The stars and the completion go into the data first, then the state is brought up to date,
    // and after that map and bar are told to redraw.
    Save().SaveLevelStars("CabinKitchen", 2);
    Location().CompleteActiveLevel();
    Location().UpdateStateData();
    map.UpdateMap();
    bar.UpdateProgress(2, 3);
    Fingers::Wait(4.5f);
    EXPECT_EQ(ShownStates("EventPinMap/Map"), "Completed Completed Waiting");
    // Two of three rooms fill 820 * 2 / 3, about 547, with a tolerance of 1.
    EXPECT_NEAR(engine::RectOf(Fingers::Find("Progress/Fill")->GetTransform()).Width(), 820 * 2 / 3.0f, 1);
    EXPECT_TRUE(Fingers::Find("Marker/Received") && Fingers::Find("Marker/Due"));
    Fingers::Picture("events/pin map 2");
    // Two hours open the last room, and the map has to follow without another call of UpdateMap.
    Pass(7200);
    Fingers::Wait(3);
    EXPECT_EQ(ShownStates("EventPinMap/Map"), "Completed Completed Unlocked");
}

TEST_F(EventTest, TheTownVariantShowsTheActiveLevelAsALockedOrder) {
    StartWithUnlockedEvent(RunningEvent(1, 0));
    // Swaps the city for the town by hand, while the second room is still locked for 30 minutes.
    Screen().Close();
    Fingers::Wait(0.2f);
    city::LocationSelector::LoadLocation("EventTown", {});
    ASSERT_TRUE(Fingers::Sees("PinLock"));
    const auto places = ui::UIScreenLayout::FindScreen<city::CityScreen3DBase>()->Map().GetMapObjectsWithOrder();
    // One place carries an order, the one for the active room; neither the completed room nor the
    // later one adds another.
    ASSERT_EQ(places.size(), 1u);
    EXPECT_EQ(places[0]->Id(), "rose-cottage");
    EXPECT_EQ(places[0]->Order()->Level()->Id, "CabinKitchen");
    Fingers::Wait(1);
    Fingers::Picture("events/town variant");
    // The lock has to go when the room's time comes, without the town being loaded again.
    Pass(1800);
    EXPECT_TRUE(game::SeesNoMore("PinLock"));
}

}  // namespace
}  // namespace events
