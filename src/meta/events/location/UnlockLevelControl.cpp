#include "meta/events/location/UnlockLevelControl.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScreenPoint.h"
#include "ui/services/UserInputService.h"

#include <utility>

namespace events {

using engine::Ease;
namespace Tweens = engine::Tweens;

void UnlockLevelControl::Initialize(engine::Canvas& canvas) {
    _canvas = &canvas;
    _shadeAlpha = _shade->Alpha();
    _window->Initialize([this] { OnUnlockButtonClicked(); }, [this] { Close(); });
    Owner().SetActive(false);
}

void UnlockLevelControl::Show(std::shared_ptr<SpecialEventLocation> location,
                              const SpecialEventViewContent* viewContent, std::function<void()> callback) {
    if (Owner().IsActive()) return;
    _isOpen = true;
    if (auto* input = ui::UserInputService::Instance()) input->AddBackButtonHandler(*this);
    Owner().SetActive(true);
    _canvasSortingOrder = _canvas->SortingOrder();
    _canvas->SetSortingOrder(_canvasSortingOrder + 10);
    _location = std::move(location);
    _callback = std::move(callback);
    _location->LevelUnlocked.Add(this, &UnlockLevelControl::OnLevelUnlocked);
    _shade->SetAlpha(0);
    FadeShade(_shadeAlpha);
    _window->Show(_location, viewContent);
}

void UnlockLevelControl::Close() {
    // The lock can run out while a video plays, and the video's end then closes a second time.
    if (!std::exchange(_isOpen, false)) return;
    _location->LevelUnlocked.Remove(this, &UnlockLevelControl::OnLevelUnlocked);
    FadeShade(0);
    ReleaseBackButton();
    _window->Hide().OnComplete(this, [this] {
        Owner().SetActive(false);
        _canvas->SetSortingOrder(_canvasSortingOrder);
        if (const auto callback = std::exchange(_callback, nullptr)) callback();
    });
}

void UnlockLevelControl::FadeShade(float alpha) {
    Tweens::Kill(this);
    Tweens::Fade(*_shade, alpha, AnimationDuration).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
}

void UnlockLevelControl::ReleaseBackButton() {
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
}

void UnlockLevelControl::OnUnlockButtonClicked() {
    _location->UnlockLevel();
    Close();
}

void UnlockLevelControl::OnLevelUnlocked(SpecialEventLocation& location) {
    if (location.IsLevelUnlocked()) Close();
}

void UnlockLevelControl::OnPointerClick(engine::PointerData& pointer) {
    if (_window->IsInteractable() &&
        !engine::ContainsScreenPoint(_window->RectTransform(), pointer.Position, _canvas->WorldCamera()))
        Close();
}

void UnlockLevelControl::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    if (_window->IsInteractable()) Close();
}

REGISTER_TYPE(UnlockLevelControl)

}  // namespace events
