#include "engine/assets/Resources.h"
#include "game/level/items/shelves/GridShelf.h"
#include "play/home/StoryPlayer.h"

namespace home {
namespace {

using LivingAtHomeTest = StoryPlayer;

TEST_F(LivingAtHomeTest, ThingsCanBeMovedAtHome) {
    StartBefore("h1-living/lamp");
    const game::GridShelf& table = *Map().GetObject("h1-living/sofa")->Owner().Below<game::GridShelf>();
    game::Stuff& mug =
        *engine::Clone(*engine::Resources::Load<engine::SceneObject>("items/Mug"), &Map().Owner()).Get<game::Stuff>();
    mug.GetTransform().SetPosition(table.GetTransform().Position() - engine::Vector3{0.5f, 0, 0});
    Fingers::Wait(0.1f);
    ASSERT_TRUE(mug.SnapToClosestPossibleShelfAndKeepRotation(true));
    Map().SnapTo(&mug, false);
    Fingers::Wait(0.5f);

    const engine::Camera& camera = *Map().Camera();
    const engine::Bounds before = mug.GetVisibleBounds();
    // It floats above the finger.
    const engine::Vector3 freeSpot = before.Center + engine::Vector3{0.8f, 0, 0};
    const engine::Vector2 finger =
        camera.WorldToScreen(freeSpot).XY() - engine::Vector2{0, game::GameSettings::Instance().FingerStuffOffset};
    Fingers::Drag(camera.WorldToScreen(before.Center).XY(), finger);
    Fingers::Wait(0.5f);
    Picture("life/mug moved");
    EXPECT_EQ(mug.GetTransform().Parent(), &table.GetTransform());
    EXPECT_NEAR(mug.GetVisibleBounds().Min().y, before.Min().y, 0.05f);
    EXPECT_LT(Distance(mug.GetVisibleBounds().Center, freeSpot), 0.3f);

    Fingers::Tap(*Fingers::Find("Home/Play"));
    EXPECT_TRUE(Fingers::WaitUntil([] { return game::GameManager::Instance()->IsLevelRunning(); }));
}

}  // namespace
}  // namespace home
