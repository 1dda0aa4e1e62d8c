#pragma once

#include "engine/render/Camera.h"
#include "framework/config/Singleton.h"

namespace ui {

/// Marks the camera that renders all screens.
class UICamera : public framework::Singleton<UICamera> {
public:
    engine::Camera& Camera() const { return _camera ? *_camera : Owner().GetOrAdd<engine::Camera>(); }

private:
    engine::Ref<engine::Camera> _camera;  ///< null: the camera on this object

    FIELDS(UICamera, _camera)
};

}  // namespace ui
