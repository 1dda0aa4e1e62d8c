#include "meta/home/actions/steps/ProgressionStepDefaultAction.h"

#include "engine/core/Log.h"
#include "meta/home/map/MapZone.h"

namespace home {

engine::Routine ProgressionStepDefaultAction::Run() {
    // Newer settings can name a script or an object that this build lacks; such a step must not block the home.
    if (!MapZone()) engine::Log::Warning("A progression step has neither a known script nor a known object; skipped.");
    SetComplete(!MapZone() || MapZone()->GetAvailableObjectsCount(true) == 0);
    return {};
}

}  // namespace home
