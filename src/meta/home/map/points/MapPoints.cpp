/*
 * Gathers the points beside map objects where characters may idle, and picks random ones for the
 * player, the partner and the cat. All queries read the zones of the map given to Initialize, so
 * that call must come first. The lists are built anew each time and follow zones as they open.
 */
#include "meta/home/map/points/MapPoints.h"

#include "engine/data/Types.h"
#include "framework/extensions/Chance.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/objects/MapObject.h"

namespace home {

void MapPoints::Initialize(HomeMap& map) { _map = &map; }

// The member pointer selects which of an object's two points is read. A null zone means all active
// zones; a given zone that is inactive yields an empty list.
std::vector<MapPoint*> MapPoints::GetIdlePoints(const MapZone* zone, MapPoint* (MapObject::*pointOf)() const) const {
    std::vector<MapPoint*> points;
    for (const auto& one : _map->MapZones()) {
        if (!one->IsActive() || (zone && one != zone)) continue;
        for (const auto& object : one->MapObjects())
            if (MapPoint* point = (*object.*pointOf)(); point && point->AllowPlayerIdle()) points.push_back(point);
    }
    return points;
}

std::vector<MapPoint*> MapPoints::GetPlayerPoints(const MapZone* zone) const {
    return GetIdlePoints(zone, &MapObject::CustomerPoint);
}
std::vector<MapPoint*> MapPoints::GetPlayerPoints2(const MapZone* zone) const {
    return GetIdlePoints(zone, &MapObject::CustomerPoint2);
}

// Works on its own copy of the list. The result is null when no point other than the current one
// is left.
static MapPoint* PickAnother(std::vector<MapPoint*> points, const MapPoint* current) {
    std::erase(points, current);
    return framework::RandomOrDefault(points);
}

MapPoint* MapPoints::GetPlayerRandomPoint(const MapPoint* current, const MapZone* zone) const {
    return PickAnother(GetPlayerPoints(zone), current);
}
MapPoint* MapPoints::GetPlayerRandomPoint2(const MapPoint* current, const MapZone* zone) const {
    return PickAnother(GetPlayerPoints2(zone), current);
}

std::optional<engine::Vector3> MapPoints::GetCatRandomPoint(const MapZone* zone) const {
    const std::vector<MapPoint*> player = GetPlayerPoints(zone), partner = GetPlayerPoints2(zone);
    // The index drawn from the first list is used in the second, so both must have the same
    // length.
    if (player.empty() || player.size() != partner.size()) return std::nullopt;
    int index = 0;
    const engine::Vector3 first = framework::GetRandom(player, index)->Position();
    // Halfway between the two: (0, 0, 0) and (2, 0, 4) give (1, 0, 2).
    return (first + partner[static_cast<std::size_t>(index)]->Position()) / 2;
}

REGISTER_TYPE(MapPoints)

}  // namespace home
