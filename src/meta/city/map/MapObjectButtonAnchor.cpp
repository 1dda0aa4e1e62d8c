/*
 * Picks the pin template by the order's level type, then fills the new pin with the customer's
 * icon and the level's size. Locking creates a missing pin first; unlocking leaves it missing.
 */
#include "meta/city/map/MapObjectButtonAnchor.h"

#include "engine/data/Types.h"
#include "meta/city/characters/PredefinedCustomerController.h"

namespace city {

const meta::MapButtonBase& MapObjectButtonAnchor::ButtonTemplate() const {
    if (_order && _order->IsSorting()) return *_sortingButtonTemplate;
    if (_order && _order->IsVip()) return *_vipButtonTemplete;
    return *_defaultButtonTemplete;
}

void MapObjectButtonAnchor::CreateButton() {
    // Must come first: Button() is used unchecked right after.
    MapButtonAnchorBase::CreateButton();
    Button()->SetCustomerIcon(_order ? _order->Customer().Icon() : nullptr);
    Button()->ShowStars(_order ? _order->Level()->Size : 0);
}

void MapObjectButtonAnchor::LockUntil(engine::DateTime lockTime) {
    CreateButtonInNotExists();
    Button()->LockUntil(lockTime);
}

void MapObjectButtonAnchor::Unlock() {
    if (Button()) Button()->Unlock();
}

REGISTER_TYPE(MapObjectButtonAnchor)

}  // namespace city
