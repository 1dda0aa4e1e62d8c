/*
 * Registers a component that destroys itself as soon as it awakes.
 */
#include "game/core/scene/MetaObjectsSkinSelector.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(MetaObjectsSkinSelector)

}  // namespace game
