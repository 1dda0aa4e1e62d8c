/*
 * Drives navigation through a running engine: the helpers put ground, obstacles and walkers into
 * the scene, and the tests ask for paths or step frames and compare positions. FindPath gives an
 * answer at once, while SetDestination starts a walk that needs Engine::Step to get on. HasPath
 * turns false when a walk ends, whether the agent has arrived or its way has gone, so the tests
 * check the position as well where arrival matters.
 */
#include "engine/Engine.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/navigation/NavTriangles.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

class NavigationTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }

    // The outline goes round the rectangle from min, along z first. Equal heights in min and max
    // give level ground; different ones would tilt it along z.
    static SceneObject& Floor(const Vector3& min, const Vector3& max) {
        SceneObject& object = SceneObject::New("floor");
        object.Add<NavSurface>().Outline = {min, {min.x, max.y, max.z}, max, {max.x, min.y, min.z}};
        return object;
    }
    static NavObstacle& Obstacle(const Vector3& at, const Vector3& size) {
        SceneObject& object = SceneObject::New("obstacle");
        object.GetTransform().SetPosition(at);
        NavObstacle& obstacle = object.Add<NavObstacle>();
        obstacle.Size = size;
        // Carving cuts the obstacle out of the ground, so that FindPath has to go round it or
        // fails.
        obstacle.Carves = true;
        return obstacle;
    }
    static NavAgent& Walker(const Vector3& at) {
        SceneObject& object = SceneObject::New("walker");
        NavAgent& agent = object.Add<NavAgent>();
        agent.Warp(at);
        return agent;
    }
    static Vector3 At(const Component& component) { return component.GetTransform().Position(); }
    /// Frames until the walk has ended; the longest that a story would wait.
    static int WalkToEnd(const NavAgent& agent) {
        int frames = 0;
        // The cap of 6000 frames, 100 seconds, turns a walk without end into a large number
        // instead of a test that hangs.
        for (; agent.HasPath() && frames < 6000; ++frames) Engine::Step(1.0f / 60);
        return frames;
    }
};

TEST_F(NavigationTest, WalksAtItsSpeedAndEndsAtThePoint) {
    Floor({0, 0, 0}, {40, 0, 40});
    NavAgent& agent = Walker({5, 0, 5});
    EXPECT_LT(Distance(At(agent), Vector3{5, 0, 5}), 0.02f);
    agent.SetDestination({15, 0, 5});
    EXPECT_TRUE(agent.HasPath());
    EXPECT_NEAR(agent.RemainingDistance(), 10, 0.02f);
    Engine::Steps(60);
    // Sixty steps make one second, so at a speed of 2.2 the agent has come from 5 to 7.2.
    EXPECT_NEAR(At(agent).x, 7.2f, 0.1f);
    EXPECT_NEAR(agent.Velocity().x, 2.2f, 0.01f);
    EXPECT_LT(Angle(agent.GetTransform().Forward(), Vector3::Right), 1);
    Time::SetScale(0);
    const Vector3 place = At(agent);
    Engine::Steps(10);
    EXPECT_EQ(At(agent), place);
    Time::SetScale(1);
    // Of the 10 units 7.8 are left: 60 * 7.8 / 2.2 is about 213 frames. The margin of 5 leaves
    // room for a walk that ends just short of the point.
    EXPECT_NEAR(static_cast<float>(WalkToEnd(agent)), 60 * 7.8f / 2.2f, 5);
    EXPECT_LT(Distance(At(agent), Vector3{15, 0, 5}), 0.12f);
    EXPECT_EQ(agent.RemainingDistance(), 0);
    EXPECT_EQ(agent.Velocity(), Vector3::Zero);
    // A target 0.05 away is nearer than the 0.12 allowed above for arrival, so no walk begins.
    agent.SetDestination(At(agent) + Vector3{0.05f, 0, 0});
    EXPECT_FALSE(agent.HasPath()) << "it is there already";
}

