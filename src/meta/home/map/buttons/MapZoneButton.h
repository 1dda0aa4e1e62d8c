#pragma once

#include "meta/home/map/buttons/MapButtonBase.h"

namespace engine {
class Text;
}

namespace home {

/// The pin over a closed zone, with the zone's number.
class MapZoneButton final : public MapButtonBase {
public:
    void SetLevel(int level);

private:
    engine::Ref<engine::Text> _levelNum;

    FIELDS(MapZoneButton, _levelNum)
};

}  // namespace home
