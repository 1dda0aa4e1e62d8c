/*
 * Tweens the content to PressedScale on a press and back to a scale of one on release,
 * independently of the game's time scale.
 */
#include "ui/controls/buttons/ScalableZephraButton.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"

namespace ui {

REGISTER_TYPE(ScalableZephraButton)
REGISTER_TYPE(UniformScalableButton)

void ScalingZephraButton::FieldRules(engine::FieldTable& fields) {
    fields["_contentTransform"].Former("_targetTransform");
}

void ScalingZephraButton::ShowPressed(bool pressed) {
    engine::Transform& content = _contentTransform ? *_contentTransform : GetTransform();
    // Otherwise a release within _pressDuration would leave two tweens writing the same scale.
    _tween.Kill();
    _tween =
        engine::Tweens::Scale(content, pressed ? PressedScale() : engine::Vector3::One, _pressDuration).SetUnscaled();
}

}  // namespace ui
