/*
 * Carries a house's order and hands order, pin and lock calls to its button anchor. Without an
 * anchor the order is still kept, but the pin calls do nothing.
 */
#include "meta/city/map/MapObject.h"

#include "engine/data/Types.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace city {

void MapObject::Initialize(const meta::MapSurface& surface) {
    if (!_buttonAnchor) return;
    _buttonAnchor->Initialize(surface);
    // This is only a request: the anchor's own scene setting must allow clamping too.
    _buttonAnchor->ClampToScreenIfAllowed = true;
    _buttonAnchor->Click.Add(this, [this] { Click(*this); });
}

bool MapObject::IsMatchedLevelCategory(game::LevelCategory category) const {
    return std::ranges::find(_levelCategories, category) != _levelCategories.end();
}
bool MapObject::IsMatchedLevelType(game::LevelType type) const {
    return std::ranges::find(_levelTypes, type) != _levelTypes.end();
}

void MapObject::SetOrder(std::shared_ptr<city::Order> order) {
    _order = std::move(order);
    // Passes the member, because the parameter is empty after the move.
    if (_buttonAnchor) _buttonAnchor->SetOrder(_order);
}

void MapObject::ShowPinButton(bool animate, float fxDelay) {
    if (_buttonAnchor) _buttonAnchor->Show(animate, fxDelay);
}
void MapObject::HidePinButton(bool animate) {
    if (_buttonAnchor) _buttonAnchor->Hide(animate);
}

bool MapObject::TryLockUntil(engine::DateTime lockTime) {
    // Also false without an anchor, as there is no pin to lock. A time equal to now still locks.
    if (!_buttonAnchor || lockTime < engine::Clock::UtcNow()) return false;
    _buttonAnchor->LockUntil(lockTime);
    return true;
}
void MapObject::Unlock() {
    if (_buttonAnchor) _buttonAnchor->Unlock();
}

REGISTER_TYPE(MapObject)

}  // namespace city
