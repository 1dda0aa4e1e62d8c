/*
 * Prepares both counters of the overlay in one call, errors first.
 */
#include "devconsole/pages/log/EngineLogOverlay.h"

#include "engine/data/Types.h"

namespace devconsole {

void EngineLogOverlay::Init() {
    _errorsCounter->Init();
    _warningsCounter->Init();
}

REGISTER_TYPE(EngineLogOverlay)

}  // namespace devconsole
