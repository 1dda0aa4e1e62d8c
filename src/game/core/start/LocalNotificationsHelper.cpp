#include "game/core/start/LocalNotificationsHelper.h"

#include "framework/device/LocalNotificationsService.h"

namespace game {

void LocalNotificationsHelper::Configure(framework::LocalNotificationsServiceConfig& config) {
    config.RequestPermissionOnStart = true;
    config.RemoveAllNotificationsOnStart = true;
}

}  // namespace game
