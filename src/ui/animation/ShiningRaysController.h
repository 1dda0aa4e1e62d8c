#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace engine {
class Image;
}

namespace ui {

class RaysImage;

/// Rotating rays and two flickering glows behind a reward, in unscaled time.
class ShiningRaysController : public engine::Component {
protected:
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    engine::Routine PulseSpots();

    engine::Ref<RaysImage> _raysImage;
    engine::Ref<engine::Image> _backgroundSpot;
    engine::Ref<engine::Image> _foregroundSpot;
    float _spotMinScale = 0.95f;
    float _spotMaxScale = 1.05f;
    float _raysRotationSpeed = 30;  ///< degrees per second
    bool _raysOnTop = false;        ///< above their siblings instead of below
    engine::RoutineHandle _bodyRoutine;

    FIELDS(ShiningRaysController, _raysImage, _backgroundSpot, _foregroundSpot, _spotMinScale, _spotMaxScale,
           _raysRotationSpeed, _raysOnTop)
};

}  // namespace ui
