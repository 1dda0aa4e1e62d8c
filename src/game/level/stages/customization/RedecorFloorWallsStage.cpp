/*
 * Adds the `RedecorCustomizableObject`s found in the stage's content to the base stage's objects,
 * and registers both redecoration stages as types.
 */
#include "game/level/stages/customization/RedecorFloorWallsStage.h"

#include "engine/data/Types.h"
#include "game/level/stages/customization/RedecorCustomizableObject.h"

namespace game {

void RedecorFloorWallsStage::OnInitStageBeforeLoadFromSave() {
    for (const auto& object : FindStageContent<RedecorCustomizableObject>()) AddObject(*object);
}

REGISTER_TYPE(RedecorFloorWallsStage)
REGISTER_TYPE(RedecorFurnitureStage)

}  // namespace game
