/*
 * Checks scenery that moves by itself: grass that is told where the walkers are, and a cat that
 * keeps varying its movements. Both cases step the engine and then read the outcome, from the
 * global shader values or from the cat's bones.
 */
#include "game/core/scene/AmbientAnimations.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/materials/ShaderValues.h"
#include "engine/scene/Transform.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

#include <set>

namespace game {
namespace {

using AmbientAnimationsTest = ProgramTest;

TEST_F(AmbientAnimationsTest, GrassKnowsWhatStandsInIt) {
    engine::SceneObject& meadow = engine::MakeDescribed(R"({"Grass": {}})");
    const auto count = [] { return engine::GlobalShaderValues().GetInt("_NumberOfGrassAgents"); };
    std::vector<engine::SceneObject*> walkers;
    // Six more than the shader takes, to see that the surplus is dropped instead of written past
    // the end.
    for (int i = 0; i < 70; ++i) {
        walkers.push_back(&engine::SceneObject::New("walker", meadow));
        walkers.back()->Add<GrassAgent>();
        walkers.back()->GetTransform().SetPosition({2, 3, 4});
    }
    engine::Engine::Step(0.01f);
    EXPECT_EQ(count(), 64) << "that is what the shader has room for";
    const auto* positions = std::get_if<std::vector<engine::Vector4>>(engine::GlobalShaderValues().Find("_Positions"));
    ASSERT_TRUE(positions);
    // The last place in use is checked. Walkers stand at height 3 but are reported one unit
    // higher.
    EXPECT_EQ(positions->at(63), (engine::Vector4{2, 4, 4, 0}));
    // Agents must sign off when deactivated, not only when destroyed.
    for (engine::SceneObject* walker : walkers) walker->SetActive(false);
    engine::Engine::Step(0.01f);
    EXPECT_EQ(count(), 0);
}

TEST_F(AmbientAnimationsTest, ACatNeverDoesTheSameForLong) {
    const engine::SceneObject& cat = engine::MakeDescribed(R"({"use": "rooms/Cat"})");
    const engine::Transform& tip = *cat.GetTransform().FindPath("Tail/Hanging/Tip");
    const engine::Transform& head = *cat.GetTransform().FindPath("Body/Head");
    const auto isLively = [&] {
        bool swishes = false, sniffs = false;
        // Forty seconds at 60 steps each. A movement seen once stays noted, so the two need not
        // happen together.
        for (int i = 0; i < 60 * 40; ++i) {
            engine::Engine::Step(1 / 60.0f);
            // The angle is measured from the unrotated pose, so a swing to either side counts.
            swishes = swishes || Angle(tip.LocalRotation(), {}) > 20;
            sniffs = sniffs || head.LocalPosition().z < -0.6f;
        }
        return swishes && sniffs;
    };
    EXPECT_TRUE(isLively());
    // Sleep may interrupt a movement halfway; both must start again after waking.
    cat.GetTransform().Owner().SetActive(false);
    engine::Engine::Steps(10);
    cat.GetTransform().Owner().SetActive(true);
    EXPECT_TRUE(isLively()) << "after a sleep, too";
}

}  // namespace
}  // namespace game
