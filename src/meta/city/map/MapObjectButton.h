#pragma once

#include "engine/assets/Asset.h"
#include "engine/time/DateTime.h"
#include "engine/ui/Image.h"
#include "meta/city/map/MapObjectLockIndicator.h"
#include "meta/map/MapButtonBase.h"

#include <vector>

namespace city {

/// The pin of an order: the customer's face, the size of the room, and a countdown while it is locked.
class MapObjectButton final : public meta::MapButtonBase {
public:
    engine::Sprite* CustomerIcon() const { return _icon->Sprite(); }  ///< unused
    void SetCustomerIcon(engine::Sprite* icon);
    /// The stars tell the room's size. With quality stars enabled they would be misread, and all stay hidden.
    void ShowStars(int count);

    /// `lockTime` is UTC.
    void LockUntil(engine::DateTime lockTime);
    void Unlock();

private:
    engine::Ref<engine::Image> _buttonBackground;  ///< unused
    engine::Ref<engine::Image> _iconBackground;    ///< unused
    engine::Ref<engine::Image> _icon;
    std::vector<engine::Ref<engine::Image>> _stars;
    engine::Asset<MapObjectLockIndicator> _lockIndicatorTemplate;
    engine::Ref<MapObjectLockIndicator> _lockIndicator;

    FIELDS(MapObjectButton, _buttonBackground, _iconBackground, _icon, _stars, _lockIndicatorTemplate)
};

}  // namespace city
