/*
 * Lays a shade with a hole around a target and a text clear of it, until a tap or the caller hides
 * it. `_showOptions` doubles as the open state: Show fills it, Finish empties it, and Hide does
 * nothing without it. In between, LateUpdate moves the hole if tracking is on.
 */
#include "meta/home/screen/ShadedHint.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "ui/controls/images/RectHoleImage.h"
#include "ui/localization/LocalizedTextModule.h"
#include "ui/services/UserInputService.h"

namespace home {

using engine::Ease;
using engine::Rect;
namespace Tweens = engine::Tweens;

constexpr float FadeTime = 0.3f;

void ShadedHint::Show(ShowOptions options) {
    _showOptions = std::move(options);
    _isTracking = _showOptions->TargetTrackingEnabled;
    Owner().SetActive(true);
    _shade->SetPadding(_showOptions->Padding);
    _shade->SetMargin(_showOptions->Margin);
    // Must come before SetText, which places the text by the hole.
    PlaceHole();
    SetText(_showOptions->TextKey);
    if (auto* input = ui::UserInputService::Instance()) {
        // Keeps a Show over an open hint from registering the handler twice.
        input->RemoveBackButtonHandler(*this);
        input->AddBackButtonHandler(*this);
    }

    // Also drops a running Hide, whose Finish would empty the options just set.
    Tweens::Kill(this);
    const float start = _showOptions->Animate ? 0 : 1;
    _shade->SetRectLerp(start);
    _text->SetAlpha(start);
    if (!_showOptions->Animate) return;
    _shade->DoLerpRect(1, FadeTime).SetEase(Ease::OutExpo).SetUnscaled().SetId(this);
    Tweens::Fade(*_text, 1, FadeTime).SetDelay(0.1f).SetUnscaled().SetId(this);
}

void ShadedHint::Show(engine::RectTransform& target, bool track, std::string textKey, std::function<void()> callback) {
    Show({.Target = &target,
          .TargetTrackingEnabled = track,
          .TextKey = std::move(textKey),
          .Animate = true,
          .Callback = std::move(callback)});
}

void ShadedHint::Hide() {
    if (!_showOptions) return;
    _isTracking = false;
    if (auto* input = ui::UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
    Tweens::Kill(this);
    if (!_showOptions->Animate) return Finish();
    Tweens::Fade(*_text, 0, FadeTime).SetEase(Ease::OutCubic).SetUnscaled().SetId(this);
    _shade->DoLerpRect(0, FadeTime)
        .SetEase(Ease::OutCubic)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, &ShadedHint::Finish);
}

void ShadedHint::OnPointerClick(engine::PointerData& pointer) {
    Hide();
    pointer.Used = true;
}

void ShadedHint::LateUpdate() {
    if (_isTracking) PlaceHole();
}

void ShadedHint::PlaceHole() {
    // Once the target is gone, the hole stays at its last known corners.
    if (const engine::RectTransform* target = _showOptions->Target.Get()) {
        const auto corners = target->WorldCorners();
        _targetMin = corners[0];
        _targetMax = corners[2];
    }
    const engine::Transform& hint = GetTransform();
    _shade->SetFocusedRect(Rect::FromMinMax(hint.PointToLocal(_targetMin).XY(), hint.PointToLocal(_targetMax).XY()));
}

/// The text stands at 70 % of the height, unless it would cover the hole there.
void ShadedHint::SetText(const std::string& key) {
    engine::RectTransform& text = _text->Rect();
    const auto anchorAt = [&text](float height) { text.SetAnchors({0, height}, {1, height}); };
    _localizedText->SetKey(key, true);
    anchorAt(0.7f);
    // The height measured below must be that of the new text.
    engine::Layout::Rebuild(text);

    const Rect hole = _shade->MarnigRect();
    const float bottom = text.Rect().y + text.LocalPosition().y;
    const float height = text.Height();
    if (bottom >= hole.Max().y || bottom + height <= hole.y) return;

    const Rect view = engine::RectOf(*this).Rect();
    const bool fitsAbove = view.Max().y > hole.Max().y + height;
    const bool fitsBelow = view.y < hole.y - height;
    // Above is preferred for a hole centred in the lower half, or if there is no room below. With
    // a view from -500 to 500, a hole from -350 to 250 and a text 100 high, the anchor becomes
    // (250 + 50 + 500) / 1000 = 0.8. If neither side fits, the text stays at 0.7.
    if (fitsAbove && (hole.Center().y < 0 || !fitsBelow))
        anchorAt((hole.Max().y + height / 2 - view.y) / view.height);
    else if (fitsBelow)
        anchorAt((hole.y - height / 2 - view.y) / view.height);
}

void ShadedHint::Finish() {
    Owner().SetActive(false);
    // The options are emptied before the callback runs, so it can call Show again and its new
    // options survive.
    const std::function<void()> callback = std::exchange(_showOptions, std::nullopt)->Callback;
    if (callback) callback();
}

REGISTER_TYPE(ShadedHint)

}  // namespace home
