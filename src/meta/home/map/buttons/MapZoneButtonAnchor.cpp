/*
 * Brings a zone's number to its pin, whether it is set before or after the pin is made.
 */
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"

#include "engine/data/Types.h"

namespace home {

void MapZoneButtonAnchor::SetLevel(int level) {
    _level = level;
    if (MapZoneButton* button = Button()) button->SetLevel(level);
}

void MapZoneButtonAnchor::CreateButton() {
    // The base makes the pin first, or SetLevel would find none to write to.
    MapButtonAnchorBase::CreateButton();
    SetLevel(_level);
}

REGISTER_TYPE(MapZoneButtonAnchor)

}  // namespace home
