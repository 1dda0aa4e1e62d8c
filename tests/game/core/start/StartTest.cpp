#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "game/core/start/BootstrapLogger.h"
#include "game/core/start/DeferredComponent.h"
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
    std::string* Heard = nullptr;
    bool IsShy = false;  ///< switches itself off as soon as it can

protected:
    void DeferredAwake() override {
        Hear("awake ");
        if (IsShy) SetEnabled(false);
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
    std::string heard[5];
    const auto add = [&](std::string& text) -> Witness& {
        auto& witness = engine::SceneObject::New("witness").Add<Witness>();
        witness.Heard = &text;
        return witness;
    };
    add(heard[0]);
    add(heard[1]).IsShy = true;
    Witness& off = add(heard[2]);
    Witness& gone = add(heard[3]);
    engine::Engine::Steps(2);
    off.SetEnabled(false);
    engine::Destroy(&gone);
    engine::Engine::Step(0);
    add(heard[4]);
    EXPECT_THAT(heard, testing::Each(IsEmpty()));

    DeferredComponent::InvokeDeferredEvents();
    EXPECT_THAT(heard, ElementsAre("awake enable start ", "awake disable ", "awake ", "", "awake enable "));
    engine::Engine::Steps(2);
    EXPECT_EQ(heard[4], "awake enable start ") << "from now on, hooks come when they should";
    engine::Engine::Stop();  // they speak at their end, too
}

TEST_F(GameStartTest, TheStepsOfTheStartBecomeOneEntryOfTheLog) {
    EXPECT_EQ(BootstrapLogger::Current(), nullptr) << "players don't need it";
    BootstrapLogger logger;
    logger.Log("too early");
    logger.Start();
    logger.Log("The save is there");
    logger.Stop();
    logger.Log("too late");
    logger.Stop();
    EXPECT_THAT(logged, ElementsAre(MatchesRegex("BootstrapLogger\n"
                                                 "\\[[0-9.]+ s\\]: Log started\n"
                                                 "\\[[0-9.]+ s\\]: The save is there\n"
                                                 "\\[[0-9.]+ s\\]: Done\\.\n")));
}

}  // namespace
}  // namespace game
