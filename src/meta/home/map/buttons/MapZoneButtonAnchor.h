#pragma once

#include "meta/home/map/buttons/MapButtonAnchorBase.h"
#include "meta/home/map/buttons/MapZoneButton.h"

namespace home {

/// Anchors the pin of a zone, and keeps the zone's number until that pin exists.
class MapZoneButtonAnchor final : public MapButtonAnchorBase {
public:
    /// Null before the pin was first shown.
    MapZoneButton* Button() const { return ButtonAs<MapZoneButton>(); }
    void SetLevel(int level);

protected:
    void CreateButton() override;

private:
    int _level = 0;

    FIELDS(MapZoneButtonAnchor)
};

}  // namespace home
