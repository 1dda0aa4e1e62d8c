/*
 * Allows automatic login only if the settings choose it and the save reports a first launch.
 */
#include "cloud/CloudSaveSettings.h"

#include "game/core/GameSaveData.h"

namespace cloud {

bool CloudSaveSettings::AutoLoginOnStart() const {
    return FirstLaunchAction == CloudSaveFirstLaunchAction::AutoLogin &&
           game::GameSaveData::Instance()->IsFirstLaunch();
}

}  // namespace cloud
