/*
 * Puts a pin above a character and passes a tap on it to OfferEvent while the pin is meant to be
 * shown. StartEventCharacter must come first, as it stores the level id for the event lookup and
 * fetches the pin that ShowPin uses. A VIP character needs no event of its own: it always has an
 * offer, and its conversation is a random one from the settings.
 */
#include "meta/events/offers/SpecialEventCharacter.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/pins/PinManager.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/events/SpecialEventsController.h"

#include <utility>

namespace events {

using game::GameManager;

void SpecialEventCharacter::StartEventCharacter(const game::Level& level) {
    _levelId = level.LevelSceneName();
    _pin = &GameManager::Instance()->PinManager().GetUnusedPin();
    _pin->GetTransform().SetPosition(GetTransform().Position() + engine::Vector3{0, 7.5f, 0} -
                                     level.CameraDirection() * 5);
    // The handler stays attached while the pin is hidden, so the flag decides whether a tap
    // counts.
    _pin->Clicked.Add(this, [this](game::Pin&) {
        if (_enableEvent) OfferEvent(*this);
    });
    ShowPinIfHasEvent();
}

const std::string& SpecialEventCharacter::CharacterID() const {
    return Get<city::PredefinedCustomerController>()->Id();
}

bool SpecialEventCharacter::IsSpecialEventAvailable() const {
    if (IsVip()) return true;
    const SpecialEventsController& controller = GameManager::Instance()->SpecialEventsController();
    const auto event = SpecialEventSettings();
    return event && controller.IsSpecialEventAvailable(event->Id);
}

std::shared_ptr<SpecialEventSettings> SpecialEventCharacter::SpecialEventSettings() const {
    return IsVip() ? nullptr : SpecialEventsController::FindSpecialEventSettingsForLevel(_levelId);
}

home::Conversation SpecialEventCharacter::SpecialEventConversation() const {
    if (IsVip()) return game::GameSettings::Instance().SpecialEventsSettings.GetRandomEventVipConversation();
    const auto event = SpecialEventSettings();
    return event ? event->Conversation : home::Conversation();
}

void SpecialEventCharacter::ShowPin() {
    // A repeated call does nothing, so the pin is not shown anew.
    if (std::exchange(_enableEvent, true)) return;
    _pin->ShowPin(IsVip() ? game::Pin::PinType::EventVip : game::Pin::PinType::EventMap, 0, true);
}

void SpecialEventCharacter::HidePin() {
    // Without a ShowPin before it, this leaves the pin alone, which also covers a call before
    // StartEventCharacter.
    if (std::exchange(_enableEvent, false)) _pin->HidePinWithAnimation();
}

void SpecialEventCharacter::ShowPinIfHasEvent() {
    if (IsSpecialEventAvailable()) ShowPin();
}

REGISTER_TYPE(SpecialEventCharacter)

}  // namespace events
