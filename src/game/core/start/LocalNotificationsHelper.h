#pragma once

namespace framework {
struct LocalNotificationsServiceConfig;
}

/// What the game reminds its players of while it is closed.
namespace game::LocalNotificationsHelper {

/// Clears the old reminders when the player returns.
void Configure(framework::LocalNotificationsServiceConfig& config);

void OnEnterBackground();
/// When the next level of the special event opens, if the player has to wait for it.
void TryAddEventLevelUnlockNotification();

}  // namespace game::LocalNotificationsHelper
