#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace home {

/// The root of a home's scene, for the rooms in which one can also move things outside of levels.
class HomeMap final : public engine::Component {
public:
    engine::Camera* Camera() const { return _camera.Get(); }

private:
    engine::Ref<engine::Camera> _camera;

    FIELDS(HomeMap, _camera)
};

}  // namespace home
