/*
 * Turns a Ctrl+click into a walk order, by casting a ray from the pointer through the map's camera
 * and sending the player's character to the point it hits.
 */
#include "meta/home/screen/NavigationControllerDebug.h"

#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"

namespace home {

void NavigationControllerDebug::Initialize(HomeMap& map, city::NavigationController& navigationController) {
    _map = &map;
    _navigationController = &navigationController;
}

void NavigationControllerDebug::OnPointerClick(engine::PointerData& pointer) {
    const engine::Keyboard* keyboard = engine::Keyboard::Current();
    // There is no map before Initialize, and a touch device may have no keyboard.
    if (!_map || !keyboard || !keyboard->IsCtrlPressed()) return;
    const auto hit = engine::Physics::Raycast(_map->Camera()->ScreenRay(pointer.Position), 100);
    if (!hit) return;
    MapCharactersController& characters = _map->Characters();
    // Comes only after a hit, so a click that meets nothing within 100 units leaves the character
    // idling.
    characters.InterruptIdle(characters.Player());
    _navigationController->MoveCharacterTo(characters.Player(), hit.Point, -1);
}

REGISTER_TYPE(NavigationControllerDebug)

}  // namespace home
