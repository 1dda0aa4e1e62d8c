/*
 * Plays the tutorial items one after another in a routine, then fades in the two final texts.
 * _currentItem links that routine to the input: while it is set, a tap or the back button
 * completes the item, and once it is null the same input closes the screen. The animations run on
 * unscaled time, so a paused game does not stop them.
 */
#include "meta/home/screen/StarsTutorialScreen.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace home {

using engine::Ease;
using engine::Graphic;
using engine::Tween;
namespace Tweens = engine::Tweens;

namespace {

Tween FadeIn(Graphic& graphic, float alpha, float seconds, float delay, const engine::TweenId& id) {
    graphic.Owner().SetActive(true);
    graphic.SetAlpha(0);
    return Tweens::Fade(graphic, alpha, seconds).SetEase(Ease::OutSine).SetDelay(delay).SetUnscaled().SetId(id);
}

void Grow(Graphic& graphic, Ease ease, float delay, const engine::TweenId& id) {
    graphic.Rect().SetLocalScale(engine::Vector3::Zero);
    Tweens::Scale(graphic.Rect(), 1, 0.4f).SetEase(ease).SetDelay(delay).SetUnscaled().SetId(id);
}

void ShowAtOnce(Graphic& graphic, float alpha) {
    graphic.Owner().SetActive(true);
    graphic.Rect().SetLocalScale(engine::Vector3::One);
    graphic.SetAlpha(alpha);
}

}  // namespace

void StarsTutorialScreen::Item::Initialize() {
    // Read before FadeIn sets the alpha to 0, or the text would fade in to nothing.
    _descriptionAlpha = Description->Alpha();
    Icon->Owner().SetActive(false);
    Arrow->Owner().SetActive(false);
    Description->Owner().SetActive(false);
}

engine::Routine StarsTutorialScreen::Item::Show() {
    FadeIn(*Icon, 1, 0.3f, 0, this);
    Grow(*Icon, Ease::OutBack, 0, this);
    FadeIn(*Description, _descriptionAlpha, 0.4f, 0, this);
    FadeIn(*Arrow, 1, 0.4f, 0.6f, this);
    Grow(*Arrow, Ease::OutSine, 0.6f, this);
    // One second covers the longest animation: the arrow starts at 0.6 s and takes 0.4 s.
    // ShowImmediate ends the wait at the next frame.
    for (float time = 0; time < 1 && !_interrupted; time += engine::Time::UnscaledDelta()) co_yield engine::NextFrame{};
}

void StarsTutorialScreen::Item::ShowImmediate() {
    // The tweens go first, or they would overwrite the final values set below.
    Tweens::Kill(this);
    _interrupted = true;
    ShowAtOnce(*Icon, 1);
    ShowAtOnce(*Description, _descriptionAlpha);
    ShowAtOnce(*Arrow, 1);
}

void StarsTutorialScreen::Awake() {
    for (Item& item : _items) item.Initialize();
    _goText->Owner().SetActive(false);
    _closeText->Owner().SetActive(false);
}

void StarsTutorialScreen::OnLoaded() {
    Tweens::Fade(*_shade, _shade->Alpha(), 0.3f).From(0.0f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    engine::StartRoutine(this, ShowItems());
    UIScreen::OnLoaded();
}

engine::Routine StarsTutorialScreen::ShowItems() {
    for (Item& item : _items) {
        // Points into the vector, so _items must not change size while the routine runs.
        _currentItem = &item;
        co_yield item.Show();
    }
    _currentItem = nullptr;
    // The tap that skipped the last item must not close the screen unread.
    SetInteractable(false);
    FadeIn(*_goText, 1, 0.3f, 0.2f, this);
    Grow(*_goText, Ease::OutBack, 0.2f, this);
    // The authored alpha is read as an argument before FadeIn clears it. Input returns when this
    // fade starts, 0.4 s after the last item.
    FadeIn(*_closeText, _closeText->Alpha(), 0.4f, 0.4f, this).OnStart(this, [this] { SetInteractable(true); });
}

bool StarsTutorialScreen::SkipStep() {
    if (_currentItem) _currentItem->ShowImmediate();
    return _currentItem != nullptr;
}

void StarsTutorialScreen::OnPointerClick(engine::PointerData& /*pointer*/) {
    // IsInteractable is tested first, so a locked screen neither skips nor closes.
    if (IsInteractable() && !SkipStep()) Close();
}

void StarsTutorialScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    CloseOnBackButton(args, IsInteractable() && !SkipStep());
}

void StarsTutorialScreen::Close() {
    ClosingStarted();
    engine::StopRoutines(this);
    // Must come before the closing fade, which uses the same id and would be killed too.
    Tweens::Kill(this);
    for (const Item& item : _items) Tweens::Kill(item);
    Tweens::Fade(RootCanvasGroup(), 0, 0.3f).SetEase(Ease::OutQuad).SetUnscaled().SetId(this).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

REGISTER_TYPE(StarsTutorialScreen)

}  // namespace home
