/*
 * Sends a character across a small navigation scene and checks where it ends up, how it is
 * animated on the way and what a stop leaves behind. The controller gives the character an agent
 * when it has to move, the agent carries it along the surfaces, and the character's state follows
 * the walk. Time passes in engine steps, 60 to a second. Walks in one test share the character, so
 * each starts where the last one ended.
 */
#include "meta/city/characters/NavigationController.h"

#include "meta/city/characters/CharactersLibrary.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace city {
namespace {

using engine::Vector3;
using State = CustomerController::State;

/// A yard with a wall across most of it, an island behind a link, and one that nothing leads to.
class NavigationControllerTest : public ProgramTest {
protected:
    // Runs after the members are made, so the surfaces, the link, the obstacle and the character
    // get a few engine steps before a test begins.
    NavigationControllerTest() { Wait(0.1f); }
    static void Wait(float seconds) { engine::Engine::Steps(static_cast<int>(seconds * 60)); }
    float DistanceTo(const Vector3& point) const { return Distance(person.GetTransform().Position(), point); }

    // The yard ends at x = 10 and the near island begins at x = 14, so only the link from 8 to 16
    // joins them. The box blocks x from -4 to 4 at z = 4 and leaves room to pass on both sides.
    NavigationController& navigation = *engine::MakeDescribed(R"({"NavigationController": {}, "children": [
        {"NavSurface": {"Outline": [[-10, 0, -10], [-10, 0, 10], [10, 0, 10], [10, 0, -10]]}},
        {"NavSurface": {"Outline": [[14, 0, -4], [14, 0, 4], [22, 0, 4], [22, 0, -4]]}},
        {"NavSurface": {"Outline": [[-40, 0, -4], [-40, 0, 4], [-30, 0, 4], [-30, 0, -4]]}},
        {"NavLink": {"From": [8, 0, 0], "To": [16, 0, 0]}},
        {"at": [0, 0, 4], "BoxCollider": {"Size": [8, 4, 1]}, "NavMeshObstacleCreator": {}}]})")
                                            .Get<NavigationController>();
    CustomerController& person = engine::Clone(CharactersLibrary::Instance().Player());
};

TEST_F(NavigationControllerTest, EveryWalkEndsWithTheCharacterStanding) {
    const struct {
        const char* what;
        Vector3 target, end;
        float speed;
    } walks[] = {{"no path", {-35, 0, 0}, {0, 0, 0}, 0},
                 {"over a link", {18, 0, 0}, {18, 0, 0}, 6},
                 {"stuck twice", {20, 0, 2}, {20, 0, 2}, 0.01f}};
    // The order matters. The walk without a path must leave the character at the origin, the
    // second takes it over the link, and the third goes on from there.
    for (const auto& walk : walks) {
        navigation.MoveCharacterTo(person, walk.target, walk.speed);
        // At a speed of 0.01 the last walk covers only 0.05 units in 5 s, though its target is
        // about 2.8 away. It can pass only if a character that makes no headway is put at its
        // target.
        Wait(5);
        EXPECT_LT(DistanceTo(walk.end), 0.3f) << walk.what;
        EXPECT_EQ(person.ActiveState(), State::Idle) << walk.what;
        EXPECT_FALSE(person.CharacterAgent->IsAIMoving()) << walk.what;
    }
}

TEST_F(NavigationControllerTest, WalksAroundScenery) {
    // Set before the walk begins, as it selects the carrying variants of both the walking and the
    // idle state.
    person.CarryBox = true;
    navigation.MoveCharacterTo(person, {0, 0, 8});
    EXPECT_EQ(person.ActiveState(), State::Carry_Walk);
    // This is the time for 8 units in a straight line, with a little to spare. The way round a
    // corner of the box is at least 11.6 units (5.3 + 1 + 5.3), so the character must still be
    // well short of the target.
    Wait(8 / person.AgentSpeed() + 0.3f);
    EXPECT_GT(DistanceTo({0, 0, 8}), 2) << "the straight way is blocked";
    Wait(4);
    EXPECT_LT(DistanceTo({0, 0, 8}), 0.3f);
    EXPECT_EQ(person.ActiveState(), State::Carry_Idle);
}

TEST_F(NavigationControllerTest, StridesKeepTheirLengthAtAnySpeedAndGrowWithTheCharacter) {
    const engine::Transform& body = person.GetTransform();
    const engine::Transform& foot = *person.Animator().GetTransform().FindPath("Hips/LeftLeg/LeftShin/LeftFoot");
    // The ground covered between two moments at which the left foot swings ahead of the body.
    const auto measureStride = [&](float speed, float scale) {
        person.GetTransform().SetLocalScale(Vector3::One * scale);
        // Each measurement starts from the same spot and runs 16 units along z = -6, clear of the
        // box, so only speed and scale differ.
        navigation.GetAgent(person, true)->Warp({-8, 0, -6});
        navigation.MoveCharacterTo(person, {8, 0, -6}, speed);
        // Skips the start of the walk, so that the strides are measured once it is under way.
        Wait(0.6f);
        std::vector<float> passes;
        // Starting with true means that a foot already in front isn't taken for a pass; it has to
        // fall behind first. The loop also ends with the walk, and then at() throws instead of
        // reading a pass that never came.
        for (bool wasAhead = true; passes.size() < 2 && person.CharacterAgent->IsAIMoving(); engine::Engine::Steps(1)) {
            const bool isAhead = foot.Position().x > body.Position().x;
            // The exchange stands first so that it stores the new value on every step, whatever
            // the rest of the condition gives.
            if (!std::exchange(wasAhead, isAhead) && isAhead) passes.push_back(body.Position().x);
        }
        return passes.at(1) - passes.at(0);
    };
    // The other measurements are compared with this one: half as fast again must give the same
    // stride, and a body at 0.27 of the size a stride of 0.27 times the length.
    const float stride = measureStride(person.AgentSpeed(), 1);
    EXPECT_NEAR(measureStride(person.AgentSpeed() * 1.5f, 1), stride, 0.15f);
    EXPECT_NEAR(measureStride(1.1f, 0.27f), stride * 0.27f, 0.05f);
}

TEST_F(NavigationControllerTest, AStoppedWalkLeavesTheNextStateAlone) {
    // Nothing has moved the character yet, so stopping it must neither fail nor leave an agent
    // behind.
    navigation.StopCharacterMovement(person);
    EXPECT_FALSE(person.CharacterAgent) << "stopping adds no agent";
    const auto walk = StartRoutine(&navigation, navigation.MoveCharacterToRoutine(person, {-8, 0, 0}));
    Wait(1);
    // Shows that the walk was really under way, facing its target in -x, before it is stopped.
    EXPECT_LT(person.GetTransform().Forward().x, -0.9f);
    navigation.StopCharacterMovement(person);
    person.SetState(State::Hugging);
    // Leaves time for a routine that was still alive to finish and set the idle state over the new
    // one.
    Wait(0.2f);
    EXPECT_FALSE(walk.IsRunning());
    EXPECT_EQ(person.ActiveState(), State::Hugging);
}

}  // namespace
}  // namespace city
