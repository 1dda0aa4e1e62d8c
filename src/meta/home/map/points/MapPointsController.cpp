/*
 * Gives each point view below the owner the camera first, then the pin service if one is set,
 * inactive views included.
 */
#include "meta/home/map/points/MapPointsController.h"

#include "engine/data/Types.h"
#include "meta/home/map/points/MapPointsViewController.h"

namespace home {

void MapPointsController::Initialize(engine::Camera& camera) {
    for (IMapPointView* point : Owner().AllBelow<IMapPointView>(true)) {
        point->Initialize(camera);
        if (_viewController) point->Bind(*_viewController);
    }
}

REGISTER_TYPE(MapPointsController)

}  // namespace home
