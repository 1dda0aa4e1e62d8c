/*
 * Places the player at the entrance before the camera follows her, walks her to the default point,
 * and completes the step after the conversation there.
 */
#include "meta/home/actions/steps/R01_OpenZone.h"

#include "meta/city/characters/CustomerController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/points/MapPoints.h"

namespace home {

engine::Routine R01_OpenZone::Run() {
    SetCharacterPositionAndRotation(Player(), *Map().Points().EntrancePoint());
    Map().Follow(Player());
    co_yield MoveCharacterAndRotate(&Player(), Map().Points().PlayerDefaultPoint());
    co_yield ShowConversation(AfterOpenZoneConversationId);
    SetComplete(true);
}

}  // namespace home
