/*
 * Keeps the game's local notifications on one channel and passes each request on to the engine's
 * notification service. AddLocalNotifications registers a start-up action that builds a config and
 * hands it to Run. Run makes sure that the channel exists and then sets _isReady; until that has
 * happened, the other calls return without effect and AddNotification yields no id.
 */
#include "framework/device/LocalNotificationsService.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "framework/host/AppHostBuilder.h"

namespace framework {

using engine::Notifications;

namespace {

engine::StaticState<LocalNotificationsService> service;
constexpr auto channelId = "default";

}  // namespace

LocalNotificationsService& LocalNotificationsService::Instance() { return *service; }

std::optional<int> LocalNotificationsService::AddNotification(engine::Notification notification,
                                                              std::optional<int> id) {
    if (!_isReady) return {};
    // The notification was taken by value, so this changes only the local copy.
    notification.FireTime = notification.FireTime.ToUtc();
    // Without a given id, the one from Send goes back to the caller, who needs it for
    // RemoveNotification.
    if (!id) return Notifications::Current().Send(notification, channelId);
    Notifications::Current().Send(notification, channelId, *id);
    return id;
}
void LocalNotificationsService::RemoveNotification(int id) {
    if (_isReady) Notifications::Current().Cancel(id);
}
void LocalNotificationsService::RemoveAllNotifications() {
    if (_isReady) Notifications::Current().CancelAll();
}
void LocalNotificationsService::OpenNotificationSettings() {
    if (_isReady) Notifications::Current().OpenSettings();
}

void LocalNotificationsService::Run(const LocalNotificationsServiceConfig& config) {
    try {
        // An existing channel is kept, with the player's changes to it.
        if (!Notifications::Current().FindChannel(channelId)) {
            engine::NotificationChannel channel;
            channel.Id = channelId;
            channel.Name = "Default Channel";
            channel.Description = "Generic notifications";
            Notifications::Current().Register(channel);
        }
        // Must come before the removal below, which does nothing while the flag is false. If a
        // channel call throws, this line is skipped and the service stays off.
        _isReady = true;
        if (config.RemoveAllNotificationsOnStart) RemoveAllNotifications();
    } catch (...) {
        // The exception ends here, so a failure doesn't reach the start-up action that called Run.
        engine::Log::Error("Failed to run LocalNotificationsService.\n" + engine::Describe(std::current_exception()));
    }
}

void AddLocalNotifications(AppHostBuilder& builder, std::function<void(LocalNotificationsServiceConfig&)> configure) {
    builder.AddRunAction("local notifications", [configure = std::move(configure)] {
        // Built when the action runs, not at registration; an empty configure leaves the defaults.
        LocalNotificationsServiceConfig config;
        if (configure) configure(config);
        service->Run(config);
    });
}

}  // namespace framework
