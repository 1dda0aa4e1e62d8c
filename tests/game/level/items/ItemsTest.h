/*
 * Gives item tests a small room with a camera, a floor and a table, and the means to fill it and
 * to drag things about. Shelves and items are built as templates, prepared, added to a scene and
 * stepped once before they get their id. DragTo and FingerFor turn a point in the room into the
 * finger position that brings an item there, while Put places an item with no finger at all.
 */
#pragma once

#include "engine/Engine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/core/start/DeferredComponent.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"

#include <gmock/gmock.h>

#include <string>

namespace game {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

// The floor is 4 wide, so it has 4 / 0.25 = 16 cells a side, and the table 4. The shelves are not
// told this number, so it has to agree with the cell size of their own grids.
inline constexpr float cell = 0.25f;

/// A floor of 16 x 16 cells and a table above it, seen from above at a slant.
class ItemsTest : public testing::Test {
protected:
    void SetUp() override {
        engine::Engine::Start({});
        DeferredComponent::InvokeDeferredEvents();
        SceneObject& eye = SceneObject::New("camera");
        camera = &eye.Add<engine::Camera>();
        camera->IsMain = camera->IsOrthographic = true;
        // A negative near plane keeps what lies behind the camera's own position in view, which an
        // orthographic camera allows.
        camera->NearClip = -20;
        eye.GetTransform().SetPosition({0, 10, -10});
        eye.GetTransform().SetEulerAngles({45, 0, 0});
        floor = &MakeShelf("floor", {0, 0, 0}, {4, 0, 4});
        table = &MakeShelf("table", {0, 1, 1}, {1, 0, 1});
    }
    void TearDown() override { engine::Engine::Stop(); }

    static void GiveBody(SceneObject& object, Vector3 size, std::string mesh) {
        engine::Mesh& box = engine::Mesh::New(std::move(mesh));
        box.SetBounds({{}, size});
        object.GetOrAdd<engine::MeshFilter>().SharedMesh = &box;
        object.GetOrAdd<engine::MeshRenderer>();
        // Shelves have no height, so their collider gets at least 0.01 to be more than a flat
        // sheet.
        object.GetOrAdd<engine::BoxCollider>().SetSize({size.x, std::max(size.y, 0.01f), size.z});
    }
    template <class Place, class Prepare>
    static Place& MakePlace(std::string name, Vector3 position, Prepare prepare) {
        SceneObject& object = SceneObject::NewTemplate(std::move(name));
        object.GetTransform().SetPosition(position);
        Place& place = object.Add<Place>();
        // Runs before the object enters the scene, so the first step already sees the body and the
        // settings made here.
        prepare(place);
        engine::Scenes::Add("Place", {&object});
        engine::Engine::Step(0.01f);
        place.InitID();
        return place;
    }
    static GridShelf& MakeShelf(std::string name, Vector3 position, Vector3 size) {
        return MakePlace<GridShelf>(std::move(name), position,
                                    [&](GridShelf& shelf) { GiveBody(shelf.Owner(), size, "surface"); });
    }
    template <class Prepare>
    static Stuff& MakeItem(std::string name, Vector3 position, Vector3 size, Prepare prepare) {
        SceneObject& object = SceneObject::NewTemplate(name);
        GiveBody(object, size, std::move(name));
        object.GetTransform().SetPosition(position);
        Stuff& stuff = object.Add<Stuff>();
        // Set before prepare, which can therefore still forbid the floor.
        stuff.Quality_AllowFloor = true;
        prepare(stuff);
        engine::Scenes::Add("Item", {&object});
        engine::Engine::Step(0.01f);
        stuff.InitID();
        return stuff;
    }
    static Stuff& MakeItem(std::string name, Vector3 position, Vector3 size = {cell, 0.5f, cell}) {
        return MakeItem(std::move(name), position, size, [](Stuff&) {});
    }

    /// Hides what is behind it.
    static void AddCupboard(Vector3 position, Vector3 size) {
        SceneObject& cupboard = SceneObject::New("cupboard");
        cupboard.SetLayer(engine::Layer::Furniture);
        cupboard.GetTransform().SetPosition(position);
        cupboard.Add<engine::BoxCollider>().SetSize(size);
    }

    /// Without a finger, as a stage does it.
    static bool Put(Stuff& stuff, IShelf& place, Vector3 position = {}) {
        SnapSettings settings;
        // The search for a place runs only if the shelf accepts the item at all.
        return place.CanReceiveStuff(stuff) && stuff.SnapToResult(place.LookForSnap(position, stuff, settings));
    }

    /// The finger under which the bottom of what floats above it comes to that point.
    Vector2 FingerFor(const Stuff& stuff, Vector3 point) const {
        // The item floats at the finger plus fingerOffset, so the offset is taken off again. For a
        // mug 0.5 high meant for y = 0, the middle is at 0.25 and the finger points at -0.75.
        const Vector3 middle = point + Vector3::Up * (stuff.GetVisibleBounds().Extents().y);
        return camera->WorldToScreen(middle - fingerOffset).XY();
    }
    void DragTo(Stuff& stuff, Vector3 point) {
        // Where the drag starts does not matter, as the update below moves the finger at once.
        // Further calls carry on the same drag until StopDrag.
        if (!stuff.IsDragged()) stuff.StartDrag({540, 200}, fingerOffset, *camera);
        stuff.DragUpdate(FingerFor(stuff, point), fingerOffset, *camera);
        engine::Engine::Steps(5);
    }

    const Vector3 fingerOffset{0, 1, 0};
    engine::Camera* camera = nullptr;
    GridShelf *floor = nullptr, *table = nullptr;
};

}  // namespace game
