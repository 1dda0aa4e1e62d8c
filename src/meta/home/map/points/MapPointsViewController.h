#pragma once

#include "engine/assets/Asset.h"
#include "meta/home/map/points/MapPointPinView.h"

#include <map>
#include <vector>

namespace home {

/// Shows pins over points of the map.
class IMapPointsViewController {
public:
    virtual ~IMapPointsViewController() = default;
    virtual MapPointPinView& ShowMapPointPin(MapPointPinType type, engine::Camera& camera,
                                             engine::Transform& anchor) = 0;
    /// Null does nothing.
    virtual void HideMapPointPin(MapPointPinView* pin) = 0;
};

struct MapPointPinViewConfig {
    MapPointPinType Type = MapPointPinType::None;
    engine::Asset<MapPointPinView> Template;

    FIELDS(MapPointPinViewConfig, Type, Template)
};

/// Creates the map-point pins of the home screen, and pools the hidden ones by type.
class MapPointsViewController final : public engine::Component, public IMapPointsViewController {
public:
    void Initialize(engine::Canvas& parentCanvas);

    /// Throws KeyNotFound for a type without a template, DuplicateKey for one with several.
    MapPointPinView& ShowMapPointPin(MapPointPinType type, engine::Camera& camera, engine::Transform& anchor) override;
    void HideMapPointPin(MapPointPinView* pin) override;

private:
    MapPointPinView& TakePin(MapPointPinType type);

    engine::Ref<engine::RectTransform> _mapPointPinsRoot;
    std::vector<MapPointPinViewConfig> _mapPointPinConfigs;
    engine::Ref<engine::Canvas> _parentCanvas;
    std::vector<engine::Ref<MapPointPinView>> _mapPointPins;  ///< shown, or still hiding
    std::map<MapPointPinType, std::vector<engine::Ref<MapPointPinView>>> _mapPointPinsPool;

    FIELDS(MapPointsViewController, _mapPointPinsRoot, _mapPointPinConfigs)
};

}  // namespace home
