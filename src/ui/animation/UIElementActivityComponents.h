#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace engine {
class CanvasGroup;
class Graphic;
}  // namespace engine

namespace ui {

/// Shows and hides an element by scaling it while its content fades. It is inactive while hidden.
class UIElementActivityBaseComponent : public engine::Component {
public:
    /// The element starts as hidden, whatever the scene shows. Use `force` to hide one that is visible from the start.
    void SetActive(bool active, bool animated = true, bool force = false);

protected:
    virtual engine::Tween FadeContent(float alpha, float duration) = 0;

private:
    void Show();
    void Hide();

    float _duration = 0.3f;
    float _delay = 0;
    bool _isActive = false;

    FIELDS(UIElementActivityBaseComponent, _duration, _delay)
};

class UICanvasGroupActivityComponent final : public UIElementActivityBaseComponent {  ///< unused
    engine::Tween FadeContent(float alpha, float duration) override;

    engine::Ref<engine::CanvasGroup> _content;

    FIELDS(UICanvasGroupActivityComponent, _content)
};

class UIGraphicActivityComponent final : public UIElementActivityBaseComponent {  ///< unused
    engine::Tween FadeContent(float alpha, float duration) override;

    engine::Ref<engine::Graphic> _content;

    FIELDS(UIGraphicActivityComponent, _content)
};

}  // namespace ui
