#pragma once

namespace framework {
struct LocalNotificationsServiceConfig;
}

/// The reminders that the game schedules for the time when it is closed.
namespace game::LocalNotificationsHelper {

/// Clears the old reminders when the player returns.
void Configure(framework::LocalNotificationsServiceConfig& config);

void OnEnterBackground();
/// Schedules a reminder for when the special event's next level opens, if that level is locked by time.
void TryAddEventLevelUnlockNotification();

}  // namespace game::LocalNotificationsHelper
