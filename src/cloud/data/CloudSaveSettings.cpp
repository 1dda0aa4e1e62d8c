#include "cloud/data/CloudSaveSettings.h"

#include "game/core/data/GameSaveData.h"

namespace cloud {

bool CloudSaveSettings::AutoLoginOnStart() const {
    const game::GameSaveData& save = *game::GameSaveData::Instance();
    // A first start that was cut short may have left a save.
    return FirstLaunchAction == CloudSaveFirstLaunchAction::AutoLogin &&
           (save.IsFirstLaunch() || save.NeedsStartingAmounts());
}

}  // namespace cloud
