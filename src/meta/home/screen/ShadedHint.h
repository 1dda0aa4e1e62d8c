#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "ui/screens/BackButtonController.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {
class RectTransform;
class Text;
}  // namespace engine
namespace ui {
class LocalizedTextModule;
class RectHoleImage;
}  // namespace ui

namespace home {

/// Darkens the screen around one UI element and explains that element. A tap or the back button closes the hint.
class ShadedHint final : public engine::Component, public engine::IPointerClick, public ui::IBackButtonHandler {
public:
    struct ShowOptions {
        engine::Ref<engine::RectTransform> Target;
        bool TargetTrackingEnabled = false;  ///< the hole follows the target every frame
        std::string TextKey;
        float Margin = 80;  ///< width of the hole's soft edge
        float Padding = 0;  ///< inset of the hole
        bool Animate = false;
        std::function<void()> Callback;  ///< when the hint is gone
    };

    bool Visible() const { return Owner().IsActive(); }  ///< unused

    /// Replaces a hint that is showing.
    void Show(ShowOptions options);
    void Show(engine::RectTransform& target, bool track, std::string textKey, std::function<void()> callback = {});
    void Hide();

    void OnPointerClick(engine::PointerData& pointer) override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& /*args*/) override { Hide(); }

protected:
    void LateUpdate() override;

private:
    void PlaceHole();
    void SetText(const std::string& key);
    void Finish();

    engine::Ref<ui::RectHoleImage> _shade;
    engine::Ref<engine::Text> _text;
    engine::Ref<ui::LocalizedTextModule> _localizedText;

    std::optional<ShowOptions> _showOptions;
    engine::Vector3 _targetMin, _targetMax;  ///< in the world; kept when the target is destroyed
    bool _isTracking = false;

    FIELDS(ShadedHint, _shade, _text, _localizedText)
};

}  // namespace home