TEST_F(NavigationTest, WithoutAWayThereIsNoWalk) {
    NavAgent& agent = Walker({1, 2, 3});
    EXPECT_EQ(At(agent), (Vector3{1, 2, 3}));  // no ground: exactly there
    agent.SetDestination({5, 0, 5});
    agent.Move({1, 0, 0});
    EXPECT_FALSE(agent.FindPath({5, 0, 5}));
    Engine::Steps(3);
    EXPECT_EQ(At(agent), (Vector3{1, 2, 3}));

    Floor({0, 0, 0}, {20, 0, 20});
    Floor({30, 0, 0}, {50, 0, 20});
    // Now that there is ground, Warp sets the agent down on it, from a height of 4 to 0.
    agent.Warp({10, 4, 10});
    EXPECT_NEAR(At(agent).y, 0, 0.02f);
    // The target lies on ground, but the gap from x 20 to 30 parts it from the agent's floor.
    EXPECT_FALSE(agent.FindPath({40, 0, 10}));
    EXPECT_TRUE(agent.FindPath({21, 0, 10})) << "just beside the ground is on it";
    // A point 4 beyond the edge is too far out to be drawn to the ground; 1 beyond was near
    // enough.
    EXPECT_FALSE(agent.FindPath({24, 0, 10}));
    agent.SetDestination({40, 0, 10});
    EXPECT_FALSE(agent.HasPath());
    agent.SetEnabled(false);
    agent.SetDestination({15, 0, 10});
    EXPECT_FALSE(agent.HasPath());
}

TEST_F(NavigationTest, ObstaclesCountForTheNextPathInTheSameCall) {
    // Two rooms with a door between them.
    Floor({0, 0, 0}, {40, 0, 20});
    // Along z this wall covers -4 to 10, the next one 14 to 24 and the door 10 to 14, so together
    // they shut the floor's whole width of 20.
    Obstacle({20, 1, 3}, {1, 2, 14});
    Obstacle({20, 1, 19}, {1, 2, 10});
    NavObstacle& door = Obstacle({20, 1, 12}, {1, 2, 4});
    NavAgent& agent = Walker({10, 0, 10});
    EXPECT_FALSE(agent.FindPath({30, 0, 10}));
    door.SetEnabled(false);
    const auto path = agent.FindPath({30, 0, 10});
    ASSERT_TRUE(path);
    // Straight across is 20. The opening starts at z 10 and the path keeps clear of its edge: a
    // bend to z 10.8 makes 2 * sqrt(100 + 0.64), about 20.06.
    EXPECT_GT(path->Length(At(agent)), 20.05f);  // through the door, not through the wall
    door.SetEnabled(true);
    EXPECT_FALSE(agent.FindPath({30, 0, 10}));
    // At z 40 the door is off the floor, so moving it opens the way just as disabling it did.
    door.GetTransform().SetPosition({20, 1, 40});
    agent.SetDestination({30, 0, 10});
    ASSERT_TRUE(agent.HasPath());

    // The door closes while it is on its way: the walk ends.
    Engine::Steps(30);
    door.GetTransform().SetPosition({20, 1, 12});
    EXPECT_LT(WalkToEnd(agent), 3);
}

