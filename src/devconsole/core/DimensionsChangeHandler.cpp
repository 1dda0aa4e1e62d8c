/*
 * Passes rectangle changes on to the subscribers of Changed.
 */
#include "devconsole/core/DimensionsChangeHandler.h"

#include "engine/data/Types.h"

namespace devconsole {

void DimensionsChangeHandler::OnRectChanged() { Changed(); }

REGISTER_TYPE(DimensionsChangeHandler)

}  // namespace devconsole
