/*
 * Lets bodies fall, collide, sleep and hang from joints in a running engine, then compares where
 * they end with places worked out by hand. Box makes what stays fixed, a collider without a body;
 * Item adds a RigidBody with mass and drag to it. Bodies move just while the engine steps, so each
 * test sets up its scene, steps long enough for it to settle and then measures. Frames and physics
 * steps are not the same, which shows in the test on game time.
 */
#include "engine/physics/RigidBody.h"

#include "engine/Engine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

class RigidBodyTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }

    static SceneObject& Box(const std::string& name, const Vector3& at, const Vector3& size) {
        SceneObject& object = SceneObject::New(name);
        object.GetTransform().SetPosition(at);
        object.Add<BoxCollider>().SetSize(size);
        return object;
    }
    static RigidBody& Item(const std::string& name, const Vector3& at, const Vector3& size = Vector3::One) {
        RigidBody& body = Box(name, at, size).Add<RigidBody>();
        body.Mass = 8;
        body.LinearDrag = body.AngularDrag = 1;
        return body;
    }
};

TEST_F(RigidBodyTest, FallsOntoWhatIsFixedAndSleepsThere) {
    Box("floor", {0, -0.5f, 0}, {20, 1, 20});
    RigidBody& item = Item("item", {3, 2, 1});
    // Under a parent that is turned and large, the place in the world counts all the same.
    SceneObject& room = SceneObject::New("room");
    room.GetTransform().SetRotation(Quaternion::Euler(0, 0, 90));
    room.GetTransform().SetLocalScale({2, 2, 2});
    // Changes the parent but not the place in the world, so the item still falls from (3, 2, 1),
    // straight down in world terms.
    item.GetTransform().SetParent(&room.GetTransform());
    Engine::Steps(180);
    EXPECT_TRUE(item.IsAsleep());
    const Vector3 place = item.GetTransform().Position();
    EXPECT_NEAR(place.x, 3, 0.001f);
    EXPECT_NEAR(place.y, 0.5f, 0.001f);
    EXPECT_NEAR(place.z, 1, 0.001f);
    EXPECT_LT(Angle(item.GetTransform().Rotation(), Quaternion::Identity), 0.1f);
    Engine::Steps(60);
    // Compared exactly, since a sleeping body must not creep at all.
    EXPECT_EQ(item.GetTransform().Position(), place);
}

TEST_F(RigidBodyTest, ASleeperWakesWhenItsGroundGoes) {
    SceneObject& shelf = Box("shelf", {0, 5, 0}, {4, 0.2f, 4});
    Box("floor", {0, -0.5f, 0}, {20, 1, 20});
    RigidBody& lower = Item("lower", {0, 5.7f, 0});
    RigidBody& upper = Item("upper", {0, 6.8f, 0});
    Engine::Steps(180);
    ASSERT_TRUE(lower.IsAsleep() && upper.IsAsleep());
    // The shelf's top is at 5.1, so the lower item rests at 5.6 and the upper one at 6.6.
    EXPECT_NEAR(upper.GetTransform().Position().y, 6.6f, 0.005f);

    // A kinematic body goes where code puts it and ignores gravity. Taking it away must wake the
    // upper item, which then sinks by one to 5.6.
    lower.IsKinematic = true;  // as while a finger holds it
    lower.GetTransform().SetPosition({10, 10, 0});
    Engine::Steps(180);
    EXPECT_NEAR(upper.GetTransform().Position().y, 5.6f, 0.005f);
    EXPECT_EQ(lower.GetTransform().Position(), (Vector3{10, 10, 0}));
    // Switching off the collider must wake the sleeper as well; it falls on to the floor and rests
    // at 0.5.
    shelf.SetActive(false);
    Engine::Steps(240);
    EXPECT_NEAR(upper.GetTransform().Position().y, 0.5f, 0.005f);
    shelf.SetActive(true);
    shelf.Get<BoxCollider>()->SetTrigger(true);
    lower.IsKinematic = false;
    lower.GetTransform().SetPosition({0, 6, 0});
    Engine::Steps(240);
    // The lower item starts above the shelf, falls through it and lands on the upper one: 0.5 + 1
    // = 1.5.
    EXPECT_NEAR(lower.GetTransform().Position().y, 1.5f, 0.01f) << "a trigger holds nothing";
}