TEST_F(NavigationTest, AMeshIsGroundWhereItIsNotTooSteep) {
    // A ramp up to a terrace, and a wall that joins the terrace to the ground as well.
    Mesh& mesh = Mesh::New("ramp");
    // The ramp rises 5 over a length of 20, about 14 degrees; the wall falls 5 over a length of 1,
    // about 79 degrees.
    mesh.SetVertices({{0, 0, 0},
                      {0, 0, 8},
                      {20, 5, 8},
                      {20, 5, 0},
                      {30, 5, 8},
                      {30, 5, 0},
                      {31, 0, 8},
                      {31, 0, 0},
                      {45, 0, 8},
                      {45, 0, 0}});
    // Wound so that the cross product of two sides points up, as the top of the ground.
    mesh.SetTriangles({0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5, 5, 4, 6, 5, 6, 7, 7, 6, 8, 7, 8, 9});
    SceneObject& object = SceneObject::New("ramp");
    object.Add<MeshFilter>().SharedMesh = &mesh;
    // Outline stays unset here, so the ground comes from the mesh of the MeshFilter beside it.
    object.Add<NavSurface>();
    NavAgent& agent = Walker({2, 0.5f, 4});
    agent.SetDestination({25, 5, 4});
    while (agent.HasPath()) {
        Engine::Step(1.0f / 60);
        // The ramp climbs a quarter of x and ends at 5: at x 8 the agent must stand at 2, at x 25
        // at 5.
        EXPECT_NEAR(At(agent).y, std::min(At(agent).x / 4, 5.0f), 0.1f);
    }
    EXPECT_NEAR(At(agent).x, 25, 0.2f);
    // The ground beyond x 31 meets the terrace along the steep wall alone, so there is no way down
    // to it.
    EXPECT_FALSE(agent.FindPath({40, 0, 4}));
}

TEST_F(NavigationTest, TheGroundCanBeShown) {
    Floor({0, 0, 0}, {20, 0, 10});
    Obstacle({10, 1, 5}, {2, 2, 2});
    const NavTriangles shown = NavTriangles::Now();
    ASSERT_EQ(shown.Indices.size() % 3, 0u);
    float area = 0;
    for (std::size_t i = 0; i < shown.Indices.size(); i += 3) {
        auto corner = [&](std::size_t of) { return shown.Vertices[static_cast<std::size_t>(shown.Indices[i + of])]; };
        // Half the upward part of the cross product is the triangle's area seen from above. It is
        // signed, so a triangle facing down would lower the sum.
        area += Cross(corner(1) - corner(0), corner(2) - corner(0)).y / 2;
    }
    // Walkable ground keeps 0.8 from edges and obstacles: 20 by 10 shrinks to 18.4 by 8.4, and the
    // hole of 2 by 2 grows to 3.6 by 3.6. That leaves about 141.6.
    EXPECT_NEAR(area, 18.4f * 8.4f - 3.6f * 3.6f, 5);
}

TEST_F(NavigationTest, ACharacterLeavesItsOwnHole) {
    Floor({0, 0, 0}, {40, 0, 40});
    NavAgent& agent = Walker({20, 0, 20});
    NavObstacle& own = agent.Add<NavObstacle>();
    own.Carves = true;
    own.Size = {3, 6, 3};
    NavAgent& other = Walker({10, 0, 20});
    const auto around = other.FindPath({30, 0, 20});
    ASSERT_TRUE(around);
    EXPECT_GT(around->Length(At(other)), 20.2f);
    // The agent stands in the middle of the hole it carves. Once the obstacle is off, the path
    // made in the same call runs straight, 10 long, without waiting for a frame.
    own.SetEnabled(false);
    agent.SetDestination({30, 0, 20});
    EXPECT_NEAR(agent.RemainingDistance(), 10, 0.05f);
    Engine::Step(0.1f);
    EXPECT_GT(At(agent).x, 20.1f);
    EXPECT_LT(std::abs(At(agent).z - 20), 0.05f);
}

