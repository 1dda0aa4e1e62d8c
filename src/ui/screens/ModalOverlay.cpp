/*
 * Runs the open and closed state of an overlay that shares its screen's canvas. Opening registers
 * it for the back button and raises the canvas; dismissing undoes both. Initialize has to come
 * first, as it supplies the canvas that the other steps use.
 */
#include "ui/screens/ModalOverlay.h"

#include "engine/tween/Tween.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/services/UserInputService.h"

namespace ui {

void ModalOverlay::Initialize(engine::Canvas& canvas) {
    _canvas = &canvas;
    Owner().SetActive(false);
}

void ModalOverlay::Open() {
    constexpr int raise = 10;
    // Without this, a second opening would save the raised order: 3 becomes 13, then 13 would be
    // saved and raised to 23.
    if (Owner().IsActive()) Dismiss();
    if (auto* input = UserInputService::Instance()) input->AddBackButtonHandler(*this);
    Owner().SetActive(true);
    _canvasSortingOrder = _canvas->SortingOrder();
    _canvas->SetSortingOrder(_canvasSortingOrder + raise);
}

void ModalOverlay::Dismiss() {
    engine::Tweens::Kill(this);
    ReleaseBackButton();
    Owner().SetActive(false);
    _canvas->SetSortingOrder(_canvasSortingOrder);
}

void ModalOverlay::ReleaseBackButton() {
    if (auto* input = UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
}

void ModalOverlay::OnDestroy() {
    engine::Tweens::Kill(this);
    ReleaseBackButton();
}

void ModalOverlay::OnBackButtonPressed(BackButtonPressedEventArgs& args) {
    // Suppressed even without a window, so the press is used up while the overlay can't be
    // cancelled.
    args.Suppress();
    if (Window()) Cancel();
}

void ModalOverlay::OnPointerClick(engine::PointerData& pointer) {
    const engine::RectTransform* window = Window();
    if (window && !engine::ContainsScreenPoint(*window, pointer.Position, _canvas->WorldCamera())) Cancel();
}

}  // namespace ui
