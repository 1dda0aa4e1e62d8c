/*
 * Gathers the objects that make up a skin's shop icon, then switches, lists or measures them as
 * one group. GetObjects is the common source for all of these.
 */
#include "meta/home/map/objects/MapObjectSkinIcon.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "meta/home/map/objects/ModelRenderers.h"

namespace home {

// Takes the stored rotation off the world rotation: 90 degrees in the world and 30 stored, about
// the same axis, leave 60.
engine::Quaternion MapObjectSkinIcon::Rotation() const { return _rotation.Inverse() * GetTransform().Rotation(); }

std::vector<engine::SceneObject*> MapObjectSkinIcon::GetObjects() const {
    std::vector<engine::SceneObject*> objects;
    for (const auto& object : _objects)
        if (object) objects.push_back(object.Get());
    // The test is on the list, not on the result: a list of null references yields nothing, not
    // the children.
    if (_objects.empty())
        for (const engine::Transform* child : GetTransform().Children()) objects.push_back(&child->Owner());
    return objects;
}

void MapObjectSkinIcon::SetVisible(bool visible) {
    for (engine::SceneObject* object : GetObjects()) object->SetActive(visible);
}

std::vector<engine::Renderer*> MapObjectSkinIcon::GetRenderers(bool includeInactive) const {
    return GetModelRenderers(GetObjects(), includeInactive);
}

engine::Bounds MapObjectSkinIcon::GetWorldBounds() const { return GetModelBounds(GetObjects()); }

REGISTER_TYPE(MapObjectSkinIcon)

}  // namespace home
