#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace home {

/// The dark overlay of a closed zone.
class MapZoneShade final : public engine::Component {
public:
    /// The objects that the overlay covers.
    const std::vector<engine::Ref<engine::SceneObject>>& BindToObjects() const { return _bindToObjects; }  ///< unused
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }

private:
    std::vector<engine::Ref<engine::SceneObject>> _bindToObjects;

    FIELDS(MapZoneShade, _bindToObjects)
};

}  // namespace home
