/*
 * Hands control to the zone's clearing step, checks it once per frame, and cleans up after it
 * before completing.
 */
#include "meta/home/actions/steps/RemoveOldStuffAction.h"

#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"

namespace home {

std::string RemoveOldStuffAction::DataKey() const { return MapZone() ? "old-stuff-" + MapZone()->Id() : ""; }

engine::Routine RemoveOldStuffAction::Run() {
    // Without a zone, or with a zone that has no clearing step, the action completes at once.
    if (const engine::Ref<MapZoneRemoveOldStuffStep> step = MapZone() ? MapZone()->RemoveOldStuffStep() : nullptr) {
        Map().SetInteractable(true);
        Map().SnapTo(MapZone()->ButtonAnchor(), true);
        step->StartStep(Map());
        while (!step->IsCompleted()) co_yield engine::NextFrame{};
        step->CleanUpAfterCompleteStep();
    }
    SetComplete(true);
}

}  // namespace home
