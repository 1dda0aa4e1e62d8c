#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/core/scene/AmbientAnimations.h"
#include "game/level/items/stuff/Stuff.h"

#include <string>
#include <vector>

namespace game {

/// Colliders of exactly the shapes that the player sees. They tell whether an item has a good place, while the game
/// knows only the furniture's own colliders.
class DrawnColliders {
public:
    /// Gives all that is drawn in the room, except items and glass, a collider of exactly its shape.
    void Add(const engine::SceneObject& room) {
        for (const auto* renderer : room.AllBelow<engine::MeshRenderer>()) {
            const auto* filter = renderer->Get<engine::MeshFilter>();
            const bool isGlass = !renderer->Materials.empty() && renderer->Materials[0]->IsTransparent();
            const bool standsInTheWay = renderer->IsEnabled() && filter && filter->SharedMesh && !isGlass;
            if (!standsInTheWay || renderer->Owner().InParents<Stuff>() || renderer->Owner().InParents<Grass>())
                continue;
            engine::SceneObject& shape = engine::SceneObject::New("drawn", renderer->Owner());
            shape.SetLayer(Layer);
            auto& collider = shape.Add<engine::MeshCollider>();
            collider.SetMesh(filter->SharedMesh.Get());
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

private:
    static constexpr int Layer = 20;  ///< unused by the game

    std::vector<engine::Ref<engine::MeshCollider>> _colliders;
};

}  // namespace game
