/*
 * Tests what happens around the start of the program: component hooks held back until the services
 * are there, the log of the start, settings taken from the publisher, and the levels of the
 * publisher's own log. Witness writes its hooks into a string of the test, so order and absence
 * can be compared as text. The other tests read the lists told and logged. Much here depends on
 * order, such as opening the save before an update of the settings or choosing the kind of build
 * before Start.
 */
#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/start/BootstrapLogger.h"
#include "game/core/start/DeferredComponent.h"
#include "game/core/start/VantorKitApp.h"
#include "game/core/start/VantorKitDebugWrapper.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;

using GameStartTest = ProgramTest;

/// Writes down which of its hooks came.
class Witness final : public DeferredComponent {
public:
    // Belongs to the test and must outlive the component. While it is null, hooks pass unrecorded.
    std::string* Heard = nullptr;
    bool IsContrary = false;  ///< switches itself off or on as soon as it can

protected:
    void DeferredAwake() override {
        Hear("awake ");
        // Comes after the hook is written down, so the hook that the switch sets off follows
        // "awake " in the text.
        if (IsContrary) SetEnabled(!IsEnabled());
    }
    void DeferredOnEnable() override { Hear("enable "); }
    void DeferredStart() override { Hear("start "); }
    void DeferredOnDisable() override { Hear("disable "); }
    void DeferredOnDestroy() override { Hear("destroy "); }

private:
    void Hear(const char* hook) const {
        if (Heard) *Heard += hook;
    }
    FIELDS(Witness)
};
REGISTER_TYPE(Witness)

TEST_F(GameStartTest, HooksThatCameTooEarlyFollowWhenTheServicesAreThere) {
    // The slots are the usual case, one that switches itself off, one that is off, one destroyed,
    // one added after the last frame, and one that is off and switches itself on.
    std::string heard[6];
    const auto add = [&](std::string& text) -> Witness& {
        auto& witness = engine::SceneObject::New("witness").Add<Witness>();
        witness.Heard = &text;
        return witness;
    };
    add(heard[0]);
    add(heard[1]).IsContrary = true;
    Witness& off = add(heard[2]);
    Witness& gone = add(heard[3]);
    Witness& late = add(heard[5]);
    late.IsContrary = true;
    // The engine's own hooks for these components come and go in these frames, and must be kept
    // instead of passed on.
    engine::Engine::Steps(2);
    off.SetEnabled(false);
    late.SetEnabled(false);
    engine::Destroy(&gone);
    // Lets a frame go by without time passing, so the destruction is carried out before the hooks
    // are released.
    engine::Engine::Step(0);
    add(heard[4]);
    EXPECT_THAT(heard, testing::Each(IsEmpty()));

    DeferredComponent::InvokeDeferredEvents();
    // Hooks follow the state of the moment, not the past: the one switched off gets just its
    // awake, and the destroyed one nothing. The last two are enabled but have no start yet, as
    // that waits for a frame.
    EXPECT_THAT(heard,
                ElementsAre("awake enable start ", "awake disable ", "awake ", "", "awake enable ", "awake enable "));
    engine::Engine::Steps(2);
    EXPECT_EQ(heard[4], "awake enable start ") << "from now on, hooks come when they should";
    // The strings end with this function, before the fixture does, so the components must speak
    // their last words now.
    engine::Engine::Stop();  // they speak at their end, too
}

TEST_F(GameStartTest, TheStepsOfTheStartBecomeOneEntryOfTheLog) {
    // Has to be set before Start, which decides whether there is a logger at all.
    isDevelopmentBuild = true;
    Start();
    const auto logger = BootstrapLogger::Current();
    ASSERT_TRUE(logger);
    logger->Log("The save is there");
    // Lines are gathered and handed over by Stop as a single entry. What is logged later is
    // dropped, and a second Stop writes nothing.
    EXPECT_THAT(told, IsEmpty());
    logger->Stop();
    logger->Log("too late");
    logger->Stop();
    std::string expected = "BootstrapLogger\n";
    for (const char* line : {"Log started", "Types are registered", "Before the splash screen", "The code is loaded",
                             "Before the first scene", "The save is there", "Done."})
        expected += "\\[[0-9.]+ s\\]: " + std::string(line) + "\n";
    EXPECT_THAT(told, ElementsAre(MatchesRegex(expected)));

    isDevelopmentBuild = false;
    Start();
    EXPECT_EQ(BootstrapLogger::Current(), nullptr) << "players don't need it";
}

TEST_F(GameStartTest, TheSettingsFollowThePublisher) {
    const auto send = [](const char* json) { engine::DesktopPublisher::Current().UpdateRemoteConfig(json); };
    GameSettings& settings = GameSettings::Instance();
    VantorKitApp::Init();
    send(R"({"_startingMoney": 7})");
    EXPECT_NE(settings.StartingMoney, 7) << "there is no save yet, and the start will take it over";

    GameSaveData::Open();
    engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 4'000'000'000;
    send(R"({"_startingMoney": 8, "_vipLevels": [{"_id": "Attic"}]})");
    EXPECT_EQ(settings.StartingMoney, 8);
    // The update names just an _id, so the type must be filled in when the settings are taken
    // over.
    EXPECT_EQ(settings.VipLevels.at(0)->Type, LevelType::Vip);
    EXPECT_TRUE(IapServiceHelper::HasAnySubsciption());
    // A value set by hand shows whether the old update is applied again: that would bring back the
    // 8.
    settings.StartingMoney = 9;
    VantorKitApp::ApplyRemoteConfig();
    EXPECT_EQ(settings.StartingMoney, 9) << "each update counts once";
}

TEST_F(GameStartTest, ThePublisherSaysNoMoreThanAnybodyWantsToRead) {
    using namespace VantorKitDebugWrapper;
    const auto talk = [] { Log("ready"), LogWarning("slow"), LogError("gone"); };
    talk();
    SetLevel(LogLevels::Info | LogLevels::Warnings);
    talk();
    SetLevel(LogLevels::None);
    talk();
    // The first round lets just the error through. Info and Warnings together then give "ready"
    // and "slow" but no error, so the levels are separate flags and not a scale. The last round
    // gives nothing.
    EXPECT_THAT(logged, ElementsAre("gone", "slow"));
    EXPECT_THAT(told, ElementsAre("ready"));
}

}  // namespace
}  // namespace game
