#pragma once

#include "engine/assets/Asset.h"
#include "meta/home/map/buttons/MapButtonBase.h"
#include "meta/map/MapButtonAnchorBase.h"

namespace home {

/// The anchor of a pin on the home map.
class MapButtonAnchorBase : public meta::MapButtonAnchorBase {
protected:
    const meta::MapButtonBase& ButtonTemplate() const override { return *_buttonTemplate; }

private:
    engine::Asset<MapButtonBase> _buttonTemplate;

    FIELDS(MapButtonAnchorBase, _buttonTemplate)
};

}  // namespace home
