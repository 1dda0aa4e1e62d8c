/*
 * Shows the HUD icon of an event that can be offered, and opens its offer screen on a tap.
 * Initialize, SetVisible and the controller's content changes all lead to Refresh, which works out
 * visibility from the wanted state and the event's pictures. The tweens here carry the component
 * as id, so each Refresh replaces whatever animation was running.
 */
#include "meta/events/offers/SpecialEventProposal.h"

#include "engine/data/Types.h"
#include "engine/time/DateTime.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tween.h"
#include "game/core/data/GameSettings.h"
#include "meta/events/EventViews.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/events/offers/EventOfferScreen.h"
#include "ui/animation/BadgeBounce.h"

#include <memory>
#include <utility>

namespace events {

using engine::Ease;
namespace Tweens = engine::Tweens;

static std::shared_ptr<SpecialEventSettings> FindEvent(const std::string& id) {
    return game::GameSettings::Instance().SpecialEventsSettings.FindEventSettings(id);
}

void SpecialEventProposal::Start() {
    _button->Clicked.Add(this, &SpecialEventProposal::ShowOffer);
    if (auto* controller = SpecialEventsController::Instance())
        controller->EventContentStateChanged.Add(this, [this](auto*) { Refresh(false); });
}

// The scaling tweens call back into this object, so they must not outlive it.
void SpecialEventProposal::OnDestroy() { Tweens::Kill(this); }

void SpecialEventProposal::Initialize(const std::string& eventId) {
    // The same id again changes nothing and does not restart the bounce.
    if (std::exchange(_eventId, eventId) == eventId) return;
    if (const auto event = FindEvent(eventId))
        _timer->SetValue(SpecialEventsController::GetFormattedTime(engine::TimeSpan::FromSeconds(event->Duration)));
    Refresh(false);
}

void SpecialEventProposal::SetVisible(bool visible, bool animated) {
    if (std::exchange(_isVisible, visible) != visible) Refresh(animated);
}

void SpecialEventProposal::Refresh(bool animated) {
    const SpecialEventsController* controller = SpecialEventsController::Instance();
    const SpecialEventViewContent* content = controller ? controller->ViewContentOf(_eventId) : nullptr;
    if (content) EventViews::ShowAtNativeSize(*_icon, content->icon.Get());
    const bool isActive = _isVisible && content;
    Tweens::Kill(this);
    if (animated && !isActive) {
        // Hiding shrinks the icon while it is still active; the call at the end then switches it
        // off and puts the scale back to one for the next showing.
        Tweens::Scale(*_container, 0, 0.3f).SetEase(Ease::InBack).SetUnscaled().SetId(this).OnComplete(this, [this] {
            Refresh(false);
        });
        return;
    }
    _container->Owner().SetActive(isActive);
    _container->SetLocalScale(engine::Vector3::One);
    // An animated call gets here only when the icon is to be shown, as the other case has returned
    // above.
    if (animated)
        Tweens::Scale(*_container, 1, 0.3f)
            .From(0)
            .SetEase(Ease::OutBack)
            .SetUnscaled()
            .SetId(this)
            .OnComplete(this, &SpecialEventProposal::Bounce);
    else if (isActive)
        Bounce();
}

void SpecialEventProposal::Bounce() { ui::BadgeBounce(*_container, {.Rebound = 0.2f, .Settle = 0.15f}).SetId(this); }

void SpecialEventProposal::ShowOffer() {
    const auto event = FindEvent(_eventId);
    if (!event) return;
    // The handler holds the event itself, so an accepted offer starts the event that was shown
    // even if _eventId has changed in the meantime.
    const auto onClosed = [this, event](const EventOfferScreen::Output& output) {
        if (!output.EventAccepted) return;
        SetVisible(false, false);
        SpecialEventsController::Instance()->ActivateSpecialEvent(event->Id, true, false);
    };
    EventOfferScreen::ShowOnce({.Parameters = EventOfferScreen::FromHost(event), .Owner = this, .Closed = onClosed});
}

REGISTER_TYPE(SpecialEventProposal)

}  // namespace events
