/*
 * Builds objects from JSON and checks their places, components, references and templates, as well
 * as the messages for faulty input. MakeOne turns a text into one root object and remembers it for
 * TearDown, and At finds an object below it by its path. Every message goes into log, so a test of
 * correct input can end by expecting it to be empty. Templates come from MemoryContent and must be
 * added before the text that uses them is read.
 */
#include "engine/assets/SceneFile.h"

#include "MemoryContent.h"
#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;

// Door has this base, with a field of its own, in front of Component. The two parts of a Door
// therefore have different addresses, and a reference through either type works only if the
// pointer is properly converted.
struct ICanOpen {
    virtual ~ICanOpen() = default;
    int Opened = 0;
};

/// Its first base is not the component.
struct Door : ICanOpen, Component {
    float Width = 1;
    // Defaults that differ from zero and from empty show whether a member was left alone or
    // overwritten.
    Vector3 Hinge{1, 2, 3};
    std::vector<int> Keys{7};
    FIELDS(Door, Width, Hinge, Keys)
};
REGISTER_TYPE(Door)

struct Hint {
    std::string Text;
    Ref<SceneObject> At;
    FIELDS(Hint, Text, At)
};
struct Room : Component {
    Ref<Door> Main;
    Ref<ICanOpen> Openable;
    std::vector<Ref<Transform>> Places;
    std::vector<Hint> Hints;
    // An Asset names a template, while the Refs above name objects near the one that refers to
    // them.
    Asset<SceneObject> Spare;
    Asset<Door> SpareDoor;
    FIELDS(Room, Main, Openable, Places, Hints, Spare, SpareDoor)
};
REGISTER_TYPE(Room)

struct Plain : Component {};
REGISTER_TYPE(Plain)

class SceneFileTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        Log::Message.Add([this](std::string_view text, std::string_view, LogLevel) { log.emplace_back(text); });
    }
    void TearDown() override {
        // The objects stand in no scene, so the test destroys them itself, while the engine is
        // still running.
        for (const auto& object : made) DestroyNow(object);
        Engine::Stop();
    }

    SceneObject& MakeOne(std::string_view json) {
        auto objects = MakeObjects(ReadJson(json), "test.json");
        EXPECT_EQ(objects.size(), 1u);
        made.emplace_back(objects.front());
        return *objects.front();
    }
    // Throws for a path that leads nowhere, so a wrong path in a test doesn't end in a null
    // pointer.
    static SceneObject& At(const SceneObject& object, std::string_view path) {
        Transform* found = object.GetTransform().FindPath(path);
        if (!found) throw KeyNotFound(std::string(path));
        return found->Owner();
    }

    std::vector<std::string> log;
    std::vector<Ref<SceneObject>> made;
};

