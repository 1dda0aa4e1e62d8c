/*
 * Registers Light and Surroundings with the engine's types through REGISTER_TYPE.
 */
#include "engine/render/Light.h"

#include "engine/data/Types.h"

namespace engine {

REGISTER_TYPE(Light)
REGISTER_TYPE(Surroundings)

}  // namespace engine
