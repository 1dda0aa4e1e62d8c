/*
 * Plays the life of one alert: Show fills in the text and slides the box in, then a click, the
 * back button, the timer or the owner calls Close, which slides it out and destroys the object.
 * The opening tweens carry the alert as id, so that closing can stop them all at once.
 */
#include "ui/alerts/CommonAlert.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/localization/LocalizedTextModule.h"
#include "ui/services/UserInputService.h"

namespace ui {

using engine::Ease;
using engine::Vector2;

// Where the box starts and ends, relative to its resting place.
constexpr Vector2 invisibleOffset{0, -200};

void CommonAlert::Show(const AlertOptions& options) {
    _options = options;
    if (auto* input = UserInputService::Instance()) input->AddBackButtonHandler(*this);
    ShowText();
    _loadingIndicator->SetActive(_options.ShowLoadingIndicator);
    SlideIn();
}

void CommonAlert::ShowText() {
    _localizedText->SetInactiveServiceText(_options.Message);
    _localizedText->SetKey(_options.LocalizationKey);
    // Custom text is set only without a key; with one it is removed, to let the localized text
    // show.
    if (_options.LocalizationKey.empty())
        _localizedText->SetCustomText(_options.Message);
    else
        _localizedText->RemoveCustomText();
    _localizedText->UpdateView(true);
    // Checked after the update, since only then is the final text known.
    _textView->Owner().SetActive(!_textView->Value().empty());
}

void CommonAlert::SlideIn() {
    // The shade's own alpha is the target, so it must be read before the next line clears it.
    const float shadeAlpha = _options.ShowShade ? _shade->Alpha() : 0;
    _shade->SetAlpha(0);
    engine::Tweens::Fade(*_shade, shadeAlpha, 0.2f).SetUnscaled().SetId(this);

    _contentCanvasGroup->SetAlpha(0);
    auto life = engine::Sequence::New();
    life.Append(engine::Tweens::Fade(*_contentCanvasGroup, 1, 0.3f).SetEase(Ease::OutCubic));
    // The wait begins after the fade-in: a duration of 1 closes the alert after about 1.3 seconds.
    if (_options.Duration > 0) life.Wait(_options.Duration).Call(this, &CommonAlert::Close);
    life.SetUnscaled().SetId(this).LinkTo(this);

    // Saved before the box is moved away; SlideOut needs it too.
    _visiblePosition = _content->AnchoredPosition();
    _content->SetAnchoredPosition(_visiblePosition + invisibleOffset);
    engine::Tweens::AnchoredPosition(*_content, _visiblePosition, 0.3f)
        .SetEase(Ease::OutExpo)
        .SetUnscaled()
        .SetId(this);
}

void CommonAlert::Close() {
    if (_isClosed) return;
    // Must come before SlideOut, or the opening tweens and the timer would run on against the
    // closing ones.
    StopListening();
    SlideOut();
}

void CommonAlert::StopListening() {
    // Reached from both Close and OnDestroy; the exchange lets the cleanup run once.
    if (std::exchange(_isClosed, true)) return;
    if (auto* input = UserInputService::Instance()) input->RemoveBackButtonHandler(*this);
    engine::Tweens::Kill(this);
}

void CommonAlert::SlideOut() {
    engine::Tweens::Fade(*_shade, 0, 0.2f).SetEase(Ease::InCubic).SetUnscaled();
    engine::Tweens::AnchoredPosition(*_content, _visiblePosition + invisibleOffset, 0.3f)
        .SetEase(Ease::InExpo)
        .SetUnscaled();
    // The longest of the three tweens, 0.35 seconds against 0.2 and 0.3, so the object goes only
    // when the others are done.
    engine::Tweens::Fade(*_contentCanvasGroup, 0, 0.35f).SetEase(Ease::InCubic).SetUnscaled().OnComplete(this, [this] {
        Destroy(&Owner());
    });
}

void CommonAlert::OnPointerClick(engine::PointerData&) {
    if (_options.AllowCloseByClick) Close();
}

void CommonAlert::OnBackButtonPressed(BackButtonPressedEventArgs& args) {
    if (_options.AllowCloseByClick)
        Close();
    else
        args.Suppress();
}

REGISTER_TYPE(CommonAlert)

}  // namespace ui