TEST_F(NavigationTest, OthersAreSteeredAroundAndNoMeetingLastsForEver) {
    Floor({0, 0, 0}, {40, 0, 3});  // a corridor for hardly more than one
    NavAgent& a = Walker({2, 0, 1.5f});
    NavAgent& b = Walker({38, 0, 1.5f});
    a.SetDestination({38, 0, 1.5f});
    b.SetDestination({2, 0, 1.5f});
    // Whichever call runs first steps both walkers, so the second counts just the frames still
    // missing, and the sum is the time until both have ended. Unhindered, 36 units at 2.2 take
    // about 980 frames.
    EXPECT_LT(WalkToEnd(a) + WalkToEnd(b), 3000);
    EXPECT_LT(Distance(At(a), Vector3{38, 0, 1.5f}), 0.2f);
    EXPECT_LT(Distance(At(b), Vector3{2, 0, 1.5f}), 0.2f);

    Floor({0, 0, 10}, {40, 0, 40});
    a.Warp({5, 0, 25});
    // The straight way would lead within 0.1 of b, which has no path and stands still, so the
    // whole distance kept comes from a's steering.
    b.Warp({15, 0, 25.1f});
    a.SetDestination({25, 0, 25});
    float nearest = 100;
    while (a.HasPath()) {
        Engine::Step(1.0f / 60);
        nearest = std::min(nearest, Distance(At(a), At(b)));
    }
    EXPECT_GT(nearest, 1.2f);
    EXPECT_LT(Distance(At(a), Vector3{25, 0, 25}), 0.2f);
}

TEST_F(NavigationTest, LinksAreCrossedByTheAgentOrByTheGame) {
    Floor({0, 0, 0}, {20, 0, 10});
    Floor({25, 2, 0}, {45, 2, 10});
    SceneObject& object = SceneObject::New("step");
    object.GetTransform().SetPosition({0, 0, 5});
    NavLink& link = object.Add<NavLink>();
    // The ends are local to the link's object: with it at z 5, this one lies at (19, 0, 5) in the
    // world.
    link.From = {19, 0, 0};
    link.To = {26, 2, 0};
    link.IsBothWays = false;
    NavAgent& agent = Walker({10, 0, 5});
    agent.SetDestination({35, 2, 5});
    WalkToEnd(agent);
    EXPECT_LT(Distance(At(agent), Vector3{35, 2, 5}), 0.2f);
    EXPECT_FALSE(agent.FindPath({10, 0, 5})) << "one way only";

    agent.Warp({10, 0, 5});
    // The agent now walks to the link and waits there; the game has to move it and then call
    // CompleteLink.
    agent.CrossesLinks = false;
    agent.SetDestination({35, 2, 5});
    for (int i = 0; i < 600 && !agent.IsOnLink(); ++i) Engine::Step(1.0f / 60);
    ASSERT_TRUE(agent.IsOnLink());
    const Vector3 end = agent.LinkEnd();
    EXPECT_LT(Distance(end, Vector3{26, 2, 5}), 0.3f);
    agent.GetTransform().SetPosition({22, 8, 5});  // in mid-jump
    Engine::Steps(30);
    EXPECT_EQ(At(agent), (Vector3{22, 8, 5}));
    // The object has to stand at the link's end before CompleteLink, since the walk goes on from
    // there.
    agent.GetTransform().SetPosition(end);
    agent.CompleteLink();
    EXPECT_LT(WalkToEnd(agent), 600);
    EXPECT_LT(Distance(At(agent), Vector3{35, 2, 5}), 0.2f);
}

TEST_F(NavigationTest, GroundGoesWithItsScene) {
    // With no ground yet, Warp leaves the agent exactly here, a place that the scene's floor will
    // cover later.
    NavAgent& agent = Walker({5, 0, 5});
    SceneObject& floor = SceneObject::NewTemplate("floor");
    floor.Add<NavSurface>().Outline = {{0, 0, 0}, {0, 0, 20}, {20, 0, 20}, {20, 0, 0}};
    Scenes::Add("city", {&floor});
    // The step lets the added scene come in, so that its surface counts before a destination is
    // set.
    Engine::Step(0.01f);
    agent.SetDestination({15, 0, 5});
    EXPECT_TRUE(agent.HasPath());
    Scenes::Unload(*Scenes::Find("city"));
    Engine::Steps(3);
    EXPECT_FALSE(agent.HasPath());
    EXPECT_FALSE(agent.FindPath({15, 0, 5}));
}

}  // namespace
}  // namespace engine
