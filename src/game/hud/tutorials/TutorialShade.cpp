/*
 * Fades a dark image in and out around a rectangular hole and takes input outside it. Show resets
 * the shade through HideImmediate, stores the parameters, computes the hole and starts the fade;
 * LateUpdate then keeps the hole and the back button current. Hide fades out with the parameters
 * still stored, and HideImmediate drops them at the end. The tweens have the shade as their id, so
 * Release can stop them together.
 */
#include "game/hud/tutorials/TutorialShade.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/ScreenPoint.h"
#include "game/hud/tutorials/TutorialController.h"
#include "ui/services/UserInputService.h"

namespace game {

using engine::Ease;
using engine::Vector3;

static constexpr float shadeFadeTime = 0.4f;

void TutorialShade::ShowBindedToRectTransform(const engine::Transform& target, float delay, bool tracking) {
    Show(Params{.Target = &target, .TrackingEnabled = tracking, .Delay = delay});
}
void TutorialShade::ShowBindedToTransform(const engine::Transform& target, engine::Vector2 size, float delay,
                                          bool tracking) {
    Show(Params{.Target = &target, .Size = size, .TrackingEnabled = tracking, .Delay = delay});
}

void TutorialShade::Show(std::optional<Params> parameters) {
    HideImmediate();
    if (!parameters) return;
    _params = std::move(parameters);
    _isFadingOut = false;
    TakeBackButton(true);
    Owner().SetActive(true);
    // Zero is a real value here; only a negative one falls back to the design, which HideImmediate
    // has recorded by now.
    SetPadding(_params->Padding >= 0 ? _params->Padding : _design->Padding);
    SetMargin(_params->Margin >= 0 ? _params->Margin : _design->Margin);
    // Clears the hole of the previous target, since UpdateHole returns without a change when it
    // finds no rectangle.
    SetFocusedRect({});
    UpdateHole();

    if (!_params->Animate) {
        SetRectLerp(1);
        SetAlpha(_design->Alpha);
        return;
    }
    const float delay = _params->Delay;
    engine::Tween fade = engine::Tweens::Fade(*this, _design->Alpha, shadeFadeTime);
    fade.SetEase(Ease::OutQuad).SetDelay(delay).SetUnscaled().SetId(this);
    DoLerpRect(1, shadeFadeTime).SetEase(Ease::OutExpo).SetDelay(delay).SetUnscaled().SetId(this);
}

void TutorialShade::Hide() {
    if (!_params) return;
    if (!_params->Animate) return HideImmediate();
    _isFadingOut = true;
    // Must come before the new tweens, which take the id that Release kills. The parameters
    // remain, so AcceptsTouch still takes touches during the fade.
    Release();
    engine::Tweens::Fade(*this, 0, shadeFadeTime).SetEase(Ease::OutExpo).SetUnscaled().SetId(this);
    DoLerpRect(0, shadeFadeTime)
        .SetEase(Ease::OutQuad)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, &TutorialShade::HideImmediate);
}

void TutorialShade::HideImmediate() {
    // Must come before the alpha is set to 0, or the first call would record 0 as the designed
    // alpha.
    RememberDesign();
    Release();
    Owner().SetActive(false);
    _params.reset();
    SetRectLerp(0);
    SetAlpha(0);
}

bool TutorialShade::IsShownAround(const engine::Transform& target) const {
    return _params && !_isFadingOut && _params->Target == &target;
}

void TutorialShade::RememberDesign() {
    if (!_design) _design = Design{Alpha(), Margin(), Padding()};
}

void TutorialShade::Release() {
    engine::Tweens::Kill(this);
    TakeBackButton(false);
}

void TutorialShade::TakeBackButton(bool take) {
    auto* input = ui::UserInputService::Instance();
    // Without a service the flag stays as it was, so LateUpdate can try again later. A request
    // that changes nothing returns early, which keeps the shade from being added twice.
    if (!input || std::exchange(_takesBackButton, take) == take) return;
    take ? input->AddBackButtonHandler(*this) : input->RemoveBackButtonHandler(*this);
}

void TutorialShade::LateUpdate() {
    if (!_params) return;
    if (_params->TrackingEnabled) UpdateHole();
    // Gives up the back button while a screen covers the target, and takes it again once the
    // target is uncovered.
    TakeBackButton(!_isFadingOut && !TutorialController::IsCovered(Target()));
}

void TutorialShade::UpdateHole() {
    Vector3 min, max;
    if (_params->Target && _params->Size) {
        // A size of 4 by 2 around (10, 5) spans (8, 4) to (12, 6).
        const Vector3 half{_params->Size->x / 2, _params->Size->y / 2, 0};
        min = _params->Target->Position() - half;
        max = _params->Target->Position() + half;
    } else if (const auto* rect = dynamic_cast<const engine::RectTransform*>(_params->Target.Get())) {
        const auto corners = rect->WorldCorners();
        min = corners[0];
        max = corners[2];
    } else {
        return;
    }
    SetFocusedRect(
        engine::Rect::FromMinMax(GetTransform().PointToLocal(min).XY(), GetTransform().PointToLocal(max).XY()));
}

bool TutorialShade::AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const {
    const std::optional<engine::Vector2> point = ScreenToLocal(Rect(), screenPoint, camera);
    // A touch that has no local point, or comes when no parameters are stored, is not taken.
    return _params && point && !FocusedRect().Contains(*point);
}

void TutorialShade::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) { args.Suppress(); }

void TutorialShade::OnDestroy() { engine::Tweens::Kill(this); }

REGISTER_TYPE(TutorialShade)

}  // namespace game
