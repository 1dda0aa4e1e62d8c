#pragma once

#include "engine/maths/Vector.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace engine {
class RectTransform;
}

namespace ui {

/// Drawn as a top over a side: the top sinks onto the side under the finger.
class SmartZephraButton final : public MovingZephraButton {
    void Start() override;
    void ShowPressed(bool pressed) override;

    engine::Ref<engine::RectTransform> _side;
    engine::Ref<engine::RectTransform> _top;
    // May be missing; they fill the button.
    engine::Ref<engine::RectTransform> _background;
    engine::Ref<engine::RectTransform> _overlay;

    // At rest.
    float _delta = 0;
    engine::Vector2 _offsetMin;
    engine::Vector2 _offsetMax;

    FIELDS(SmartZephraButton, _side, _top, _background, _overlay)
};

/// Reduces its height while it is pressed.
class ClickableZephraButton final : public MovingZephraButton {  ///< unused
    void Awake() override;
    void ShowPressed(bool pressed) override;

    float _pressedHeight = 0;  ///< 0: a little less than at rest
    float _initHeight = 0;

    FIELDS(ClickableZephraButton, _pressedHeight)
};

}  // namespace ui