TEST_F(RigidBodyTest, PushesAndStepsFollowGameTime) {
    RigidBody& item = Item("item", {});
    item.UseGravity = false;
    item.LinearDrag = 0;
    // Changes the velocity at once, before any step. The mass of 8 has no part in it: the push
    // acts as an acceleration over one step, 150 * 0.02 = 3.
    item.Push({0, -150, 0});
    EXPECT_EQ(item.Velocity(), (Vector3{0, -3, 0}));
    // Eleven steps are taken and ten are seen: 10 * 0.02 * 3 = 0.6.
    Engine::Steps(11, 0.02f);  // what is shown is one step behind
    EXPECT_NEAR(item.GetTransform().Position().y, -0.6f, 0.001f);
    item.GetTransform().SetPosition({5, 0, 0});  // moved by code, it keeps its speed
    Engine::Steps(11, 0.02f);
    EXPECT_NEAR(item.GetTransform().Position().y, -0.6f, 0.001f);
    EXPECT_EQ(item.Velocity(), (Vector3{0, -3, 0}));

    Time::SetScale(0);
    Engine::Steps(10, 0.02f);
    EXPECT_NEAR(item.GetTransform().Position().y, -0.6f, 0.001f);
    Time::SetScale(1);
    Engine::Step(1);  // a long frame: five steps, no more
    // Five steps of 0.02 at a speed of 3 add 0.3 to the 0.6; the rest of the long frame is
    // dropped.
    EXPECT_NEAR(item.GetTransform().Position().y, -0.9f, 0.001f);

    item.SetVelocity({});
    item.UseGravity = true;
    Engine::Steps(50, 0.02f);
    // With the drag still at 0, fifty steps make one second of free fall.
    EXPECT_NEAR(item.Velocity().y, -9.81f, 0.01f);
    item.LinearDrag = 1;
    item.UseGravity = false;
    item.SetVelocity({10, 0, 0});
    Engine::Steps(50, 0.02f);
    EXPECT_NEAR(item.Velocity().x, 3.64f, 0.01f);  // 0.98 to the 50th
}

TEST_F(RigidBodyTest, FastThingsStopAtThinWalls) {
    Box("wall", {3, 0, 0}, {0.05f, 4, 4});
    RigidBody& item = Item("item", {}, {0.5f, 0.5f, 0.5f});
    item.UseGravity = false;
    // At 60 the item covers 1.2 in a step of 0.02. From 2.4 it would go to 3.6 and never overlap
    // the wall, so a check at the end of each step alone would miss it.
    item.SetVelocity({60, 0, 0});
    Engine::Steps(60);
    EXPECT_LT(item.GetTransform().Position().x, 3);
}

TEST_F(RigidBodyTest, AHeapInABoxComesToRestInside) {
    Box("floor", {0, -0.5f, 0}, {6, 1, 6});
    for (float side : {-1.0f, 1.0f}) {
        // Each wall is 1 thick around 2.5, so the inner faces stand at 2 on all four sides.
        Box("wall", {side * 2.5f, 2, 0}, {1, 4, 6});
        Box("wall", {0, 2, side * 2.5f}, {6, 4, 1});
    }
    std::vector<RigidBody*> items;
    for (int i = 0; i < 12; ++i) {
        // Items start one above the other with small shifts sideways and different heights and
        // turns, so they topple into a heap instead of standing as a tower.
        items.push_back(&Item("item", {0.3f * static_cast<float>(i % 3 - 1), 1.5f + static_cast<float>(i), 0},
                              {1, 0.5f + 0.1f * static_cast<float>(i % 4), 1}));
        items.back()->GetTransform().SetRotation(Quaternion::Euler(0, static_cast<float>(37 * i), 0));
    }
    Engine::Steps(900);
    for (std::size_t i = 0; i < items.size(); ++i) {
        EXPECT_TRUE(items[i]->IsAsleep()) << i;
        const Vector3 place = items[i]->GetTransform().Position();
        EXPECT_LT(std::abs(place.x), 2) << i;
        EXPECT_LT(std::abs(place.z), 2) << i;
        // The thinnest item is 0.5 high and its centre cannot rest below 0.25, so anything under
        // 0.2 has sunk into the floor.
        EXPECT_GT(place.y, 0.2f) << i;
        // Starting j below i takes each pair once and never an item with itself.
        for (std::size_t j = 0; j < i; ++j)
            EXPECT_LT(Physics::Penetration(*items[i]->Get<Collider>(), *items[j]->Get<Collider>()), 0.01f);
    }
}

