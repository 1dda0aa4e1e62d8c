#pragma once

#include "engine/core/Routine.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace ui {

class RaysImage;

/// Turning rays and two trembling spots of light behind something precious. It goes on while game time stands still.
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
    float _raysRotationSpeed = 30;  ///< degrees for each second
    bool _raysOnTop = false;        ///< above their siblings instead of below
    engine::RoutineHandle _bodyRoutine;

    FIELDS(ShiningRaysController, _raysImage, _backgroundSpot, _foregroundSpot, _spotMinScale, _spotMaxScale,
           _raysRotationSpeed, _raysOnTop)
};

}  // namespace ui
