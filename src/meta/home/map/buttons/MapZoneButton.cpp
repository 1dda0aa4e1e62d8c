/*
 * Writes the zone's number on its pin as decimal text.
 */
#include "meta/home/map/buttons/MapZoneButton.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"

namespace home {

void MapZoneButton::SetLevel(int level) { _levelNum->SetValue(std::to_string(level)); }

REGISTER_TYPE(MapZoneButton)

}  // namespace home
