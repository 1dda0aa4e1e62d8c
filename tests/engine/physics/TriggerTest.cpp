/*
 * Checks who is told when colliders and rectangles begin and cease to meet. The tests set up
 * objects, step the engine, and compare the notes that Doorman components append to one shared
 * list. An object without a Doorman can be met but leaves no notes of its own. Next empties the
 * list before its frame, so anything noted between two frames is lost unless a test steps the
 * engine itself.
 */
#include "engine/Engine.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RectTrigger.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <gmock/gmock.h>

#include <functional>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Shared by all Doormen and outlives each test, so SetUp empties it.
std::vector<std::string> heard;

/// Notes who comes and goes.
class Doorman : public Component {
public:
    std::function<void()> OnEnter;

protected:
    void OnTriggerEnter(Collider& other) override {
        // Noted before OnEnter runs, since that may destroy the other object and its name with it.
        heard.push_back(Name() + " + " + other.Name());
        if (OnEnter) OnEnter();
    }
    void OnTriggerLeave(Collider& other) override { heard.push_back(Name() + " - " + other.Name()); }
    void OnRectTriggerEnter(RectTrigger& other) override { heard.push_back(Name() + " + " + other.Name()); }
    void OnRectTriggerLeave(RectTrigger& other) override { heard.push_back(Name() + " - " + other.Name()); }
    FIELDS(Doorman)
};
REGISTER_TYPE(Doorman)

class TriggerTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        heard.clear();
    }
    void TearDown() override { Engine::Stop(); }

    // The collider keeps its default size, and the tests rely on it being 1 wide: two cubes 0.5
    // apart overlap, and at a distance of 1 they are flush.
    static BoxCollider& Cube(const std::string& name, float x, bool isTrigger, bool isHeard) {
        SceneObject& object = SceneObject::New(name);
        object.GetTransform().SetPosition({x, 0, 0});
        if (isHeard) object.Add<Doorman>();
        BoxCollider& collider = object.Add<BoxCollider>();
        collider.SetTrigger(isTrigger);
        return collider;
    }
    /// What is heard in the next frame.
    static std::vector<std::string> Next() {
        heard.clear();
        Engine::Step(0.01f);
        return heard;
    }
};

// Wall and slot are triggers, person and chair are solid. The wall's pairs with person and chair
// give two notes each; the slot has no Doorman, so its three pairs give one each, seven in all.
TEST_F(TriggerTest, BothSidesHearWhoComesAndGoes) {
    BoxCollider& wall = Cube("wall", 0, true, true);
    BoxCollider& person = Cube("person", 0.5f, false, true);
    Cube("chair", 0.5f, false, true);  // solid things don't meet each other
    Cube("slot", 0.2f, true, false);
    EXPECT_THAT(Next(), UnorderedElementsAre("wall + person", "person + wall", "wall + chair", "chair + wall",
                                             "wall + slot", "person + slot", "chair + slot"));
    // A meeting that goes on is not announced again.
    EXPECT_THAT(Next(), IsEmpty());
    // Meetings are still followed while game time stands still.
    Time::SetScale(0);
    person.GetTransform().SetPosition({1, 0, 0});  // flush with the wall
    EXPECT_THAT(Next(), UnorderedElementsAre("wall - person", "person - wall"));
    // The wall itself hears nothing once it is off. The person left it before, so only the chair
    // has an end to note.
    wall.SetEnabled(false);
    EXPECT_THAT(Next(), ElementsAre("chair - wall"));
}

TEST_F(TriggerTest, TheSideThatStaysHearsOfAnEnd) {
    using Ending = std::function<void(BoxCollider&)>;
    const std::pair<const char*, Ending> endings[] = {
        {"switched off", [](BoxCollider& c) { c.SetEnabled(false); }},
        {"deactivated", [](BoxCollider& c) { c.Owner().SetActive(false); }},
        {"destroyed", [](BoxCollider& c) { Destroy(&c.Owner()); }},
        {"destroyed at once", [](BoxCollider& c) { DestroyNow(&c); }},
    };
    for (const auto& [how, end] : endings) {
        BoxCollider& wall = Cube("wall", 0, true, true);
        BoxCollider& person = Cube("person", 0.5f, false, true);
        Next();
        // Emptied before the ending and not after it, as Next would do, so that a note made during
        // the call itself counts too.
        heard.clear();
        end(person);
        // The second frame leaves time for an ending that takes effect late, and would show a note
        // made twice.
        Engine::Steps(2);
        EXPECT_THAT(heard, ElementsAre("wall - person")) << how;
        // Otherwise this wall would meet the one of the next round.
        DestroyNow(&wall.Owner());
    }
}

TEST_F(TriggerTest, NobodyHearsWhenBothGoOrWhenOneIsBackInTime) {
    SceneObject& room = SceneObject::New("room");
    BoxCollider& wall = Cube("wall", 0, true, true);
    BoxCollider& person = Cube("person", 0.5f, false, true);
    wall.GetTransform().SetParent(&room.GetTransform());
    person.GetTransform().SetParent(&room.GetTransform());
    Next();
    // Meetings are compared from frame to frame, so going off and on between two frames leaves no
    // trace.
    person.SetEnabled(false);
    person.SetEnabled(true);
    EXPECT_THAT(Next(), IsEmpty());
    room.SetActive(false);
    EXPECT_THAT(Next(), IsEmpty());
    // Having been hidden ended the meeting silently, so both sides hear of a new one.
    room.SetActive(true);
    EXPECT_EQ(Next().size(), 2u);
    heard.clear();
    DestroyNow(&room);
    EXPECT_THAT(Next(), IsEmpty());
}

TEST_F(TriggerTest, AHearerMayDestroyWhoItMeets) {
    BoxCollider& trap = Cube("trap", 0, true, true);
    BoxCollider& mouse = Cube("mouse", 0.5f, false, true);
    // Destroys the mouse in the midst of the telling. It never notes the trap, while the trap
    // hears both the coming and the end within the same frame.
    trap.Get<Doorman>()->OnEnter = [&mouse] { DestroyNow(&mouse.Owner()); };
    EXPECT_THAT(Next(), ElementsAre("trap + mouse", "trap - mouse"));
}

TEST_F(TriggerTest, RectanglesMeetWhateverTheirDepth) {
    SceneObject& view = SceneObject::New("view");
    view.Add<RectTrigger>().Size = {10, 10};
    SceneObject& page = SceneObject::New("page");
    page.Add<Doorman>();
    RectTrigger& trigger = page.Add<RectTrigger>();
    trigger.Size = {4, 4};
    // The scale of -1 set below turns this offset round, so the rectangle's middle lies 2 above
    // the page's position.
    trigger.Offset = {0, -2};
    // The view reaches to x = 5 and the page is 2 wide to each side: at 6.9 its left edge is at
    // 4.9 and inside, at 7.1 it is at 5.1 and outside. The 300 in z plays no part.
    page.GetTransform().SetPosition({6.9f, 0, 300});
    page.GetTransform().SetLocalScale({1, -1, 1});
    EXPECT_THAT(Next(), ElementsAre("page + view"));
    page.GetTransform().SetPosition({7.1f, 0, 300});
    EXPECT_THAT(Next(), ElementsAre("page - view"));
    page.GetTransform().SetPosition({0, 4, 0});
    EXPECT_THAT(Next(), ElementsAre("page + view"));
    trigger.SetEnabled(false);
    EXPECT_THAT(Next(), IsEmpty());
}

}  // namespace
}  // namespace engine
