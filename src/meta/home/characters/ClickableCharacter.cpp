/*
 * Registers the tap component with the engine's type system.
 */
#include "meta/home/characters/ClickableCharacter.h"

#include "engine/data/Types.h"

namespace home {

REGISTER_TYPE(ClickableCharacter)

}  // namespace home
