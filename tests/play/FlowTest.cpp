/*
 * Plays longer stretches of the game and checks the turns between home, city, levels, offers and
 * results. A test starts the game with settings and often a save, both as JSON, then taps objects
 * found by the end of their path or calls GameManager to bring about a moment directly. It judges
 * the outcome by the scene, the save and the phone's log. Frames pass only while helpers wait, so
 * the order of waits and checks is part of each test. ASSERT_TRUE guards steps that the rest
 * depends on.
 */
#include "engine/audio/Sounds.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/render/Drawing.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Time.h"
#include "engine/ui/Text.h"
#include "framework/device/AudioService.h"
#include "framework/storage/DataProvider.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/dating/DatingProgressBar.h"
#include "game/level/stages/packing/PackBox.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "play/ItemCarrier.h"
#include "play/PlayTest.h"
#include "support/HomeSaves.h"
#include "ui/screens/UIScreenLayout.h"

namespace game {
namespace {

using engine::Fingers;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

/// Turns that the game takes beside the straight way from level to level.
using FlowTest = PlayTest;

TEST_F(FlowTest, APauseLeadsBackToTheBeginningOrHome) {
    StartGame("{}");
    Tap("Corner/Settings");
    ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
    Fingers::Wait(0.4f);
    Fingers::Picture("flow/settings");
    EXPECT_FALSE(Fingers::Find("Level/Restart")) << "there is none to begin again";
    // This first call throws away the sounds played so far, so that the next one returns only
    // those of the tap on the toggle.
    engine::Sounds::TakePlayed();
    Fingers::Tap(*Fingers::Find("Music/Toggle"));
    EXPECT_THAT(engine::Sounds::TakePlayed(), Contains(testing::Field(&engine::Sounds::Played::Clip, "Toggle")));
    // The switch has to reach both the save, for the next start, and the audio service, for now.
    EXPECT_TRUE(Save().MuteMusic && framework::AudioService::Instance().MuteMusic());
    Fingers::Back();
    EXPECT_TRUE(SeesNoMore("Settings/Safe"));

    PlayFromHome();
    ASSERT_TRUE(Fingers::Sees("Old things/kettle"));
    // This wait also feeds the level's play time, which must be above 1 before the pause.
    Fingers::Wait(1.5f);
    ItemCarrier::CarryTo(*Fingers::Find("Old things/kettle")->Get<Stuff>(), *engine::FindFirst<PackBox>());
    EXPECT_THAT(Save().CurrentLevel()->Stuff, testing::SizeIs(1));
    EXPECT_GT(Save().CurrentLevel()->PlayTime, 1);
    // Only the first of the three taps may open a pause. A screen for each tap would show in the
    // count below.
    for (int impatience = 0; impatience < 3; ++impatience) Fingers::Tap(*Fingers::Find("Corner/Pause"));
    ASSERT_TRUE(Fingers::Sees("Level/Restart"));
    EXPECT_EQ(ui::UIScreenLayout::Count(), 1);
    // The game's time stands still, yet the waits below still end, because Fingers counts its own
    // frames and not scaled time.
    EXPECT_EQ(engine::Time::Scale(), 0);
    Fingers::Wait(0.4f);
    Fingers::Picture("flow/pause");
    Fingers::Tap(*Fingers::Find("Level/Restart"));
    Fingers::Wait(3);
    EXPECT_EQ(engine::Time::Scale(), 1);
    ASSERT_TRUE(Fingers::Sees("Old things/kettle"));
    EXPECT_THAT(Save().CurrentLevel()->Stuff, IsEmpty());
    // The wait of three seconds includes the reload, so a fresh count stays below 3. A time
    // carried over from before the pause would add more than a second to it.
    EXPECT_LT(Save().CurrentLevel()->PlayTime, 3);

    Fingers::Tap(*Fingers::Find("Corner/Pause"));
    Tap("Level/Home");
    EXPECT_TRUE(SeesHome());
    EXPECT_FALSE(Level::Current());
    // Leaving for home is not finishing: the level number stays where it was.
    EXPECT_EQ(Save().LevelNumber, 1);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, APauseThatBeginsAsTheLevelEndsDoesNotStopTheResult) {
    StartGame("{}", R"({ "LevelName": "ChildRoom" })");
    Tap("Corner/Pause");
    ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
    // The level is completed in code while the pause screen is still up. The pause then has to
    // close and set the time scale back from 0 to 1, or the result would stand still.
    GameManager::Instance()->CompleteLevel(true, nullptr, 3, false);
    ASSERT_TRUE(SeesNoMore("Settings/Safe"));
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(FlowTest, AnOfferAtALevelsStartComesBeforeTheLevelsTutorial) {
    // The offer is due because level 7 is both in the list of offer levels and the current level
    // of the save.
    StartGame(R"({"_vipStoreScreenLevels": [7]})", R"({ "LevelName": "Fridge", "LevelNumber": 7 })");
    ASSERT_TRUE(Fingers::Sees("VipStoreScreen/Safe"));
    Fingers::Wait(2);
    Fingers::Picture("flow/offer");
    // A count of one means that the offer is alone; the tutorial may come only after Back has
    // closed it.
    EXPECT_EQ(ui::UIScreenLayout::Count(), 1);
    Fingers::Back();
    EXPECT_TRUE(Fingers::Sees("SortingTutorial/Shade"));
    EXPECT_FALSE(Fingers::Find("VipStoreScreen"));
}

TEST_F(FlowTest, BehindAnOfferNothingShowsOfTheLaterStages) {
    StartGame(R"({"_vipStoreScreenLevels": [6]})", R"({ "LevelName": "Bathroom", "LevelNumber": 6 })");
    ASSERT_TRUE(Fingers::Sees("VipStoreScreen/Safe"));
    EXPECT_FALSE(Fingers::Find("Bathroom/Boxes"));
    Fingers::Wait(1);
    Fingers::Back();
    // Back itself takes two frames, and 0.2 seconds more catch the offer while it is on its way
    // out.
    Fingers::Wait(0.2f);
    Fingers::Picture("flow/offer closing");
}

TEST_F(FlowTest, TheResultWaitsForTheAdvertAfterTheLevel) {
    StartGame("{}", R"({ "LevelName": "ChildRoom", "LevelNumber": 8, "_noAdsScreenLevels": [8] })");
    GameManager::Instance()->CompleteLevel(true, nullptr, 3, false);
    ASSERT_TRUE(Fingers::Sees("NoAdsScreen/Continue"));
    Fingers::Wait(1);
    Fingers::Picture("flow/ad break");
    // After a full second the result must still be held back. Back ends the break, and only then
    // can TakeReward find a result to close.
    EXPECT_FALSE(Fingers::Find("Result/Panel"));
    Fingers::Back();
    TakeReward();
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, TheAdBreakWaitsForThePlayerWhoGoesToTheStore) {
    StartGame("{}", R"({ "LevelName": "ChildRoom", "LevelNumber": 8, "_noAdsScreenLevels": [8] })");
    GameManager::Instance()->CompleteLevel(true, nullptr, 3, false);
    TapWhenReady("Widgets/Gems");
    TapWhenReady("NoAdsPack/Buy");
    // The purchase must not end the break by itself: five seconds later its button is still there,
    // and the player leaves with Back.
    Fingers::Wait(5);
    EXPECT_TRUE(Fingers::Find("NoAdsScreen/Continue"));
    Fingers::Back();
    TakeReward();
    // The pack was bought during the break, so the log must hold no interstitial for this level's
    // end.
    EXPECT_THAT(engine::PhoneLog::Lines(),
                testing::Not(Contains(R"(Adverts.ShowInterstitial("ad_interstitial_level_finish"))")));
}

TEST_F(FlowTest, AStartWithoutStarsShowsTheCountersToWhoeverHasPlayed) {
    // The completed level is what tells this player from a new one.
    StartGame("{}", R"({ "_currencies": [50, 0, 0, 0], "_completedLevels": ["ChildRoom"] })");
    EXPECT_TRUE(Fingers::Find("Widgets/Gems"));
}

TEST_F(FlowTest, SettingsThatOutlastTheHomeLoadNoSecondPlace) {
    // The pointer comes from a temporary string, which lives until the end of this statement and
    // thus for the whole call.
    StartGame("{}", home::SaveBefore("h1-living/walls").c_str());
    for (const auto& level : GameSettings::Instance().MainLevels) Save().SaveCompletedLevel(level->Id);
    Tap("Corner/Settings");
    ASSERT_TRUE(Fingers::Sees("Level/Home"));
    // The home is closed from beneath the settings, which stay open. Their home button is then
    // tapped although the city is already there, and a single screen at the end shows that no
    // other place was loaded over it.
    home::HomeScreen::Find()->ForceClose();
    ASSERT_TRUE(SeesCity());
    Tap("Level/Home");
    Fingers::Wait(3);
    EXPECT_EQ(ui::UIScreenLayout::Count(), 1);
}

TEST_F(FlowTest, AStoreThatIsOpenStaysAboveTheHomeThatLoadsMeanwhile) {
    StartGame("{}", R"({ "LevelName": "ChildRoom" })");
    GameManager::ShowStoreScreen();
    ASSERT_TRUE(Fingers::Sees("StoreScreen/Safe"));
    GameManager::Instance()->LoadLocation(true);
    ASSERT_TRUE(SeesHome());
    Fingers::Wait(2);
    const std::vector<ui::BaseUIScreen*> screens = ui::UIScreenLayout::Screens();
    // If the home had come out on top, it would be the last screen itself, and comparing its order
    // with itself would fail.
    EXPECT_LT(home::HomeScreen::Find()->Order(), screens.back()->Order());
    Fingers::Back();
    EXPECT_TRUE(SeesNoMore("StoreScreen/Safe"));
}

TEST_F(FlowTest, ALevelThatIsNotFurnishedYetCanBePlayedAllTheSame) {
    // The list holds this one level only, so playing from home must lead to it.
    StartGame(R"({"_mainLevels": [{"_id": "GameSession", "_size": 1}]})");
    PlayFromHome();
    Tap("Controls/Tutorial");
    Fingers::Wait(0.5f);
    Fingers::Picture("flow/tutorial");
    // The tap goes to the button's place on the screen, not to the button, so the shade above can
    // catch it. The same tap wins the level once the tutorial is closed.
    Fingers::Tap(*Fingers::Find("Controls/Win"));
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning()) << "the shade keeps fingers from everything else";
    Fingers::Tap(*Fingers::Find("Controls/Tutorial"));
    EXPECT_TRUE(SeesNoMore("Tutorials/Shade"));
    Fingers::Tap(*Fingers::Find("Controls/Win"));
    CloseResult();
    EXPECT_TRUE(SeesHome());
    EXPECT_EQ(Save().LevelNumber, 2);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, APlaceThatCantBeOpenedIsLeftOutOrTriedAgain) {
    // The test spoils scene files, so it works on its own copy; the intact ones stay in "content".
    CopyContent();
    // A lone bracket is unfinished JSON, so neither place can be read and the game has nowhere to
    // go.
    for (const char* scene : {"home/HomeScreen", "city/CityScreen"})
        engine::Files::WriteText(content + "/scenes/" + scene + ".json", "[");
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(Fingers::Sees("Alert/Content"));
    Fingers::Wait(1);
    Fingers::Picture("flow/no place");
    for (const char* scene : {"HomeScreen", "CityScreen"}) EXPECT_THAT(logged, Contains(testing::StartsWith(scene)));

    // Only the city is mended, before the tap that sets off the next try. The home stays broken,
    // so the game must leave it out and go on from the city.
    std::filesystem::copy("content/scenes/city/CityScreen.json", content + "/scenes/city",
                          std::filesystem::copy_options::overwrite_existing);
    Fingers::Tap({540, 300});
    ASSERT_TRUE(WaitForStart());
    PlayFromCity();
    EXPECT_TRUE(Fingers::Sees("Level/Tea corner"));
}

TEST_F(FlowTest, SlipsInThePublishersSettingsKeepNobodyOut) {
    // The home has nothing but an id and the list of main levels is empty, and still the start
    // must succeed and the city offer something to play.
    engine::DesktopPublisher::Current().RemoteConfigText =
        R"({"_homeSettings": [{"_id": "home-02"}], "_mainLevels": []})";
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(WaitForStart());
    ASSERT_TRUE(SeesCity());
    EXPECT_TRUE(Fingers::Find("Pins/VipPin") || Fingers::Find("Pins/SortingPin")) << "another queue steps in";
}

TEST_F(FlowTest, AResultThatCantBeShownEndsTheLevelAllTheSame) {
    CopyContent();
    engine::Files::WriteText(content + "/scenes/screens/ResultScreen.json", "[");
    StartGame("{}", R"({ "LevelName": "TeaCorner_001_tutorial" })");
    // The balance is read after the start, so that money given at the beginning does not count as
    // reward.
    const int gems = Save().Get(Currency::Gems);
    FinishLevel();
    OpenGifts();
    EXPECT_TRUE(SeesHome());
    // The reward and the next level number may not depend on the result screen, which can't be
    // read here.
    EXPECT_EQ(Save().Get(Currency::Gems), gems + GameSettings::Instance().FirstLevelReward.Gems);
    EXPECT_EQ(Save().LevelNumber, 2);
}

TEST_F(FlowTest, ThereAreGiftsAfterALevelWhileAnyAreLeft) {
    CopyContent();
    // Three gifts are just enough for one box. The player keeps one of them, and the two that
    // remain open no second box.
    engine::Files::WriteText(content + "/settings/ItemsLibrary.json",
                             R"({ "_giftStuff": ["items/gifts/Globe", "items/gifts/Camera", "items/gifts/Bonsai"] })");
    StartGame("{}", R"({ "LevelName": "TeaCorner_001_tutorial" })");
    FinishLevel();
    TakeReward();
    ASSERT_TRUE(Fingers::Sees("Gifts/Stage"));
    EXPECT_EQ(Save().LevelNumber, 2) << "the level is counted and saved before";
    TapWhenReady("Gifts/Open");
    EXPECT_TRUE(SeesNoMore("Gifts/Stage")) << "two items are too few for another box";
    EXPECT_THAT(Save().CollectedStuff(), testing::SizeIs(1));
    EXPECT_TRUE(SeesHome());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, ALevelThatGoesOnIsCountedOnceItIsThereAgain) {
    StartGame("{}", R"({ "LevelName": "TeaCorner_001_tutorial" })");
    ASSERT_TRUE(Fingers::Sees("Level/Tea corner"));
    // The last argument makes the level go on after its result. Until it is back, it neither runs
    // nor counts: the number is still 1 when the result closes and turns 2 only later.
    GameManager::Instance()->CompleteLevel(true, {}, -1, true);
    EXPECT_FALSE(GameManager::Instance()->IsLevelRunning());
    CloseResult();
    EXPECT_EQ(Save().LevelNumber, 1);
    ASSERT_TRUE(Fingers::WaitUntil([] { return Save().LevelNumber == 2; }));
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
    EXPECT_TRUE(Fingers::Find("Level/Tea corner"));
    EXPECT_EQ(Save().LevelName, "");

    // A level that went on must also bear a restart, which would show leftovers of the first round
    // in the log.
    GameManager::Instance()->RestartLevel();
    Fingers::Wait(3);
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, ASaveFromTheCloudTakesOverAtOnce) {
    // "First date" is the one level of type 2, and the cloud's save lists it as completed; the
    // progress bar of the dates is checked against it below.
    StartGame(
        R"({"_mainLevels": [{"_id": "TeaCorner_001_tutorial"}, {"_id": "ChildRoom"}, {"_id": "First date", "_type": 2}]})",
        R"({ "LevelName": "TeaCorner_001_tutorial" })");
    // The new save arrives in the middle of a pause, so taking it over must also close the
    // settings and let time run again.
    Tap("Corner/Pause");
    ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
    auto save = std::make_shared<GameSaveData>();
    engine::LoadRecord(*save, engine::ReadJson(R"({ "LevelName": "ChildRoom", "_completedLevels": ["First date"] })"),
                       "cloud");
    save->Set(Currency::Gems, 777, "cloud");
    save->Set(Currency::Stars, 1, "cloud");
    // The provider gets the new save first, because the call below applies what the provider
    // holds.
    framework::ZephraGameSaveData::DataProvider()->SetData(save);
    bool isDone = false;
    GameManager::Instance()->ReapplyGameSaveAndRestartLevel([&isDone] { isDone = true; });
    ASSERT_TRUE(Fingers::WaitUntil([&isDone] { return isDone; }));
    EXPECT_TRUE(Fingers::Find("Level/Attic") && !Fingers::Find("Level/Tea corner") && !Fingers::Find("Settings"));
    EXPECT_TRUE(GameManager::Instance()->IsLevelRunning());
    EXPECT_EQ(engine::Time::Scale(), 1);
    // The cloud's 777 gems must arrive unchanged; starting money or a reward on top would make the
    // number larger.
    EXPECT_EQ(Fingers::Find("Gems/Value")->Get<engine::Text>()->Value(), "777") << "nothing is given twice";
    DatingProgressBar& dates = GameManager::Instance()->HudManager().DatingProgressBar();
    EXPECT_EQ(
        std::ranges::count_if(dates.Owner().AllBelow<DatingProgressBarItem>(true), &DatingProgressBarItem::IsFull), 1);
    // From here on the bar is filled only for the picture; no check depends on the two hearts.
    dates.Show(false);
    dates.UpdateHearts(2);
    Fingers::Wait(3);
    Fingers::Picture("flow/dates");
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, ASortingLevelIsCountedOnceHoweverOftenItBegins) {
    const char* config = R"({"_mainLevels": [{"_id": "TeaCorner_001_tutorial", "_type": 5}]})";
    // Two free levels are left. The first start takes one, and neither the restart nor the second
    // run of the game may bring the 1 down to 0.
    StartGame(config, R"({ "FreeSortingLevelsNumber": 2 })");
    PlayFromHome();
    ASSERT_TRUE(Fingers::WaitUntil([] { return GameManager::Instance()->IsLevelRunning(); }));
    EXPECT_EQ(Save().FreeSortingLevelsNumber, 1);
    GameManager::Instance()->RestartLevel();
    Fingers::Wait(3);
    // The pause comes before the new start as on a phone that puts the game away. The second
    // StartGame is given no save, so it goes on from what the first run left.
    engine::Engine::Pause(true);
    Start();
    engine::Drawing::DrawOnDemand();
    StartGame(config);
    ASSERT_TRUE(Fingers::Sees("Level/Tea corner"));
    EXPECT_EQ(Save().FreeSortingLevelsNumber, 1);
    EXPECT_THAT(engine::PhoneLog::Lines(), Contains(R"(Analytics.LevelStarted(1, "TeaCorner_001_tutorial_sorting"))"));
}

TEST_F(FlowTest, ABuildingCanBeVisitedAgain) {
    // The level is at once the current one and among those completed, which makes this a second
    // visit.
    StartGame(R"({"_mainLevels": [{"_id": "TeaCorner_001_tutorial", "_type": 3}]})",
              R"({ "LevelName": "TeaCorner_001_tutorial", "_completedLevels": ["TeaCorner_001_tutorial"] })");
    Tap("Corner/Pause");
    ASSERT_TRUE(Fingers::Sees("Level/Home"));
    EXPECT_FALSE(Fingers::Find("Level/Restart"));
    Fingers::Back();
    FinishLevel();
    EXPECT_TRUE(SeesHome());
    // The save names no currencies, so the player begins with the starting money, and any payment
    // for the visit would show as a difference.
    EXPECT_EQ(Save().Get(Currency::Gems), GameSettings::Instance().StartingMoney) << "it doesn't pay twice";
}

TEST_F(FlowTest, ASpecialOrderWaitsInTown) {
    // Without sorting levels, the order is the only one of the two queues with something to offer
    // in town.
    StartGame(R"({ "_sortingLevels": [] })",
              R"({ "LevelNumber": 5, "_completedLevels": ["TeaCorner_001_tutorial", "ChildRoom"],
                         "_homeData": [{ "_id": "home-02", "OpenedOnLevel": 1 }],
                         "_tutorials": { "TapToPin": false, "TapToHome": false } })");
    // The ticket has to be there before the order is opened, since the order is begun with its
    // paid button.
    Save().Set(Currency::Tickets, 1, "test");
    ASSERT_TRUE(Fingers::Sees("Pins/VipPin"));
    Fingers::Wait(1.5f);
    Fingers::Picture("flow/order");
    Tap("Pins/VipPin");
    Tap("Vip/PaidStart");
    ASSERT_TRUE(Fingers::Sees("Level/Bakery"));
    Fingers::Wait(1.5f);
    Fingers::Picture("flow/bakery");
    FinishLevel();
    CloseResult();
    ASSERT_TRUE(SeesCity());
    EXPECT_FALSE(Fingers::Find("Pins/VipPin")) << "the next one takes its time";
    // An order is played beside the main levels, so finishing it leaves their number at 5.
    EXPECT_EQ(Save().LevelNumber, 5);
    EXPECT_THAT(engine::PhoneLog::Lines(), Contains(HasSubstr("Bakery_vip")));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(FlowTest, TheUserInterfaceCanBeHidden) {
    StartGame("{}");
    GameManager& game = *GameManager::Instance();
    std::vector<bool> changes;
    game.UiVisibilityChanged.Add([&changes](bool visible) { changes.push_back(visible); });
    // Only real changes are announced. The interface is visible at first, so the first true is
    // silent, false is told once, its repetition is silent, and the last true is told: false,
    // true.
    for (const bool visible : {true, false, false, true}) game.SetUiVisible(visible);
    EXPECT_THAT(changes, testing::ElementsAre(false, true));
    EXPECT_TRUE(game.UiVisible());
}

// The huge duration keeps the event from ending during the test. Its second level is locked for a
// while after the first, which leads to the notice at the end.
TEST_F(FlowTest, LevelsOfAnEventLeadAlongItsStrip) {
    // The event has begun today, and its first level is the one that the player left in the middle.
    StartGame(
        R"({ "_specialEventsSettings": { "_eventsSettings": [{
                   "_id": "Picnic", "_duration": 1e12, "_locationSettings": { "_levelLockDurations": [3600], "_eventLevels": [
                       { "_level": { "_id": "TeaCorner_001_tutorial", "_type": 4 } }, { "_level": { "_id": "ChildRoom", "_type": 4 } } ] } }] } })",
        R"({ "LevelName": "TeaCorner_001_tutorial", "LevelNumber": 5, "_homeData": [{ "_id": "home-02", "OpenedOnLevel": 1 }],
                   "SpecialEvent": { "id": "Picnic" } })");
    // The first event level is finished here, so the count of the event must become 1 while the
    // main level number stays 5.
    FinishLevel();
    CloseResult();
    ASSERT_TRUE(SeesCity());
    EXPECT_TRUE(Fingers::Find("Corner/Event"));
    Fingers::Wait(1.5f);
    Fingers::Picture("flow/event");
    ASSERT_TRUE(Save().SpecialEvent);
    EXPECT_EQ(Save().SpecialEvent->locationSaveData.completedLevelsCount, 1);
    EXPECT_EQ(Save().LevelNumber, 5) << "the main levels wait";
    EXPECT_THAT(engine::PhoneLog::Lines(), Contains(R"(Analytics.ExtraLevelStarted("TeaCorner_001_tutorial_event"))"));
    EXPECT_THAT(engine::PhoneLog::Lines(),
                Contains(HasSubstr(R"(Analytics.ExtraLevelCompleted("TeaCorner_001_tutorial_event", )")));
    // The notice about the next room is looked for only after the game has been paused, as it is
    // meant for a player who is away.
    engine::Engine::Pause(true);
    EXPECT_THAT(engine::PhoneLog::Lines(), Contains(HasSubstr("The next room is open!"))) << "for the next level";
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace game
