#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace home {

class IMapPointsViewController;
class MapPointsViewController;

/// A point of the map that shows pins.
class IMapPointView {
public:
    virtual ~IMapPointView() = default;
    virtual void Initialize(engine::Camera& camera) = 0;
    virtual void Bind(IMapPointsViewController& viewController) = 0;
};

/// Hands the map camera and the pin service to every IMapPointView below it, inactive ones included.
class MapPointsController final : public engine::Component {
public:
    void Initialize(engine::Camera& camera);

private:
    engine::Ref<MapPointsViewController> _viewController;

    FIELDS(MapPointsController, _viewController)
};

}  // namespace home
