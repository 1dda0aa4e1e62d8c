/*
 * Wins a level and checks what follows: the host Chloe offering an event, a VIP order, or a plain
 * return to the city. The tests get there in two ways: Meet() rewrites the first building's
 * settings in a running game and starts its level from the city, while StartInStudioFlat() loads a
 * save that already stands in the room. After that they act mostly through taps. Host(), HasPin()
 * and TalkUntil() look her up by scene path and dereference the result, so she must be on the
 * scene before they are called.
 */
#include "meta/events/offers/SpecialEventsStage.h"

#include "game/level/stages/Level.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/city/data/BuildingSettings.h"
#include "meta/city/orders/Order.h"
#include "play/events/EventPlayTest.h"

namespace events {
namespace {

using game::TapWhenReady;

class SpecialEventsStageTest : public EventPlayTest {
protected:
    /// Wins a level whose building is linked to that event. The level comes back as a meeting place, or else the player
    /// visits the building.
    void Meet(const std::string& linkedEvent, const std::string& scene) {
        // The save unlocks winter_cabin, so the host has something to offer when linkedEvent names
        // it, and nothing when it is "gone".
        StartWithUnlockedEvent(R"("ProposedEvents": ["winter_cabin"],)");
        game::GameSettings& settings = game::GameSettings::Instance();
        settings.BuildingsSettings[0]->UnlockLevelId = scene;
        settings.BuildingsSettings[0]->SpecialEventId = linkedEvent;
        if (!settings.GetLevelSettings(scene))
            settings.MainLevels.push_back(std::make_shared<game::LevelSettings>(game::LevelSettings{.Id = scene}));
        // Has to come after the changes above, so that the lookup by id also finds a level that
        // was just added.
        settings.InitializeLevelDictionaries();
        Screen().CloseAndStartLevel(settings.GetLevelSettings(scene), city::StartSource::Pin, false);
        ASSERT_TRUE(IsLevelStarted());
        EXPECT_FALSE(Fingers::Find("Host/Chloe"));
        game::FinishLevel();
        game::CloseResult();
        // Without an event to offer, the win leads to the city, and the host appears when the
        // level is started a second time.
        if (linkedEvent == "gone") {
            ASSERT_TRUE(game::SeesCity()) << "the host would have nothing to say";
            Screen().CloseAndStartLevel(settings.GetLevelSettings(scene), city::StartSource::Pin, false);
        }
        ASSERT_TRUE(Fingers::Sees("Host/Chloe"));
        Fingers::Wait(2);
    }
    /// In the last room, which becomes a meeting place. `members` are further members of the save.
    void StartInStudioFlat(const std::string& settings = "{}", const std::string& members = "") {
        WithoutGraphics();
        // The members are spliced in right before LevelName, so a text that isn't empty must end
        // with a comma.
        StartGame(settings, ("{" + members + R"("LevelName": "StudioFlat", "LevelNumber": 8,
            "_currencies": [100, 5, 0, 10], "_homeData": [{ "_id": "home-02", "OpenedOnLevel": -9,
            "_objectsData": { "h1-living/plants": { "SelectedSkinId": "h1-living/plants/1" } } }] })")
                                .c_str());
    }
    // Relies on the save above: 100 gems and level number 8. Counting the win twice would give two
    // rewards or the number 10.
    static void ExpectStudioFlatIsPaidOnce() {
        EXPECT_EQ(Save().Get(game::Currency::Gems), 100 + game::GameSettings::Instance().GetLevelReward(3).Gems);
        EXPECT_EQ(Save().LevelNumber, 9);
    }
    static SpecialEventCharacter& Host() { return *Fingers::Find("Host/Chloe")->Get<SpecialEventCharacter>(); }
    static bool HasPin() { return Host().Pin().Owner().IsActive(); }
    /// Taps the host's pin, and then through the conversation until the object appears.
    static void TalkUntil(std::string_view path, const std::string& picture = "") {
        Fingers::Tap(Host().Pin().Owner());
        Fingers::Wait(2.5f);
        // The exit is hidden during the talk, which lets TalkUntil("Level/Exit") wait for its
        // return.
        EXPECT_FALSE(Fingers::Find("Level/Exit"));
        if (!picture.empty()) Fingers::Picture(picture);
        // Ten taps are the limit, so a conversation that never brings the object fails below
        // instead of looping on.
        for (int line = 0; line < 10 && !Fingers::Find(path); ++line) {
            Fingers::Tap(Fingers::PlaceOf(Host().Owner()));
            Fingers::Wait(1);
        }
        ASSERT_TRUE(Fingers::Find(path));
    }
};

TEST_F(SpecialEventsStageTest, TheHostOffersTheEventUntilItIsAccepted) {
    Meet("winter_cabin", "StudioFlat");
    EXPECT_FALSE(Fingers::Find("Level/Exit")) << "the tutorial leaves only the pin";
    EXPECT_FALSE(Fingers::Find("Stage/RoomProgress"));
    Fingers::Picture("events/meeting 1 tutorial");
    TalkUntil("EventOffer/Card", "events/meeting 2 talk");
    EXPECT_THAT(TextOf("Card/Description"), testing::StartsWith("Chloe has"));
    // Closing the card is no refusal: the exit appears, and the pin leads to the same offer again.
    TapWhenReady("EventOffer/Card/Close");
    ASSERT_TRUE(Fingers::Sees("Level/Exit"));
    EXPECT_FALSE(Save().Tutorials().SpecialEventLevelTutorial);
    Fingers::Wait(1);
    TalkUntil("EventOffer/Card");
    TapWhenReady("Card/Accept");
    EXPECT_TRUE(SeesLocation());
}

TEST_F(SpecialEventsStageTest, AGameKilledOnTheResultGoesOnToTheMeetingAndIsPaidOnce) {
    StartInStudioFlat();
    game::FinishLevel();
    ASSERT_TRUE(Fingers::Sees("Result/Panel"));
    // The game is paused and killed while the result is still open. The next start has to go on to
    // the meeting, with the reward neither lost nor given again.
    engine::Engine::Pause(true);
    Kill();
    WithoutGraphics();
    StartGame();
    game::OpenGifts();
    ASSERT_TRUE(Fingers::Sees("Host/Chloe"));
    ExpectStudioFlatIsPaidOnce();
}

TEST_F(SpecialEventsStageTest, ALevelWithoutMeetingEndsOnce) {
    WithoutGraphics();
    // The first two cases rule out the meeting by settings, the last two by the state of the event
    // in the save. Each round loads its own save, so the amounts start from 100 gems and level 8
    // again.
    const struct {
        const char* Why;
        std::string Settings, Save;
    } cases[] = {{"only unpacking", R"({ "_onlyUnpackingMode": true })", ""},
                 {"excluded", R"({ "_excludedStages": ["StudioFlat/special_events"] })", ""},
                 {"the event is running", "{}", RunningEvent(1)},
                 {"the event is over", "{}", R"("CompletedEvents": ["winter_cabin"],)"}};
    for (const auto& [why, settings, save] : cases) {
        SCOPED_TRACE(why);
        StartInStudioFlat(settings, save);
        game::FinishLevel();
        game::CloseResult();
        EXPECT_TRUE(game::SeesCity());
        ExpectStudioFlatIsPaidOnce();
    }
}

TEST_F(SpecialEventsStageTest, AReplayCanBeRestartedAndIsPaidBeforeTheHostComesBack) {
    WithoutGraphics();
    Meet("gone", "StudioFlat");
    TapWhenReady("Level/Exit");
    ASSERT_TRUE(game::SeesCity());
    // Read after the first, paid win, so that the checks at the end see only what the replay adds.
    const int gems = Save().Get(game::Currency::Gems), levelNumber = Save().LevelNumber;
    // Asks for the current level at each call, so after the restart it reads the new level and not
    // the old one.
    const auto stageIndex = [] { return game::Level::Current()->SaveData()->ActiveStageIndex; };
    Screen().CloseAndStartLevel(game::GameSettings::Instance().GetLevelSettings("StudioFlat"),
                                city::StartSource::Gallery, true);
    ASSERT_TRUE(IsLevelStarted());
    const engine::Ref<game::Level> first = game::Level::Current();
    Fingers::Wait(2);
    first->CompleteStage(*first->CurrentStage());
    ASSERT_EQ(stageIndex(), 1);
    game::GameManager::Instance()->RestartLevel();
    // The reference turns false once the old level is gone. Without that wait, IsLevelStarted()
    // could be answered by the level that is about to be replaced.
    ASSERT_TRUE(Fingers::WaitUntil([&] { return !first; }) && IsLevelStarted());
    EXPECT_EQ(stageIndex(), 0);

    // Meet() unlocked this event, so the host now comes right after the result, without another
    // visit.
    game::GameSettings::Instance().BuildingsSettings[0]->SpecialEventId = "winter_cabin";  // an event to offer
    game::FinishLevel();
    game::CloseResult();
    ASSERT_TRUE(Fingers::Sees("Host/Chloe"));
    EXPECT_EQ(Save().Get(game::Currency::Gems), gems + game::GameSettings::Instance().LevelReplayAdditionalReward.Gems);
    EXPECT_EQ(Save().LevelNumber, levelNumber);
}

TEST_F(SpecialEventsStageTest, AnotherRoomStaysHalfFinishedWhenTheStudioFlatBeginsAnew) {
    // The save names two rooms: StudioFlat is the one being played, and Bathroom is stored as
    // unfinished with a play time of 60. If the restart overwrote the stored level, the 60 would
    // be lost.
    StartInStudioFlat("{}", R"("_currentLevel": { "LevelSceneName": "Bathroom", "PlayTime": 60 },)");
    const engine::Ref<game::Level> first = game::Level::Current();
    TapWhenReady("Corner/Pause");
    TapWhenReady("Level/Restart");
    ASSERT_TRUE(Fingers::WaitUntil([&] { return !first; }) && IsLevelStarted());
    EXPECT_EQ(Save().CurrentLevel()->PlayTime, 60);

    city::CityScreenBase::SetCurrentLevel(game::GameManager::Instance()->CurrentLevel(), true);
    EXPECT_EQ(Save().CurrentLevel()->PlayTime, 60) << "a replay";
}

TEST_F(SpecialEventsStageTest, TheNextVipOrderStartsFromTheMeetingPlace) {
    WithoutGraphics();
    Meet("gone", "DemoMeeting");
    // With 2 there is no order from rosa. The number goes back to 1 before the next call, because
    // its result is dereferenced.
    Save().LastVipLevelNumber = 2;
    EXPECT_FALSE(SpecialEventsStage::GetVipLevelOrder("rosa"));
    Save().LastVipLevelNumber = 1;
    SpecialEventsStage::StartVipLevel(SpecialEventsStage::GetVipLevelOrder("rosa")->Level());
    EXPECT_TRUE(Fingers::WaitUntil(
        [] { return game::Level::Current() && game::Level::Current()->LevelSceneName() == "FlowerShop"; }));
}

TEST_F(SpecialEventsStageTest, AnotherUnlockedEventIsNotOfferedAndAVipLetsThePlayerGo) {
    Meet("gone", "DemoMeeting");
    EXPECT_FALSE(HasPin());
    EXPECT_TRUE(Fingers::Find("Level/Exit"));

    // The host had nothing to offer so far. The new type is set before the pin is asked for, and
    // TalkUntil() needs that pin to tap.
    Host().SetEventType(EventCharacterType::Event_VipLevel);
    Host().ShowPinIfHasEvent();
    Fingers::Wait(1);
    TalkUntil("Level/Exit");
    TapWhenReady("Level/Exit");
    EXPECT_TRUE(game::SeesCity());
    EXPECT_FALSE(Events().ActualActiveEvent());
}

}  // namespace
}  // namespace events
