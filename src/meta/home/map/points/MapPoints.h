#pragma once

#include "meta/home/map/points/MapPoint.h"

#include <optional>
#include <vector>

namespace home {

class HomeMap;
class MapObject;
class MapZone;

/// The named points of a home, and the idle points beside the map objects of its open zones. Functions ending in 2
/// are for the partner. A null zone stands for all zones.
class MapPoints final : public engine::Component {
public:
    void Initialize(HomeMap& map);

    MapPoint* PlayerDefaultPoint() const { return _playerDefaultPoint.Get(); }
    MapPoint* PlayerDefaultPoint2() const { return _playerDefaultPoint2.Get(); }
    MapPoint* EntrancePoint() const { return _entrancePoint.Get(); }
    MapPoint* LivingRoomCenterPoint() const { return _livingRoomCenterPoint.Get(); }
    MapPoint* DropBoxPoint() const { return _dropBoxPoint.Get(); }

    std::vector<MapPoint*> GetPlayerPoints(const MapZone* zone = nullptr) const;
    std::vector<MapPoint*> GetPlayerPoints2(const MapZone* zone = nullptr) const;
    // Any idle point but the current one; null when there is no other.
    MapPoint* GetPlayerRandomPoint(const MapPoint* current = nullptr, const MapZone* zone = nullptr) const;
    MapPoint* GetPlayerRandomPoint2(const MapPoint* current = nullptr, const MapZone* zone = nullptr) const;
    /// Midway between an object's two idle points; none unless all points come in such pairs.
    std::optional<engine::Vector3> GetCatRandomPoint(const MapZone* zone = nullptr) const;

private:
    std::vector<MapPoint*> GetIdlePoints(const MapZone* zone, MapPoint* (MapObject::*pointOf)() const) const;

    engine::Ref<MapPoint> _playerDefaultPoint, _playerDefaultPoint2;
    engine::Ref<MapPoint> _entrancePoint, _livingRoomCenterPoint, _dropBoxPoint;
    engine::Ref<HomeMap> _map;

    FIELDS(MapPoints, _playerDefaultPoint, _playerDefaultPoint2, _entrancePoint, _livingRoomCenterPoint, _dropBoxPoint)
};

}  // namespace home
