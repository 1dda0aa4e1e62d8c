/*
 * Controls a pin's customer icon, stars and lock. The lock indicator exists only between LockUntil
 * and Unlock, which also switch the button off and on.
 */
#include "meta/city/map/MapObjectButton.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSettings.h"

namespace city {

void MapObjectButton::SetCustomerIcon(engine::Sprite* icon) {
    _icon->SetSprite(icon);
    _icon->Owner().SetActive(icon != nullptr);
}

void MapObjectButton::ShowStars(int count) {
    // A count of 0 hides all the stars here while quality stars are enabled.
    if (game::GameSettings::Instance().EnableQualityStars) count = 0;
    for (const auto& star : _stars) star->Owner().SetActive(count-- > 0);
}

void MapObjectButton::LockUntil(engine::DateTime lockTime) {
    // A second lock reuses the indicator and only gives it the new time.
    if (!_lockIndicator) _lockIndicator = &engine::Clone(*_lockIndicatorTemplate, &AnimationRoot().Owner());
    _lockIndicator->Initialize(lockTime);
    SetInteractable(false);
}

void MapObjectButton::Unlock() {
    SetInteractable(true);
    if (_lockIndicator) engine::Destroy(&_lockIndicator->Owner());
    _lockIndicator = nullptr;
}

REGISTER_TYPE(MapObjectButton)

}  // namespace city