TEST_F(SceneFileTest, MakesObjectsWithTheirPlacesAndComponents) {
    // Short forms are allowed: two numbers for "at" leave z at 0, one number for "scale" counts
    // for all three axes, and a list under "Door" makes one component for each entry. A type may
    // also be given with its namespaces.
    SceneObject& house = MakeOne(R"({
        "name": "House", "layer": "UI", "tag": "Home",
        "at": [1, 2], "turn": [0, 90, 0], "scale": 2,
        "Door": [{"Width": 3}, {"enabled": false, "Hinge": {"y": 9}, "Keys": []}],
        "children": [
            {"name": "Attic", "active": false, "engine::(anonymous namespace)::Plain": {}},
            {"name": "Cellar", "layer": "Box", "children": [{"name": "Shelf"}]}
        ]})");
    EXPECT_EQ(house.Tag(), "Home");
    EXPECT_EQ(house.GetTransform().LocalPosition(), (Vector3{1, 2, 0}));
    EXPECT_EQ(house.GetTransform().LocalRotation(), Quaternion::Euler(0, 90, 0));
    EXPECT_EQ(house.GetTransform().LocalScale(), (Vector3{2, 2, 2}));

    auto doors = house.GetAll<Door>();
    ASSERT_EQ(doors.size(), 2u);
    EXPECT_EQ(doors[0]->Width, 3);
    EXPECT_EQ(doors[0]->Keys, (std::vector{7}));
    EXPECT_FALSE(doors[1]->IsEnabled());
    EXPECT_EQ(doors[1]->Hinge, (Vector3{1, 9, 3})) << "what is left out stays";
    EXPECT_TRUE(doors[1]->Keys.empty());

    EXPECT_EQ(house.GetTransform().ChildCount(), 2);
    EXPECT_FALSE(At(house, "Attic").IsActive());
    EXPECT_TRUE(At(house, "Attic").Get<Plain>());
    EXPECT_EQ(At(house, "Attic").Layer(), Layer::UI) << "a layer holds for all below";
    EXPECT_EQ(At(house, "Cellar/Shelf").Layer(), Layer::Box);
    EXPECT_FALSE(house.InScene());
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(SceneFileTest, APathIsLookedForFromTheObjectOutwards) {
    // The search begins below the object itself and then moves outwards. The kitchen finds its own
    // "Door" first, the hall has none and gets the one beside it. "." is the object that refers,
    // and "Stairs/Top" is found from the house.
    SceneObject& house = MakeOne(R"({"name": "House", "children": [
        {"name": "Door", "Door": {}},
        {"name": "Kitchen", "Room": {"Main": "Door", "Openable": "Door", "Places": ["Door", ".", "House", "Stairs/Top"],
                                     "Hints": [{"Text": "a", "At": "Stairs"}]},
         "children": [{"name": "Door", "Door": {}}]},
        {"name": "Hall", "Room": {"Main": "Door"}},
        {"name": "Stairs", "children": [{"name": "Top"}]}]})");
    Room& kitchen = *At(house, "Kitchen").Get<Room>();
    EXPECT_EQ(&kitchen.Main->Owner(), &At(house, "Kitchen/Door"));
    // The same door, reached once as its interface and once as its own type.
    EXPECT_EQ(kitchen.Openable, kitchen.Main.Get());
    std::vector<std::string> places;
    for (const auto& place : kitchen.Places) places.push_back(place->Owner().Path());
    EXPECT_THAT(places, ElementsAre("House/Kitchen/Door", "House/Kitchen", "House", "House/Stairs/Top"));
    EXPECT_EQ(kitchen.Hints[0].At, &At(house, "Stairs"));
    EXPECT_EQ(&At(house, "Hall").Get<Room>()->Main->Owner(), &At(house, "Door"));
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(SceneFileTest, WhatStandsBesideATemplateOverridesIt) {
    // Three layers meet in the hall's door: the room's template gives Width 2, Keys [1, 2] and the
    // place, "Big" changes Width to 4, and the house changes Keys to [3]. What a layer doesn't
    // mention comes through from the one below.
    MemoryContent::Add({{"templates/rooms/Room.json", R"({"Room": {"Main": "Door"}, "Plain": {}, "children": [
                            {"name": "Door", "at": [5, 0, 0], "Door": {"Width": 2, "Keys": [1, 2]}},
                            {"name": "Lamp"}]})"},
                        {"templates/Big.json", R"({"use": "rooms/Room", "name": "Big",
                            "children": [{"name": "Door", "Door": {"Width": 4}}]})"}});
    // A null takes away a component of the template. A child changes the template's child of the
    // same name, but only once: the second "Door" is a new object, and so is "Lamp", because it
    // has a "use" of its own.
    SceneObject& house = MakeOne(R"({"name": "House", "layer": "UI", "children": [
        {"use": "rooms/Room"},
        {"use": "Big", "name": "Hall", "Plain": null, "children": [
            {"name": "Door", "Door": {"Keys": [3]}}, {"name": "Door"}, {"use": "rooms/Room", "name": "Lamp"}]}]})");

    SceneObject& room = At(house, "Room");
    SceneObject& hall = At(house, "Hall");
    EXPECT_EQ(room.Get<Room>()->Main, At(room, "Door").Get<Door>());
    EXPECT_EQ(hall.Get<Room>()->Main, At(hall, "Door").Get<Door>()) << "references lead into the copy";
    EXPECT_TRUE(room.Get<Plain>());
    EXPECT_FALSE(hall.Get<Plain>());
    EXPECT_EQ(hall.Get<Room>()->Main->Width, 4);
    EXPECT_EQ(hall.Get<Room>()->Main->Keys, (std::vector{3}));
    EXPECT_EQ(At(hall, "Door").GetTransform().LocalPosition().x, 5);
    EXPECT_EQ(At(hall, "Door").Layer(), Layer::UI);
    EXPECT_EQ(hall.GetTransform().ChildCount(), 4) << "one of the template's two, and two new ones of the same names";
    // Changes made where a template is used must not reach the template, which still has the keys
    // of the room.
    EXPECT_EQ(Resources::Load<SceneObject>("Big")->Get<Room>()->Main->Keys, (std::vector{1, 2}))
        << "the template itself";
    EXPECT_THAT(log, ElementsAre());
}

