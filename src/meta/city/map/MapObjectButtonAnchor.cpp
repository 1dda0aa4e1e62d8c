#include "meta/city/map/MapObjectButtonAnchor.h"

#include "engine/data/Types.h"
#include "meta/city/characters/PredefinedCustomerController.h"

namespace city {

const MapButtonBase& MapObjectButtonAnchor::ButtonTemplate() const {
    if (_order && _order->IsSorting()) return *_sortingButtonTemplate;
    if (_order && _order->IsVip()) return *_vipButtonTemplete;
    return *_defaultButtonTemplete;
}

void MapObjectButtonAnchor::CreateButton() {
    MapButtonAnchorBase::CreateButton();
    Pin().SetCustomerIcon(_order ? _order->Customer().Icon() : nullptr);
    Pin().ShowStars(_order ? _order->Level()->Size : 0);
}

void MapObjectButtonAnchor::LockUntil(engine::DateTime lockTime) {
    CreateButtonInNotExists();
    Pin().LockUntil(lockTime);
}

void MapObjectButtonAnchor::Unlock() {
    if (Button()) Pin().Unlock();
}

REGISTER_TYPE(MapObjectButtonAnchor)

}  // namespace city
