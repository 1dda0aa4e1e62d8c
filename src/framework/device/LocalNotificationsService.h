#pragma once

#include "engine/services/Notifications.h"

#include <functional>
#include <optional>

namespace framework {

class AppHostBuilder;

enum class LocalNotificationsPermission { NotDetermined, NotRequired, Granted, Denied };

struct LocalNotificationsServiceConfig {
    bool RequestPermissionOnStart = true;  ///< no phone that the game runs on asks for one
    bool RemoveAllNotificationsOnStart = false;
};

/// Schedules the reminders that show while the game is closed. Does nothing unless it has started successfully.
class LocalNotificationsService {
public:
    static LocalNotificationsService& Instance();

    bool IsReady() const { return _isReady; }          ///< unused
    LocalNotificationsPermission Permission() const {  ///< unused
        return _isReady ? LocalNotificationsPermission::NotRequired : LocalNotificationsPermission::NotDetermined;
    }
    /// Returns the id with which it can be removed. Given an `id`, it replaces the pending notification with that id.
    std::optional<int> AddNotification(engine::Notification notification, std::optional<int> id = {});
    /// Removes a pending or shown notification.
    void RemoveNotification(int id);  ///< unused
    void RemoveAllNotifications();
    void OpenNotificationSettings();  ///< unused

    void Run(const LocalNotificationsServiceConfig& config);

private:
    bool _isReady = false;
};

void AddLocalNotifications(AppHostBuilder& builder,
                           std::function<void(LocalNotificationsServiceConfig&)> configure = {});

}  // namespace framework