TEST_F(SceneFileTest, AFaultCostsOneLineAndOnePiece) {
    // Nothing uses "Broken", and none of the expected messages mentions it.
    MemoryContent::Add({{"templates/Loop.json", R"({"use": "Loop"})"}, {"templates/Broken.json", "{"}});
    SceneObject& house = MakeOne(R"({"name": "House", "size": 3, "active": "maybe", "children": [
        {"name": "Door", "Dor": {}, "Door": {"Width": "wide", "With": 1, "Keys": [1]}},
        5,
        {"name": "Room", "use": "Nothing", "layer": "Cellar",
         "Room": {"Main": "Window", "Openable": "House", "Places": ["Door"], "Spare": "Nothing"}},
        {"name": "Loop", "use": "Loop"},
        {"name": "Last", "at": [1, 2, 3, 4], "Plain": {"a": 1}}]})");
    // The faulty Width beside them doesn't cost the Keys.
    EXPECT_EQ(At(house, "Door").Get<Door>()->Keys, (std::vector{1}));
    EXPECT_EQ(At(house, "Room").Get<Room>()->Places.size(), 1u);
    EXPECT_TRUE(At(house, "Last").Get<Plain>());
    // The order counts. Faults in objects, layers, templates and component names come first, and
    // those in the members follow, although "Door.Width" stands in the text before most of the
    // others. References can lead to objects that come later, such as the "Stairs" of the test
    // above.
    const char* lines[] = {
        "test.json, active: expected true or false, found a text \"maybe\"",
        "test.json, House, size: there is no such component",
        "test.json, House/Door, Dor: there is no such component",
        "test.json, House, children[1]: expected an object, found a number \"5\"",
        "test.json, House, children[2]: there is no template \"Nothing\"",
        "test.json, House/Room: there is no layer \"Cellar\"",
        "templates/Loop.json uses itself.",
        "templates/Loop.json: there is no template \"Loop\"",
        "test.json, House, children[4].at: expected 3 numbers, found a list",
        "test.json, House/Door, Door.Width: expected a number, found a text \"wide\"",
        "test.json, House/Door, Door.With: there is no such member",
        "test.json, House/Room, Room.Main: there is no object \"Window\"",
        "test.json, House/Room, Room.Openable: \"House\" has no ICanOpen",
        "test.json, House/Room, Room.Spare: there is no SceneObject \"Nothing\"",
        "test.json, House/Last, Plain.a: there is no such member",
    };
    EXPECT_THAT(log, ElementsAreArray(lines));
}

}  // namespace
}  // namespace engine
