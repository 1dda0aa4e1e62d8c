#include "cloud/data/CloudSaveSettings.h"

#include "game/core/data/GameSaveData.h"

namespace cloud {

bool CloudSaveSettings::AutoLoginOnStart() const {
    return FirstLaunchAction == CloudSaveFirstLaunchAction::AutoLogin &&
           game::GameSaveData::Instance()->IsFirstLaunch();
}

}  // namespace cloud
