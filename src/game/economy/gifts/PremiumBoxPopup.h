#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "ui/screens/BackButtonController.h"

#include <functional>

namespace engine {
class Button;
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace game {

class Box;
class ComplexButton;
class ScreenTapDetector;
class Stuff;

/// The HUD's bubble above a premium box: shows what is inside and offers the pay button. For the preview it borrows the
/// box's first item, and gives it back when it hides.
class PremiumBoxPopup final : public engine::Component, public ui::IBackButtonHandler {
public:
    /// `onClosed` is called for every payment attempt: with false the popup stays open, with true it has closed.
    /// Dismissing the popup doesn't call it.
    void ShowForBox(Box& box, const engine::Canvas& canvas, std::function<void(bool)> onClosed);
    void Hide();
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUseCompleted(bool isPaid);
    void PlaceAbove(const Box& box, const engine::Camera& camera, const engine::Canvas& canvas);
    void AnimateIn();
    void ShowInPreview(Stuff& stuff);
    void ReturnPreviewStuff();

    engine::Ref<ComplexButton> _button;
    engine::Ref<engine::RectTransform> _icon;  ///< shown instead of the preview
    engine::Ref<engine::RectTransform> _text;
    engine::Ref<engine::Button> _close;
    engine::Ref<ScreenTapDetector> _tapDetector;  ///< fills the screen behind the popup
    engine::Ref<engine::RectTransform> _preview;

    std::function<void(bool)> _onClosed;
    engine::Ref<Stuff> _previewStuff;
    engine::Vector3 _stuffInitialScale = engine::Vector3::One;
    engine::Ref<engine::Transform> _stuffInitialParent;

    FIELDS(PremiumBoxPopup, _button, _icon, _text, _close, _tapDetector, _preview)
};

}  // namespace game
