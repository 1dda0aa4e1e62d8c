#pragma once

#include "engine/assets/Asset.h"
#include "meta/city/map/MapObjectButton.h"
#include "meta/city/orders/Order.h"
#include "meta/map/MapButtonAnchorBase.h"

#include <memory>

namespace city {

/// The anchor of an order's pin. The order that is set when the pin is created decides its template and its face.
class MapObjectButtonAnchor final : public meta::MapButtonAnchorBase {
public:
    void SetOrder(std::shared_ptr<Order> order) { _order = std::move(order); }
    MapObjectButton* Button() const { return ButtonAs<MapObjectButton>(); }
    void LockUntil(engine::DateTime lockTime);
    void Unlock();

protected:
    const meta::MapButtonBase& ButtonTemplate() const override;
    void CreateButton() override;

private:
    engine::Asset<MapObjectButton> _defaultButtonTemplete;
    engine::Asset<MapObjectButton> _vipButtonTemplete;
    engine::Asset<MapObjectButton> _sortingButtonTemplate;
    std::shared_ptr<Order> _order;

    FIELDS(MapObjectButtonAnchor, _defaultButtonTemplete, _vipButtonTemplete, _sortingButtonTemplate)
};

}  // namespace city
