/*
 * Turns the active level into an order on its place in a 3D town. The level index also picks the
 * place, so the map has to list its places in level order. The place is locked until the level's
 * unlock time, and the location's `LevelUnlocked` event releases it.
 */
#include "meta/events/location/EventCityScreen.h"

#include "engine/data/Types.h"
#include "game/core/flow/GameManager.h"
#include "meta/city/orders/Order.h"
#include "meta/events/SpecialEvent.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/location/SpecialEventLocation.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace events {

using game::GameManager;

void EventCityScreen::UpdateProgression() {
    SpecialEvent* event = GameManager::Instance()->SpecialEventsController().ActiveEvent();
    if (!event) return;
    SpecialEventLocation& location = event->SpecialEventLocation;
    const std::vector<city::MapObject*> places = Map().GetMapObjects(game::LevelCategory::SpecialEvent);
    // As an unsigned value a negative index becomes huge, so the one size test below catches both
    // ends.
    const auto index = static_cast<std::size_t>(location.ActiveLevelIdx());
    if (location.IsAllLevelCompleted() || index >= places.size()) return;

    _activeMapObject = places[index];
    const auto order = std::make_shared<city::Order>(location.ActiveLevelSettings(), CustomerId);
    order->MapObjectId = _activeMapObject->Id();
    _activeMapObject->SetOrder(order);
    Map().SnapTo(&_activeMapObject->GetTransform(), false);
    Map().ShowAvailableButtons(true);
    _activeMapObject->TryLockUntil(location.NextLevelUnlockDateTime());
    location.LevelUnlocked.Add(this, [this](const SpecialEventLocation& unlocked) {
        if (unlocked.IsLevelUnlocked()) _activeMapObject->Unlock();
    });
}

REGISTER_TYPE(EventCityScreen)

}  // namespace events
