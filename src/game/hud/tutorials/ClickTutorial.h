#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace game {

/// A hand that taps where the player is to tap, again and again.
class ClickTutorial final : public engine::Component {
public:
    /// The offset is one of the user interface's units.
    void Show(engine::RectTransform& target, engine::Vector2 offset = {});
    void Hide();

protected:
    void LateUpdate() override;
    void OnDestroy() override;

private:
    float _pressScale = 0.85f;
    float _pressTime = 0.1f;
    float _pressHoldTime = 0.2f;
    float _normalHoldTime = 1;

    engine::Ref<engine::RectTransform> _target;
    engine::Vector2 _offset;

    FIELDS(ClickTutorial, _pressScale, _pressTime, _pressHoldTime, _normalHoldTime)
};

}  // namespace game
