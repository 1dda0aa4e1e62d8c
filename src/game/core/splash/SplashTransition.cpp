/*
 * Runs a full-screen cover and the content that lies on it. Show and Hide each build a sequence
 * for the cover, while the progress bar, the loading icon, the error and the hints fade by tweens
 * of their own. The bar and the icon replace each other, and the hint routine runs with either of
 * them. Visibility flags make repeated calls to show or hide these two harmless, and they change
 * before anything else happens. Show clears the content at once, whereas Hide fades it out.
 */
#include "game/core/splash/SplashTransition.h"

#include "engine/core/Memory.h"
#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/text/Culture.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "meta/events/SpecialEventsController.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

using engine::Ease;

static constexpr float elementFade = 0.2f;

void SplashTransition::Awake() {
    if (_background) _background->SetEnabled(false);
    ResetElements(false);
}

void SplashTransition::OnDestroy() {
    engine::Tweens::Kill(this);
    // The fades of the elements don't carry this object's id as the cover's sequences do, so each
    // element's tweens are killed separately.
    for (const auto& element : {_progressCanvasGroup, _loadingIcon, _errorCanvasGroup, _randomText})
        engine::Tweens::Kill(element);
}

// The cover.

void SplashTransition::SetView(const ViewData& view) {
    _background->SetPattern(view._pattern.Get());
    _background->SetPatternResolution(view._patternResolution);
    _background->SetPatternColor(view._patternColor);
    _background->SetBackgroundColor(view._backgroundColor);
}

void SplashTransition::BeginToCover() {
    // Otherwise its end would hide the new cover.
    _uncovering.Finish();
    // A screen that is already covered stays covered: there may be nothing behind it.
    if (!_background->IsEnabled()) _background->SetFade(0);
    _background->SetEnabled(true);
}

void SplashTransition::Show(ViewStyle style, Callback callback, float preDelay, float postDelay) {
    _isShown = true;
    ResetElements(false);
    // No clamped value equals -1, so the first SetProgress after this passes the check for a
    // change, even with 0.
    _progressValue = -1;
    if (_progressBar) _progressBar->SetFillAmount(0);
    if (_progressPercent) _progressPercent->SetValue("0%");
    const auto* events = events::SpecialEventsController::Instance();
    // Auto takes the event's look only while the controller exists and reports an active
    // transition. SpecialEvent takes it without asking, and Normal never does.
    const bool isEvent = style == ViewStyle::SpecialEvent ||
                         (style == ViewStyle::Auto && events && events->IsSpecialEventTransitionActive());
    SetView(isEvent ? _specialEventView : _normalView);

    // The callback waits for the whole chain: with delays of 0.2 and 0.1 and a fade of 0.5, it
    // comes after 0.8 seconds.
    engine::Sequence cover = engine::Sequence::New()
                                 .Wait(preDelay)
                                 .Call(this, &SplashTransition::BeginToCover)
                                 .Append(_background->DOFade(1, _fadeDuration).SetEase(Ease::OutSine))
                                 .Wait(postDelay)
                                 .SetUnscaled()
                                 .SetId(this);
    if (callback) cover.OnComplete(std::move(callback));
}

void SplashTransition::Hide(Callback callback, float preDelay, float postDelay) {
    _isShown = false;
    engine::Memory::PrefaultHeap();
    ResetElements(true);
    // Kept in a field, unlike the sequence in Show, because BeginToCover has to be able to finish
    // it early. The background is disabled only after the last wait, just before the callback.
    _uncovering = engine::Sequence::New()
                      .Wait(preDelay)
                      .Append(_background->DOFade(0, _fadeDuration).SetEase(Ease::InSine))
                      .Wait(postDelay)
                      .Call(this, [this] { _background->SetEnabled(false); })
                      .SetUnscaled()
                      .SetId(this);
    if (callback) _uncovering.OnComplete(std::move(callback));
}

// The content on the cover.

void SplashTransition::ResetElements(bool animate) {
    HideProgressBar(animate);
    HideLoadingIndicator(animate);
    HideError(animate);
    StopHints();
}

void SplashTransition::FadeIn(engine::CanvasGroup& element, bool animate) {
    // A fade-out still running would work against the new fade and deactivate the object at its
    // end.
    engine::Tweens::Kill(element);
    element.Owner().SetActive(true);
    if (animate) engine::Tweens::Fade(element, 1, elementFade).SetEase(Ease::OutSine).SetUnscaled();
}

