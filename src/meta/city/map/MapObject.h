#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/time/DateTime.h"
#include "game/core/data/LevelSettings.h"
#include "meta/city/map/MapObjectButtonAnchor.h"
#include "meta/city/orders/Order.h"

#include <memory>
#include <string>
#include <vector>

namespace city {

/// A house or shop of the city that can carry one order. Without an anchor it never shows a pin.
class MapObject final : public engine::Component {
public:
    /// Its pin was tapped.
    engine::Event<MapObject&> Click;

    void Initialize(const meta::MapSurface& surface);
    const std::string& Id() const { return _id; }
    MapObjectButtonAnchor* ButtonAnchor() const { return _buttonAnchor.Get(); }
    bool IsMatchedLevelCategory(game::LevelCategory category) const;
    bool IsMatchedLevelType(game::LevelType type) const;

    const std::shared_ptr<city::Order>& Order() const { return _order; }
    bool HasOrder() const { return _order != nullptr; }
    void SetOrder(std::shared_ptr<city::Order> order);
    void ResetState() { SetOrder(nullptr); }

    void ShowPinButton(bool animate, float fxDelay);
    void HidePinButton(bool animate);
    /// False, and nothing changes, for a UTC time that has passed.
    bool TryLockUntil(engine::DateTime lockTime);
    void Unlock();

private:
    std::string _id;  ///< unique on the map; saves refer to it
    engine::Ref<MapObjectButtonAnchor> _buttonAnchor;
    std::vector<game::LevelCategory> _levelCategories;
    std::vector<game::LevelType> _levelTypes;  ///< with Sorting among them it takes only sorting orders
    std::shared_ptr<city::Order> _order;

    FIELDS(MapObject, _id, _buttonAnchor, _levelCategories, _levelTypes)
};

}  // namespace city
