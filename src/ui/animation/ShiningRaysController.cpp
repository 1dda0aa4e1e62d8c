/*
 * Turns a rays image every frame and scales two spot images in step to random sizes. Enabling
 * starts the pulse routine and orders the rays among their siblings; disabling stops the routine
 * by its stored handle.
 */
#include "ui/animation/ShiningRaysController.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/time/Time.h"
#include "engine/ui/Image.h"
#include "ui/controls/images/RaysImage.h"

namespace ui {

REGISTER_TYPE(ShiningRaysController)

void ShiningRaysController::OnEnable() {
    _bodyRoutine = StartRoutine(this, PulseSpots());
    if (_raysOnTop)
        _raysImage->GetTransform().SetAsLastSibling();
    else
        _raysImage->GetTransform().SetAsFirstSibling();
}
void ShiningRaysController::OnDisable() { StopRoutine(_bodyRoutine); }

void ShiningRaysController::Update() {
    _raysImage->GetTransform().Rotate(engine::Vector3::Forward, _raysRotationSpeed * engine::Time::UnscaledDelta());
}

engine::Routine ShiningRaysController::PulseSpots() {
    while (true) {
        // Each pulse starts from the scale the last one left, so one runs on into the next. The
        // background is read for both spots, as they get the same scale.
        const float from = _backgroundSpot->GetTransform().LocalScale().x;
        const float to = engine::Random::Float(_spotMinScale, _spotMaxScale);
        const float length = engine::Random::Float(0.1f, 0.3f);
        for (float time = 0; time < length;) {
            co_yield engine::NextFrame();
            time += engine::Time::UnscaledDelta();
            // Going from 1 to 1.04 in 0.2 s, a time of 0.05 gives 1.01.
            const engine::Vector3 scale = engine::Vector3::One * engine::Lerp(from, to, time / length);
            _backgroundSpot->GetTransform().SetLocalScale(scale);
            _foregroundSpot->GetTransform().SetLocalScale(scale);
        }
    }
}

}  // namespace ui
