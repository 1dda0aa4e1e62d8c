/*
 * Slides the knob and tints the track when the value changes, with a sound and a haptic tick from
 * the second change on. InitWith sets the value through the same handler, then ends its tweens and
 * puts the final look in place at once.
 */
#include "ui/controls/buttons/ZephraToggle.h"

#include "engine/audio/SoundClip.h"
#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "framework/device/AudioLibrary.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"

namespace ui {

REGISTER_TYPE(ZephraToggle)

void ZephraToggle::OnValueChanged(bool value) {
    constexpr float switchingTime = 0.4f;
    // Quick flips would otherwise leave an older tween pulling the knob the other way.
    _switchTweener.Kill();
    _switchTweener = engine::Tweens::AnchoredPosition(*_switch, value ? _onPosition : _offPosition, switchingTime)
                         .SetEase(engine::Ease::OutExpo)
                         .SetUnscaled();
    _colorTweener.Kill();
    _colorTweener = engine::Tweens::Tint(*_back, value ? _onColor : _offColor, switchingTime)
                        .SetEase(engine::Ease::OutExpo)
                        .SetUnscaled();
    // exchange returns false on the first change only, so that change starts the tweens but ends
    // before the sound and tick.
    if (!std::exchange(_isInited, true)) return;
    const auto& common = framework::AudioLibrary::Instance().DefaultToggleClick;
    framework::AudioService::Instance().PlaySfx((_customSfx ? _customSfx : common).Get());
    framework::HapticService::Instance().DoFeedback(framework::HapticFeedbackType::Selection);
}

void ZephraToggle::InitWith(bool value) {
    SetValue(value);
    // SetValue may have started both tweens through OnValueChanged; left running, they would
    // overwrite the position and colour set here.
    _switchTweener.Kill();
    _switch->SetAnchoredPosition(value ? _onPosition : _offPosition);
    _colorTweener.Kill();
    _back->SetColor(value ? _onColor : _offColor);
}

std::string ZephraToggle::Text() const { return _text ? _text->Value() : ""; }
void ZephraToggle::SetText(const std::string& text) {
    if (_text) _text->SetValue(text);
}

float ZephraToggle::Alpha() const {
    const auto* group = Get<engine::CanvasGroup>();
    // A toggle without a CanvasGroup reads as fully transparent.
    return group ? group->Alpha() : 0;
}
void ZephraToggle::SetAlpha(float alpha) {
    if (auto* group = Get<engine::CanvasGroup>()) group->SetAlpha(alpha);
}

}  // namespace ui
