/*
 * Shows one message at a time in a bubble and places it anew in LateUpdate. Show sets the text and
 * tail, positions the bubble and starts the entrance, whose completion may start the auto-hide
 * timer. Hide and that timer both end in HideImmediate. Initialize comes first, since it supplies
 * the viewport for keeping the bubble on screen.
 */
#include "meta/home/conversations/ConversationMessageView.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSettings.h"
#include "meta/home/conversations/PopTweens.h"
#include "ui/localization/LocalizedTextModule.h"

#include <algorithm>

namespace home {

constexpr int tailHeight = 37;
constexpr float tailBaseFollow = 0.8f;  // of the way that the tail moves against the text box

engine::RectTransform& ConversationMessageView::RectTransform() const { return engine::RectOf(*this); }

void ConversationMessageView::Initialize(engine::RectTransform& viewport) {
    _viewport = &viewport;
    HideImmediate();
}

void ConversationMessageView::Show(const Message& message, std::shared_ptr<const ConversationBindings> bindings) {
    // A bubble that is still visible collapses first, so the new message pops in from the start.
    if (_isVisible) HideImmediate();
    _isVisible = true;
    _source = message.Source;
    _bindings = std::move(bindings);
    _localizedText->SetKey(message.Text);

    const bool hasSpeaker = _source != MessageSource::None;
    // Needed here too, because UpdateAnchoredPosition leaves the tail alone when KeepOnScreen is
    // off or there is no viewport.
    _tail->Owner().SetActive(hasSpeaker);
    _tailBase->Owner().SetActive(hasSpeaker);
    _rootLayoutGroup->Padding().Bottom = hasSpeaker ? tailHeight : 0;

    // Placed before it is activated, so it doesn't appear at the previous speaker's position.
    UpdateAnchoredPosition();
    Owner().SetActive(true);
    _entrance = PopIn(*this, *_rootCanvasGroup, Duration).OnComplete(this, &ConversationMessageView::StartAutoHide);
}

bool ConversationMessageView::CompleteEntrance() {
    if (_entrance.HasEnded()) return false;
    _entrance.Finish();
    return true;
}

void ConversationMessageView::Hide(bool animate) {
    _bindings = nullptr;
    if (!animate) return HideImmediate();
    // A repeated animated Hide stops here and leaves the running pop-out alone.
    if (!std::exchange(_isVisible, false)) return;
    PopOut(*this, *_rootCanvasGroup, Duration).OnComplete(this, &ConversationMessageView::HideImmediate);
}

void ConversationMessageView::HideImmediate() {
    Collapse(*this, *_rootCanvasGroup);
    Owner().SetActive(false);
    _isVisible = false;
}

void ConversationMessageView::StartAutoHide() {
    const HomeGeneralSettings& settings = game::GameSettings::Instance().HomeGeneralSettings;
    if (!settings.MessageAutoHide) return;
    engine::Tweens::Wait(settings.MessageAutoHideTime)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, &ConversationMessageView::HideImmediate);
}

void ConversationMessageView::UpdateAnchoredPosition() {
    if (_bindings) RectTransform().SetAnchoredPosition(_bindings->GetMessageSourceAnchoredPosition(_source));
    if (!KeepOnScreen || !_viewport) return;

    const auto [x, y] = RectTransform().AnchoredPosition();
    const engine::Rect viewport = _viewport->Rect(), content = _content->Rect();
    // Only the inner root is shifted, so the bubble's own position stays at the speaker and the
    // correction doesn't add up over frames. With a viewport from -500 to 500, a text box from
    // -200 to 200 and x = 400, the right edge is at 600 and shift is -100. The tail then moves by
    // 100 and its base by 80.
    const float shift = std::max(0.0f, viewport.Min().x - (content.Min().x + x)) +
                        std::min(0.0f, viewport.Max().x - (content.Max().x + x));
    engine::RectTransform& root = _rootLayoutGroup->Rect();
    // If the bubble is taller than the viewport, the outer max wins and its bottom edge stays
    // inside.
    const float lift = std::max(viewport.Min().y, std::min(y, viewport.Max().y - root.Rect().height)) - y;
    root.SetAnchoredPosition({shift, lift});
    _tail->SetAnchoredPosition({-shift, 0});
    _tailBase->SetAnchoredPosition({-tailBaseFollow * shift, _tailBase->AnchoredPosition().y});
    // An exact comparison works, because y comes through the clamp unchanged when it is in range.
    // Once the bubble is moved vertically, its tail would miss the speaker and is hidden.
    const bool pointsAtSpeaker = _source != MessageSource::None && lift == 0;
    _tail->Owner().SetActive(pointsAtSpeaker);
    _tailBase->Owner().SetActive(pointsAtSpeaker);
}

REGISTER_TYPE(ConversationMessageView)

}  // namespace home