void SplashTransition::FadeOut(engine::CanvasGroup& element, bool animate) {
    engine::Tweens::Kill(element);
    if (!animate) {
        element.SetAlpha(0);
        element.Owner().SetActive(false);
        return;
    }
    // The object stays active until the fade is complete, since deactivating it now would make it
    // vanish at once.
    engine::Tweens::Fade(element, 0, elementFade)
        .SetEase(Ease::InSine)
        .SetUnscaled()
        .OnComplete(&element, [element = &element] { element->Owner().SetActive(false); });
}

void SplashTransition::ShowProgressBar(bool animate) {
    if (std::exchange(_progressVisible, true)) return;
    // Comes before StartHints: hiding a visible icon stops the hints, and in the other order it
    // would stop those just started.
    HideLoadingIndicator(animate);
    StartHints();
    if (_progressCanvasGroup) FadeIn(*_progressCanvasGroup, animate);
}
void SplashTransition::HideProgressBar(bool animate) {
    if (!std::exchange(_progressVisible, false)) return;
    StopHints();
    if (_progressCanvasGroup) FadeOut(*_progressCanvasGroup, animate);
}

void SplashTransition::SetProgress(float value) {
    value = engine::Clamp01(value);
    // The comparison follows the clamping, so 1.2 after 1 is no change and the text isn't built
    // again.
    if (value == _progressValue) return;
    _progressValue = value;
    if (!_progressVisible) return;
    if (_progressBar) _progressBar->SetFillAmount(value);
    if (_progressPercent) _progressPercent->SetValue(engine::Culture::Current().Percent(value));
}

void SplashTransition::ShowLoadingIndicator(bool animate) {
    if (std::exchange(_loadingIndicatorVisible, true)) return;
    // Stops the bar's hints, so it must precede StartHints here too.
    HideProgressBar(animate);
    StartHints();
    if (_loadingIcon) FadeIn(*_loadingIcon, animate);
}
void SplashTransition::HideLoadingIndicator(bool animate) {
    if (!std::exchange(_loadingIndicatorVisible, false)) return;
    StopHints();
    if (_loadingIcon) FadeOut(*_loadingIcon, animate);
}

void SplashTransition::ShowError(const std::string& text, const std::string& localizationKey, bool animate) {
    // Hiding without animation sets the alpha to 0, so an error that replaces another fades in
    // from the start.
    HideError(false);
    _errorVisible = true;
    if (_localizedError) {
        // Without a key the given text itself is set as custom text. With a key, the custom text
        // of an earlier error is removed first, and the given text is passed on only as service
        // text.
        if (localizationKey.empty()) {
            _localizedError->SetCustomText(text);
        } else {
            _localizedError->RemoveCustomText();
            _localizedError->SetInactiveServiceText(text);
            _localizedError->SetKey(localizationKey);
        }
    }
    if (_errorCanvasGroup) FadeIn(*_errorCanvasGroup, animate);
}
void SplashTransition::HideError(bool animate) {
    if (std::exchange(_errorVisible, false) && _errorCanvasGroup) FadeOut(*_errorCanvasGroup, animate);
}

// Loading hints.

void SplashTransition::StartHints() {
    // A set handle means that the hints already run. At least one key is required because
    // ShowHints picks its next index modulo their count.
    if (_hints || !_randomText || !_localizedRandomText || _randomTextKeys.empty()) return;
    // The fade-out begun by StopHints may still be running and would deactivate the text under the
    // new routine.
    engine::Tweens::Kill(_randomText);
    _randomText->Owner().SetActive(true);
    _hints = StartRoutine(this, ShowHints());
}
void SplashTransition::StopHints() {
    if (!_hints) return;
    // The exchange empties the handle as well; otherwise the next StartHints would take the hints
    // for running and return.
    StopRoutine(std::exchange(_hints, {}));
    // Needs no check of the text, as StartHints sets the handle only when there is one.
    FadeOut(*_randomText, true);
}

engine::Routine SplashTransition::ShowHints() {
    const int count = static_cast<int>(_randomTextKeys.size());
    // The loop has no end of its own and runs until StopHints stops the routine. With three keys
    // and a start at 2, the order is 2, 0, 1, 2; each round takes about 3.6 seconds, of which 3
    // are the pause at full alpha.
    for (int index = engine::Random::Int(0, count);; index = (index + 1) % count) {
        _localizedRandomText->SetKey(_randomTextKeys[index]);
        co_yield engine::Tweens::Fade(*_randomText, 1, elementFade).SetEase(Ease::OutSine).SetUnscaled();
        co_yield engine::Seconds{3};
        co_yield engine::Tweens::Fade(*_randomText, 0, elementFade).SetEase(Ease::InSine).SetUnscaled();
        co_yield engine::Seconds{0.2f};
    }
}

REGISTER_TYPE(SplashTransition)

}  // namespace game
