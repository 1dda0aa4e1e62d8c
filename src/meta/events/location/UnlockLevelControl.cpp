/*
 * Runs the overlay around the unlock window from opening to closing. Show fades the shade in,
 * starts the window and listens to the location; the unlock button, the close button, Cancel and
 * the location's event all end in Close. _isOpen lets only the first of these calls through, so
 * the listener is removed and the callback run once for each opening.
 */
#include "meta/events/location/UnlockLevelControl.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Tween.h"

#include <utility>

namespace events {

using engine::Ease;
namespace Tweens = engine::Tweens;

void UnlockLevelControl::Initialize(engine::Canvas& canvas) {
    // Show sets the alpha to 0, so the target of its fade must be read here first.
    _shadeAlpha = _shade->Alpha();
    _window->Initialize([this] { OnUnlockButtonClicked(); }, [this] { Close(); });
    ModalOverlay::Initialize(canvas);
}

void UnlockLevelControl::Show(std::shared_ptr<SpecialEventLocation> location,
                              const SpecialEventViewContent* viewContent, std::function<void()> callback) {
    // While the overlay is still active the call is dropped, callback included.
    if (Owner().IsActive()) return;
    _isOpen = true;
    Open();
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
    _window->Hide().OnComplete(this, [this] {
        Dismiss();
        // The member is emptied before the call, so a callback that shows the overlay again does
        // not lose the new callback it sets.
        if (const auto callback = std::exchange(_callback, nullptr)) callback();
    });
}

void UnlockLevelControl::FadeShade(float alpha) {
    Tweens::Kill(this);
    Tweens::Fade(*_shade, alpha, AnimationDuration).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
}

void UnlockLevelControl::OnUnlockButtonClicked() {
    _location->UnlockLevel();
    Close();
}

void UnlockLevelControl::OnLevelUnlocked(SpecialEventLocation& location) {
    if (location.IsLevelUnlocked()) Close();
}

const engine::RectTransform* UnlockLevelControl::Window() const {
    return _window->IsInteractable() ? &_window->RectTransform() : nullptr;
}

REGISTER_TYPE(UnlockLevelControl)

}  // namespace events
