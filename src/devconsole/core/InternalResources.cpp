/*
 * Loads the console's resource object on first use and keeps it for later calls.
 */
#include "devconsole/core/InternalResources.h"

#include "devconsole/core/ConsoleView.h"
#include "devconsole/core/dashboard/ToolbarToggleButton.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"

namespace devconsole {

static engine::StaticState<engine::Asset<InternalResources>> instance;

InternalResources& InternalResources::Instance() {
    // Load throws if the object is missing, which leaves the instance unset, so a later call tries
    // again.
    if (!*instance) *instance = Load<InternalResources>("InternalResources");
    return **instance;
}

// Asks the engine directly, since the class's own Load would throw where this has to answer false.
bool InternalResources::Exist() {
    return static_cast<bool>(
        engine::Resources::Load<InternalResources>(std::string(ResourcesRoot) + "/InternalResources"));
}

REGISTER_TYPE(InternalResources)

}  // namespace devconsole
