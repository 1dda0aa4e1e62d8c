/*
 * Presents an event offer and reports whether it was accepted. OnLoaded settles which event to
 * show, fills in texts and rewards, paints the event's pictures and colours if there are any, and
 * starts the opening animation. The close button stays off for the first seconds, and the back
 * button follows its state. Close plays the closing animation first and leaves the real closing to
 * the end of the shade's fade, so the screen lives on for a moment after the call.
 */
#include "meta/events/offers/EventOfferScreen.h"

#include "engine/data/Types.h"
#include "engine/time/DateTime.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tween.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/store/Rewards.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/events/EventViews.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/SpecialEventsViewLibrary.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/animation/UIAnimationExtensions.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/UIScreenLayout.h"

#include <cstddef>
#include <utility>

namespace events {

using engine::Ease;
using engine::Sequence;
using game::GameManager;
namespace Tweens = engine::Tweens;

bool EventOfferScreen::IsOpen() {
    // A loading scene counts too, as its screen cannot be found yet and a second offer could
    // otherwise be started.
    return ui::UIScreenLayout::FindScreen<EventOfferScreen>() ||
           IsSceneLoading(ui::UIScreenLayout::GetSceneName<EventOfferScreen>());
}

EventOfferInput EventOfferScreen::FromHost(std::shared_ptr<const SpecialEventSettings> event) {
    const city::PredefinedCustomerController& host =
        city::CharactersLibrary::Instance().GetPredefinedCustomer(event->CharacterId);
    return {.EventSettings = std::move(event), .Name = host.NameKey()};
}

void EventOfferScreen::OnLoaded() {
    const SpecialEventsController& controller = GameManager::Instance()->SpecialEventsController();
    std::shared_ptr<const SpecialEventSettings> event = Parameters.EventSettings;
    // Without an event in the input, the first unlocked one is taken. The check comes first
    // because front() must not be called on an empty list. If there is still no event, neither
    // Fill nor Paint runs.
    if (!event && controller.IsUnlockSpecialEventAvailable())
        event =
            game::GameSettings::Instance().SpecialEventsSettings.FindEventSettings(controller.UnlockedEvents().front());
    _acceptButton->Clicked.Add(this, [this] { CloseWith({.EventAccepted = true}); });
    _closeButton->Clicked.Add(this, &EventOfferScreen::Close);
    if (event) Fill(*event);
    if (const SpecialEventViewContent* content = event ? controller.ViewContentOf(event->Id) : nullptr) Paint(*content);
    ForceRebuildLayoutImmediate();
    AnimateIn();
    UIScreen::OnLoaded();
}

void EventOfferScreen::Fill(const SpecialEventSettings& event) {
    if (const auto view = SpecialEventsViewLibrary::Instance().GetViewSettings(event.Id)) {
        _caption->SetKey(view->eventNameKey, true);
        _description->SetKey(view->eventDescriptionKey);
    }
    const ui::LocalizationService& texts = ui::LocalizationService::Instance();
    const std::string& name = Parameters.Name;
    // A name is a key to translate; an empty one, or one met while localization is off, is put in
    // as it stands.
    EventViews::SetArgument(*_description, texts.IsEnabled() && !name.empty() ? texts.GetLocalizedString(name) : name);
    const std::string duration =
        SpecialEventsController::GetFormattedTime(engine::TimeSpan::FromSeconds(event.Duration));
    EventViews::SetArgument(*_time, "<color=#fef500>" + duration + "</color>");
    // The views set the limit: with five views and three rewards, views 0 to 2 are filled and 3
    // and 4 are hidden, while a sixth reward would not be shown.
    for (std::size_t i = 0; i < _eventOfferGiftViews.size(); ++i)
        _eventOfferGiftViews[i]->Initialize(i < event.Rewards.size() ? &event.Rewards[i] : nullptr);
}

void EventOfferScreen::Paint(const SpecialEventViewContent& content) {
    _shade->Get<engine::Image>()->SetColor(content.backgroundColor);
    EventViews::ShowAtNativeSize(*_eventHeadIcon, content.iconShape.Get());
    _eventHeadIcon->SetColor(content.headerColor);
    _eventHeader->SetColor(content.headerColor);
    EventViews::ShowAtNativeSize(*_eventPattern, content.offerPattern.Get());
    _eventBackground->SetSprite(content.offerBackground.Get());
}

// Hides the group at once, as it would otherwise stand there in full during its delay.
static void PopIn(engine::CanvasGroup& group, float delay) {
    group.SetAlpha(0);
    group.GetTransform().SetLocalScale(engine::Vector3::Zero);
    ui::UIAnimationExtensions::ShowCanvasGroup(group, delay, 0.2f);
}

void EventOfferScreen::AnimateIn() {
    Tweens::Fade(*_shade, 0.9f, Duration).From(0).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    Tweens::Fade(*_contentCanvas, 1, Duration).From(0).SetEase(Ease::OutQuad).SetUnscaled().SetId(this);
    float delay = 0.1f;
    // The delay grows before it is used, so the gifts start at 0.2, 0.3, 0.4 seconds and so on,
    // while the accept button has a fixed start at 0.6.
    for (const auto& gift : _eventOfferGiftViews) PopIn(gift->Canvas(), delay += 0.1f);
    PopIn(*_acceptButtonCanvas, 0.6f);

    _closeButton->SetInteractable(false);
    _closeButton->SetAlpha(0);
    // The button can be pressed after 2 seconds, when its fade begins, and is fully visible after
    // 2.5.
    Sequence::New()
        .Wait(CloseButtonDelay)
        .Call(this, [this] { _closeButton->SetInteractable(true); })
        .Append(ui::TweenExtensions::Fade(*_closeButton, 1, Duration).SetEase(Ease::OutQuad))
        .SetUnscaled()
        .SetId(this);
}

void EventOfferScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    CloseOnBackButton(args, _closeButton->IsInteractable());
}

void EventOfferScreen::Close() {
    ClosingStarted();
    // Stops the opening, including the sequence that would switch the close button on.
    Tweens::Kill(this);
    Tweens::Kill(_acceptButtonCanvas);
    for (const auto& gift : _eventOfferGiftViews) {
        Tweens::Kill(gift->Canvas());
        Tweens::Scale(gift->Canvas().GetTransform(), 0, 0.2f).SetEase(Ease::InBack).SetUnscaled().SetId(this);
    }
    Tweens::Fade(*_contentCanvas, 0, 0.4f).SetDelay(0.2f).SetId(this);
    // Ends after 0.2 + 0.5 = 0.7 seconds, so the gifts' 0.2 seconds of shrinking can be seen
    // before the screen goes.
    Tweens::Fade(*_shade, 0, Duration)
        .SetDelay(0.2f)
        .SetEase(Ease::InQuad)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(EventOfferScreen)

}  // namespace events
