/*
 * Registers the redecoration object and the furniture bounds as types.
 */
#include "game/level/stages/customization/RedecorCustomizableObject.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(RedecorCustomizableObject)
REGISTER_TYPE(RedecorFurnitureBounds)

}  // namespace game
