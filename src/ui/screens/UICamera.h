#pragma once

#include "engine/render/Camera.h"
#include "framework/config/Singleton.h"

namespace ui {

/// Marks the camera that all screens are painted for.
class UICamera : public framework::Singleton<UICamera> {
public:
    engine::Camera& Camera() const { return _camera ? *_camera : Owner().GetOrAdd<engine::Camera>(); }

private:
    engine::Ref<engine::Camera> _camera;  ///< none: that of its own object

    FIELDS(UICamera, _camera)
};

}  // namespace ui