TEST_F(RigidBodyTest, JointsHoldLimbsTogetherWithinTheirLimits) {
    // An arm of two parts, stretched out sideways from a wall.
    RigidBody& upper = Item("upper arm", {1, 5, 0}, {2, 0.4f, 0.4f});
    RigidBody& lower = Item("lower arm", {3, 5, 0}, {2, 0.4f, 0.4f});
    // Without Other the joint holds the body to a fixed point in the world, here the arm's left
    // end at (0, 5, 0).
    Joint& shoulder = upper.Add<Joint>();
    shoulder.Anchor = {-1, 0, 0};
    shoulder.Axis = Vector3::Right;
    shoulder.SwingLimit = 60;
    Joint& elbow = lower.Add<Joint>();
    elbow.Other = &upper;
    elbow.Anchor = {-1, 0, 0};
    // Both anchors name the same point, x 2, each in the space of its own body.
    elbow.OtherAnchor = {1, 0, 0};
    elbow.Axis = Vector3::Right;
    elbow.SwingLimit = 10;
    Engine::Steps(300);
    const Transform &a = upper.GetTransform(), &b = lower.GetTransform();
    EXPECT_LT(Distance(a.PointToWorld({-1, 0, 0}), Vector3{0, 5, 0}), 0.05f);
    EXPECT_LT(Distance(a.PointToWorld({1, 0, 0}), b.PointToWorld({-1, 0, 0})), 0.05f);
    // Gravity would pull the arm straight down, 90 degrees from its start, but the swing limit
    // stops it at 60. The elbow lets the lower part hang about 10 further.
    EXPECT_NEAR(Angle(a.Right(), Vector3::Right), 60, 6);
    EXPECT_NEAR(Angle(b.Right(), a.Right()), 10, 3);
    // The lower part's centre hangs near y 2.3. One second of falling with a drag of 1 covers
    // about 3.6, enough to take it below 0.
    DestroyNow(&elbow);
    Engine::Steps(60);
    EXPECT_LT(b.Position().y, 0) << "it has come off";
}

TEST_F(RigidBodyTest, ABodyIsAllCollidersBelowItAndEndsWithItsObject) {
    Box("floor", {0, -0.5f, 0}, {20, 1, 20});
    SceneObject& table = SceneObject::New("table");
    table.GetTransform().SetPosition({0, 1.2f, 0});
    for (float x : {-1.0f, 1.0f}) {
        for (float z : {-1.0f, 1.0f}) {
            BoxCollider& leg = SceneObject::New("leg", table).Add<BoxCollider>();
            // The legs reach from the table's origin up to 1, so a table that stands on the floor
            // has its own y at 0.
            leg.GetTransform().SetLocalPosition({x, 0.5f, z});
            leg.SetSize({0.1f, 1, 0.1f});
        }
    }
    // The table has no collider of its own; the body takes its shape from the four legs below it.
    RigidBody& body = table.Add<RigidBody>();
    Engine::Steps(180);
    EXPECT_NEAR(table.GetTransform().Position().y, 0, 0.002f);
    EXPECT_LT(Angle(table.GetTransform().Rotation(), Quaternion::Identity), 0.2f);
    // Without its body the table is fixed again, colliders and all, and stays exactly where it is
    // put.
    DestroyNow(&body);
    table.GetTransform().SetPosition({0, 1, 0});
    Engine::Steps(30);
    EXPECT_EQ(table.GetTransform().Position().y, 1);
    DestroyNow(&table);
    // Nothing is expected here except that stepping still works once the table and its legs are
    // gone.
    Engine::Steps(2);
}

}  // namespace
}  // namespace engine
