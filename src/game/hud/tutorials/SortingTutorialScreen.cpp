/*
 * Plays the steps in a routine that shows one item, waits and goes on to the next, then offers the
 * closing text. The routine and the input handlers meet in two fields: _currentItem tells which
 * step is appearing, and _interrupted ends its wait early. Input therefore completes a step first,
 * and closes the screen only when there is none to complete.
 */
#include "game/hud/tutorials/SortingTutorialScreen.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

static constexpr float fadeTime = 0.3f;
static constexpr float stepTime = 1.5f;

void SortingTutorialScreen::Awake() {
    HideSteps();
    _closeText->Owner().SetActive(false);
}

void SortingTutorialScreen::OnLoaded() {
    Tweens::Fade(*_shade, _shade->Alpha(), fadeTime).From(0.0f).SetUnscaled().SetId(this);
    UIScreen::OnLoaded();
    StartRoutine(this, ShowSteps());
}

engine::Routine SortingTutorialScreen::ShowSteps() {
    for (const Item& item : _items) {
        _currentItem = &item;
        _interrupted = false;
        ShowStep(item);
        for (float passed = 0; passed < stepTime && !_interrupted; passed += engine::Time::UnscaledDelta())
            co_yield engine::NextFrame{};
    }
    _currentItem = nullptr;

    // A player who taps through the steps must not close the screen before seeing the last one.
    SetInteractable(false);
    _closeText->Owner().SetActive(true);
    engine::Tween fade = Tweens::Fade(*_closeText, _closeText->Alpha(), 0.4f).From(0.0f);
    // Taps count again once this fade begins, 0.7 seconds after the last step.
    fade.SetEase(Ease::OutSine).SetDelay(0.7f).SetId(this).OnStart(this, [this] { SetInteractable(true); });
}

void SortingTutorialScreen::ShowStep(const Item& item) const {
    for (engine::Transform* illustration : item.Content->Children()) illustration->Owner().SetActive(false);
    // The screen's parameter doubles as a child index: Bakery is 3 and shows the fourth child.
    item.Content->Child(static_cast<int>(Parameters)).Owner().SetActive(true);
    item.Content->Owner().SetActive(true);
    item.Sign->Owner().SetActive(true);
    Tweens::Scale(*item.Content, 1, 0.5f).From(Vector3::Zero).SetEase(Ease::OutBack).SetDelay(0.5f);
    Tweens::Scale(*item.Sign, 1, 0.5f).From(Vector3::Zero).SetEase(Ease::OutSine).SetDelay(1.25f);
}

bool SortingTutorialScreen::SkipStep() {
    if (!_currentItem) return false;
    _interrupted = true;
    for (const auto& part : {_currentItem->Content, _currentItem->Sign}) {
        // A killed tween stops midway, so the full scale is set by hand.
        Tweens::Kill(part);
        part->SetLocalScale(Vector3::One);
    }
    return true;
}

void SortingTutorialScreen::HideSteps() {
    for (const Item& item : _items)
        for (const auto& part : {item.Content, item.Sign}) {
            // The step tweens do not set the screen as their id, so they are killed through the
            // parts they scale.
            Tweens::Kill(part);
            part->Owner().SetActive(false);
        }
}

void SortingTutorialScreen::OnPointerClick(engine::PointerData&) {
    if (IsInteractable() && !SkipStep()) Close();
}

void SortingTutorialScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    CloseOnBackButton(args, IsInteractable() && !SkipStep());
}

void SortingTutorialScreen::Close() {
    ClosingStarted();
    // Must precede the fade below, which takes the same id and would be killed too. Stopping the
    // routine keeps it from showing another step after HideSteps.
    Tweens::Kill(this);
    StopRoutines(this);
    HideSteps();
    Tweens::Fade(RootCanvasGroup(), 0, fadeTime).SetUnscaled().SetId(this).OnComplete(this, [this] {
        UIScreen::Close();
    });
}

REGISTER_TYPE(SortingTutorialItem)
REGISTER_TYPE(SortingTutorialScreen)

}  // namespace game
