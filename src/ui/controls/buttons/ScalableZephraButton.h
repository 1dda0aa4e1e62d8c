/*
 * Splits the press animation between a base and its variants. MovingZephraButton decides when
 * ShowPressed runs, ScalingZephraButton implements it with a tween, and the final classes supply
 * only the scale to shrink to.
 */
#pragma once

#include "engine/maths/Vector.h"
#include "engine/tween/Tween.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace ui {

/// Shrinks its content under the finger.
class ScalingZephraButton : public MovingZephraButton {
protected:
    // Asked for at each press. Release goes back to a scale of one, not to a scale set in the
    // scene, so the content should rest at one.
    virtual engine::Vector3 PressedScale() const = 0;

private:
    void ShowPressed(bool pressed) final;

    float _pressDuration = 0.1f;
    engine::Ref<engine::Transform> _contentTransform;  ///< none: the whole button
    engine::Tween _tween;

    FIELDS(ScalingZephraButton, _pressDuration, _contentTransform)

public:
    static void FieldRules(engine::FieldTable& fields);
};

class ScalableZephraButton final : public ScalingZephraButton {
    // Depth stays at 1, so only width and height shrink.
    engine::Vector3 PressedScale() const override { return {_pressScale.x, _pressScale.y, 1}; }

    engine::Vector2 _pressScale{0.9f, 0.9f};

    FIELDS(ScalableZephraButton, _pressScale)
};

/// Scales all three axes equally, for 3D content.
class UniformScalableButton final : public ScalingZephraButton {  ///< unused
    engine::Vector3 PressedScale() const override { return engine::Vector3::One * _pressScale; }

    float _pressScale = 0.9f;

    FIELDS(UniformScalableButton, _pressScale)
};

}  // namespace ui
