/*
 * Refreshes the town's orders from the settings, the save and the damaged levels, then its
 * buttons.
 */
#include "meta/city/screen/MainCityScreen.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "meta/city/map/CityMap.h"
#include "meta/city/orders/OrderSelection.h"

namespace city {

void MainCityScreen::UpdateProgression() {
    OrderSelection(game::GameSettings::Instance(), *game::GameSaveData::Instance(), Map(),
                   game::GameManager::Instance()->DamagedLevels())
        .Run();
    // Comes after the run, so that the buttons follow the orders just selected.
    Map().ShowAvailableButtons(true);
}

REGISTER_TYPE(MainCityScreen)

}  // namespace city
