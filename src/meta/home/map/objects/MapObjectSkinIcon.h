#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Quaternion.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Renderer;
}

namespace home {

/// Stands beside a MapObjectSkin whose shop icon differs from the look on the map: a sample tile for a whole floor, or
/// the same model from another side.
class MapObjectSkinIcon final : public engine::Component {
public:
    const engine::Quaternion& LocalRotation() const { return _rotation; }
    void SetLocalRotation(const engine::Quaternion& rotation) { _rotation = rotation; }
    /// The world rotation that the icon is to be seen in.
    engine::Quaternion Rotation() const;
    /// The icon's objects are no part of the look, and are hidden on the map.
    bool IsModelIndependent() const { return _modelIndependent; }

    std::vector<engine::SceneObject*> GetObjects() const;
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    std::vector<engine::Renderer*> GetRenderers(bool includeInactive) const;  ///< unused
    engine::Bounds GetWorldBounds() const;

private:
    void SetVisible(bool visible);

    engine::Quaternion _rotation;
    bool _modelIndependent = false;
    std::vector<engine::Ref<engine::SceneObject>> _objects;  ///< empty: the direct children

    FIELDS(MapObjectSkinIcon, _rotation, _modelIndependent, _objects)
};

}  // namespace home
