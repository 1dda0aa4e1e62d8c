#pragma once

#include "meta/city/map/MapObject.h"
#include "meta/city/screen/CityScreen3DBase.h"

namespace events {

/// An event's location as a 3D town: the map has one place of the category `SpecialEvent` for each level, and the
/// active level is an order at its place. The game shows `CityScreen2DBase` instead.
class EventCityScreen final : public city::CityScreen3DBase {  ///< unused
public:
    static constexpr const char* CustomerId = "aiden";

protected:
    /// Shows no order without a running event, a remaining level or a place for it.
    void UpdateProgression() override;

private:
    engine::Ref<city::MapObject> _activeMapObject;
};

}  // namespace events
