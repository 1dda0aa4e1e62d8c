/*
 * Connects a tap on a pin to a story script, and a later game event to the pin's completion.
 * RunAction only asks the handler for the script and reports the tap. Complete comes separately,
 * from the subscription made in Initialize, so a pin stays available after its tap until the goal
 * event arrives.
 */
#include "meta/home/characters/pins/CharacterPinAction.h"

#include "engine/data/Types.h"
#include "meta/home/actions/story/H02_CatPurchasing.h"
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/characters/pins/CharacterPin.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

namespace home {

void CharacterPinAction::Initialize(CharacterPin& pin, ICharacterPinsHandler& handler) {
    _pin = &pin;
    _handler = &handler;
}

void CharacterPinCatAction::Initialize(CharacterPin& pin, ICharacterPinsHandler& handler) {
    // The base call stores _pin, which the event handler below uses.
    CharacterPinAction::Initialize(pin, handler);
    handler.GetHomeMap().ObjectPurchased.Add(this, [this](HomeMap&, SkinnedMapObject& object) {
        // The event carries whichever object was bought, so only the cat's id may complete this
        // pin.
        if (object.Id() == H02_CatPurchasing::ObjectId) _pin->Complete();
    });
}

void CharacterPinCatAction::RunAction() {
    _handler->RunIndependentPurchaseObjectAction(H02_CatPurchasing::DataKeyConst, nullptr);
    _pin->OnActionRan();
}

bool CharacterPinCatAction::IsGoalReached() const {
    const MapObject* cat = _handler->GetHomeMap().GetObject(H02_CatPurchasing::ObjectId);
    // If the map has no such object, the goal counts as not reached and the pin stays.
    return cat && cat->IsComplete();
}

void CharacterPinPartnerAction::Initialize(CharacterPin& pin, ICharacterPinsHandler& handler) {
    CharacterPinAction::Initialize(pin, handler);
    handler.GetCharactersController().OnPartnerSet.Add(
        this, [this](MapCharactersController*, city::PredefinedCustomerController*) { _pin->Complete(); });
}

void CharacterPinPartnerAction::RunAction() {
    _handler->RunIndependentProgressionAction(H02_PartnerArrival::DataKeyConst, nullptr);
    _pin->OnActionRan();
}

bool CharacterPinPartnerAction::IsGoalReached() const { return H02_PartnerArrival::WasCompleted(); }

REGISTER_TYPE(CharacterPinCatAction)
REGISTER_TYPE(CharacterPinPartnerAction)

}  // namespace home
