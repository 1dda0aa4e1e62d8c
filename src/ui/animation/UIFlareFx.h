#pragma once

#include "engine/core/Routine.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace ui {

/// A shine that sweeps over an offer again and again, with a small pulse each time.
class UIFlareFx : public engine::Component {
public:
    /// Starts anew, after its usual delay if the given one is negative.
    void PlayFx(float preDelay = -1);
    void StopFx();

protected:
    void OnEnable() override;
    void OnDisable() override { ReleaseFx(); }

private:
    engine::Routine Sweep(float preDelay);
    void ResumeFx(float preDelay);
    void ReleaseFx();
    void ResetFx();

    engine::Ref<engine::RectTransform> _targetTransform;
    engine::Ref<engine::RectTransform> _flareTransform;  ///< hangs on the middle of the target
    float _duration = 0.5f;
    float _delay = 2;
    bool _autoplayEnabled = true;
    float _autoplayPredelay = 1;
    float _maxScale = 1.1f;

    engine::RoutineHandle _effectRoutine;
    bool _running = false;  ///< also while it is inactive: it goes on afterwards

    FIELDS(UIFlareFx, _targetTransform, _flareTransform, _duration, _delay, _autoplayEnabled, _autoplayPredelay,
           _maxScale)
};

}  // namespace ui
