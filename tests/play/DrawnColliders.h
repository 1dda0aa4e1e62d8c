#pragma once

#include "engine/assets/Resources.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/core/scene/AmbientAnimations.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Furniture.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <vector>

namespace game {

/// Colliders of exactly the shapes that the player sees. They tell whether an item has a good place, while the game
/// knows only the furniture's own colliders.
class DrawnColliders {
public:
    /// Gives all that is drawn in the room, except items and glass, a collider of exactly its shape.
    void Add(const engine::SceneObject& room) {
        for (const auto* renderer : room.AllBelow<engine::Renderer>()) {
            const auto* filter = renderer->Get<engine::MeshFilter>();
            const auto* skinned = renderer->Get<engine::SkinnedRenderer>();
            const auto mesh = skinned ? skinned->SharedMesh : filter ? filter->SharedMesh : nullptr;
            const bool isGlass = !renderer->Materials.empty() && renderer->Materials[0]->IsTransparent();
            if (!renderer->IsEnabled() || !mesh || isGlass || renderer->Owner().InParents<Stuff>() ||
                renderer->Owner().InParents<Grass>())
                continue;
            engine::SceneObject& shape = engine::SceneObject::New("drawn", renderer->Owner());
            shape.SetLayer(Layer);
            auto& collider = shape.Add<engine::MeshCollider>();
            collider.SetMesh(mesh.Get());
            _colliders.emplace_back(&collider);
        }
    }
    /// They would stop fingers, too.
    void SetEnabled(bool isEnabled) {
        for (const auto& collider : _colliders)
            if (collider) collider->SetEnabled(isEnabled);
    }

    /// What hides most of the item from the player or runs through it, or nothing.
    static std::string FaultOf(const engine::Bounds& item) {
        const std::uint32_t drawn = engine::Layer::Mask(Layer);
        const auto nameOf = [](const engine::Collider& collider) { return collider.Owner().Parent()->Path(); };
        constexpr float core = 0.5f;
        for (const auto* inside : engine::Physics::OverlapBox(item.Center, item.Extents() * core, {}, drawn))
            return nameOf(*inside) + " runs through it";

        constexpr int side = 5, leastVisible = 3;
        constexpr float far = 100, touching = 0.05f;
        const engine::Transform& view = engine::Camera::Main()->GetTransform();
        std::string hiddenBy;
        int visible = 0;
        for (int i = 0; i < side * side; ++i) {
            const engine::Vector2 at =
                engine::Vector2{i % side + 0.5f, i / side + 0.5f} / side * 2 - engine::Vector2::One;
            const engine::Vector3 point = item.Center + item.Extents() * engine::Vector3{at.x, at.y, at.x};
            const auto hit =
                engine::Physics::Raycast({point - view.Forward() * far, view.Forward()}, far - touching, drawn);
            if (hit) hiddenBy = nameOf(*hit.Collider) + " hides it";
            visible += !hit;
        }
        return visible < leastVisible ? hiddenBy : "";
    }

    /// Drags a new item of that template over the whole screen, and lists the faulty places on surfaces under each
    /// fault.
    static std::map<std::string, std::vector<std::string>> FindFaults(const char* name, engine::SceneObject& room) {
        using engine::Vector2;
        const engine::Camera& camera = *engine::Camera::Main();
        Stuff& item = engine::Clone(*engine::Resources::Load<Stuff>(name), &room);
        std::map<std::string, std::vector<std::string>> faults;
        std::set<std::string> seen;
        const Vector2 screen = camera.PixelSize();
        const Vector2 nowhere = -screen;
        const float step = screen.x / 60;
        item.StartDrag({}, {}, camera);
        for (Vector2 at; at.y < screen.y; at.y += step) {
            for (at.x = 0; at.x < screen.x; at.x += step) {
                item.DragUpdate(nowhere, {}, camera);  // from one place to another it would glide
                item.DragUpdate(at, {}, camera);
                const bool isOnPlace = item.CurrentView().CurrentViewState() == StuffView::ViewState::Normal;
                const auto* shelf = isOnPlace ? item.CurrentSnap()->shelf->ShelfTransform().Get<GridShelf>() : nullptr;
                if (!shelf || shelf->IsWallShelf() != item.ForWall) continue;
                if (item.ForWall && shelf->Owner().InParents<Furniture>()) continue;
                const engine::Vector3 place = item.CurrentSnap()->snapPosition;
                if (!seen.insert(place.ToString()).second) continue;
                const std::string fault = FaultOf({place, item.GetVisibleBounds().Size});
                if (!fault.empty()) faults[fault].push_back(place.ToString());
            }
        }
        if (!item.ForWall) EXPECT_GT(seen.size(), 50u);
        engine::DestroyNow(&item.Owner());
        return faults;
    }

private:
    static constexpr int Layer = 20;  ///< unused by the game

    std::vector<engine::Ref<engine::MeshCollider>> _colliders;
};

}  // namespace game
