#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Canvas.h"
#include "ui/screens/BackButtonController.h"

namespace ui {

/// Base of overlays within a screen. While one is open, its canvas lies above the HUD, and it takes all taps and the
/// back button. The back button and a tap beside the window cancel it.
class ModalOverlay : public engine::Component, public IBackButtonHandler, public engine::IPointerClick {
public:
    /// Leaves the overlay hidden.
    virtual void Initialize(engine::Canvas& canvas);

    void OnBackButtonPressed(BackButtonPressedEventArgs& args) override;
    void OnPointerClick(engine::PointerData& pointer) override;

protected:
    void Open();
    /// Hides the overlay and puts the canvas back. Its tweens, which have the overlay as their id, end.
    virtual void Dismiss();
    void OnDestroy() override;

    /// The overlay's window, or null while it can't be cancelled.
    virtual const engine::RectTransform* Window() const { return nullptr; }
    virtual void Cancel() {}

private:
    void ReleaseBackButton();

    engine::Ref<engine::Canvas> _canvas;
    int _canvasSortingOrder = 0;  ///< before the overlay raised it
};

}  // namespace ui
