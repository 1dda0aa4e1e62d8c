/*
 * Shows an overlay and puts off hiding it until its minimum time is over.
 */
#include "ui/splash/OverlayLoadingController.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace ui {

REGISTER_TYPE(OverlayLoadingController)

void OverlayLoadingController::Activate() {
    _startedIn = engine::Time::UnscaledNow();
    Owner().SetActive(true);
}

void OverlayLoadingController::Deactivate(std::function<void()> callback) {
    // In seconds: with 2000 milliseconds and an overlay shown 0.5 seconds ago, the rest is 1.5.
    // Both times are unscaled, as is the delayed call.
    float rest = static_cast<float>(_minimumTime) / 1000 - (engine::Time::UnscaledNow() - _startedIn);
    auto hide = [this, callback = std::move(callback)] {
        Owner().SetActive(false);
        if (callback) callback();
    };
    engine::DelayedCall(rest, this, hide).SetUnscaled();
}

}  // namespace ui
