/*
 * Adds a click sound and haptic ticks to button presses, and wraps them in a press animation for
 * MovingZephraButton. That class draws the pressed state through ShowPressed and passes pointer
 * events on only while the button is interactable.
 */
#include "ui/controls/buttons/ZephraButton.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "framework/device/AudioLibrary.h"
#include "framework/device/AudioService.h"

namespace ui {

REGISTER_TYPE(ZephraButton)
REGISTER_ALIAS("ClickableZephraButton2", ZephraButton)

void ZephraButton::OnPointerDown(engine::PointerData& pointer) {
    Button::OnPointerDown(pointer);
    PressedDown(pointer);
    if (!_muteSfx) {
        const auto& common = framework::AudioLibrary::Instance().DefaultButtonClick;
        // A custom clip replaces the library's click. Muting affects the sound alone, not the
        // haptics.
        framework::AudioService::Instance().PlaySfx((_customSfx ? _customSfx : common).Get());
    }
    auto& haptics = framework::HapticService::Instance();
    if (!haptics.IsEnabled()) return;
    haptics.DoFeedback(_pressDownFeedback);
    // Needed only for the tick on release, so it isn't recorded while haptics are off.
    _pressTime = engine::Time::UnscaledNow();
}

void ZephraButton::OnPointerUp(engine::PointerData& pointer) {
    constexpr float longPress = 0.2f;
    Button::OnPointerUp(pointer);
    GoesUp(pointer);
    auto& haptics = framework::HapticService::Instance();
    // A release after 0.1 s gives no second tick, one after 0.5 s does.
    if (haptics.IsEnabled() && engine::Time::UnscaledNow() - _pressTime > longPress)
        haptics.DoFeedback(_goesUpFeedback);
}

float ZephraButton::Alpha() const {
    const auto* group = Get<engine::CanvasGroup>();
    // Without a CanvasGroup the button reads as 0, and SetAlpha has no effect.
    return group ? group->Alpha() : 0;
}
void ZephraButton::SetAlpha(float alpha) {
    if (auto* group = Get<engine::CanvasGroup>()) group->SetAlpha(alpha);
}

void MovingZephraButton::OnPointerDown(engine::PointerData& pointer) {
    if (!IsInteractable()) return;
    _isShownPressed = true;
    ShowPressed(true);
    ZephraButton::OnPointerDown(pointer);
}
void MovingZephraButton::OnPointerUp(engine::PointerData& pointer) {
    // The button may have been disabled while it was pressed.
    if (std::exchange(_isShownPressed, false)) ShowPressed(false);
    // A button disabled during a press thus returns to its resting look, but raises no GoesUp.
    if (!IsInteractable()) return;
    ZephraButton::OnPointerUp(pointer);
}

}  // namespace ui
