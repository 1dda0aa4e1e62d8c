#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Graphic;
class Material;
}  // namespace engine

namespace ui {

/// Fades the whole screen to dark during a transition. It runs in unscaled time; callbacks come as long as the shadow
/// exists.
class UIShadow : public engine::Component {
public:
    void Show(std::function<void()> callback = {}, float preDelay = 0, float postDelay = 0);
    void Hide(std::function<void()> callback = {}, float preDelay = 0, float postDelay = 0);
    /// Shows or hides the shadow at once, also during a fade.
    void Enable(bool on);

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    float _fadeDuration = 0.5f;
    engine::Ref<engine::Graphic> _shadow;
    engine::Ref<engine::CanvasGroup> _canvasGroup;

    engine::Ref<engine::Material> _material;  ///< a private copy, or all shadows would fade together
    bool _isWanted = false;

    FIELDS(UIShadow, _fadeDuration, _shadow, _canvasGroup)
};

}  // namespace ui
