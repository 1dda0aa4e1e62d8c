/*
 * Takes the zone, which must not be null, from the context and derives the data key from it.
 */
#include "meta/home/actions/OpenZoneAction.h"

#include "meta/home/map/MapZone.h"

namespace home {

void OpenZoneAction::Initialize(OpenZoneActionContext context) {
    _zone = context.MapZone;
    // Must come before the base call, which looks up the saved completion by this key.
    _dataKey = "open-zone-" + _zone->Id();
    BaseMapActionScript::Initialize(std::move(context));
}

MapZone& OpenZoneAction::MapZone() const { return *_zone; }

}  // namespace home
