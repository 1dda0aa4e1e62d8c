#pragma once

namespace framework {
struct LocalNotificationsServiceConfig;
}

/// What the game reminds its players of while it is closed.
namespace game::LocalNotificationsHelper {

/// Whoever has come back needs none of the old reminders.
void Configure(framework::LocalNotificationsServiceConfig& config);

void OnEnterBackground();
/// When the next level of the special event opens, if the player has to wait for it.
void TryAddEventLevelUnlockNotification();

}  // namespace game::LocalNotificationsHelper
