/*
 * Checks that an overlay button keeps touches from the room only where it lies and only while it
 * is interactable and active.
 */
#include "game/level/items/input/GameplayTouchesBlocker.h"

#include "engine/ui/controls/Button.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using GameplayTouchesBlockerTest = ProgramTest;

TEST_F(GameplayTouchesBlockerTest, KeepsTouchesFromTheRoomWhileItsButtonWorks) {
    const engine::SceneObject& screen = engine::MakeDescribed(
        R"({"rect": {}, "Canvas": {"Mode": "Overlay"}, "children": [
            {"name": "Hint", "rect": {"size": [200, 100]}, "Image": {}, "Button": {}, "GameplayTouchesBlocker": {}}]})");
    engine::Engine::Step(0);
    // The button is 200 wide around x 540, so it covers 440 to 640 and leaves 700 free.
    const engine::Vector2 middle{540, 960}, beside{700, 960};
    EXPECT_TRUE(GameplayTouchesBlocker::AnyBlocks(middle));
    EXPECT_FALSE(GameplayTouchesBlocker::AnyBlocks(beside));
    auto& button = engine::Find<engine::Button>(screen, "Hint");
    button.SetInteractable(false);
    EXPECT_FALSE(GameplayTouchesBlocker::AnyBlocks(middle));
    // Made interactable again first, so that only the inactive object can explain the last result.
    button.SetInteractable(true);
    button.Owner().SetActive(false);
    EXPECT_FALSE(GameplayTouchesBlocker::AnyBlocks(middle));
}

}  // namespace
}  // namespace game
