#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

namespace engine {
class RectTransform;
}

namespace ui {

/// A shine that sweeps over an offer again and again, with a small pulse each time.
class UIFlareFx : public engine::Component {
public:
    /// Restarts the effect. A negative `preDelay` means the configured delay.
    void PlayFx(float preDelay = -1);
    void StopFx();  ///< unused

protected:
    void OnEnable() override;
    void OnDisable() override { ReleaseFx(); }

private:
    engine::Routine Sweep(float preDelay);
    void ResumeFx(float preDelay);
    void ReleaseFx();
    void ResetFx();

    engine::Ref<engine::RectTransform> _targetTransform;
    engine::Ref<engine::RectTransform> _flareTransform;  ///< anchored at the target's centre
    float _duration = 0.5f;
    float _delay = 2;
    bool _autoplayEnabled = true;
    float _autoplayPredelay = 1;
    float _maxScale = 1.1f;

    engine::RoutineHandle _effectRoutine;
    bool _running = false;  ///< stays true while inactive, so that it resumes

    FIELDS(UIFlareFx, _targetTransform, _flareTransform, _duration, _delay, _autoplayEnabled, _autoplayPredelay,
           _maxScale)
};

}  // namespace ui
