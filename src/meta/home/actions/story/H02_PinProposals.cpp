/*
 * Adds the pin only after the player has reached her default point, then completes without waiting
 * for a tap on it.
 */
#include "meta/home/actions/story/H02_PinProposals.h"

#include "meta/city/characters/CustomerController.h"
#include "meta/home/characters/pins/CharacterPinsController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/points/MapPoints.h"

namespace home {

engine::Routine PinProposalAction::Run() {
    Map().Follow(Player());
    co_yield MoveCharacterAndRotate(&Player(), Map().Points().PlayerDefaultPoint());
    CharacterPinsController()->AddPin(_pin);
    SetComplete(true);
}

}  // namespace home
