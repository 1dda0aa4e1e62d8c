#pragma once

#include "engine/services/Notifications.h"

#include <map>
#include <vector>

namespace engine {

/// The desktop's stand-in for local notifications; it only records them.
class DesktopNotifications : public Notifications {
public:
    static DesktopNotifications& Current();

    struct Entry {
        engine::Notification Notification;
        std::string Channel;
    };
    /// Sent and not cancelled, by number.
    std::map<int, Entry> Sent;
    std::map<std::string, NotificationChannel> Channels;

    std::optional<NotificationChannel> FindChannel(const std::string& id) override;
    void Register(const NotificationChannel& channel) override;
    int Send(const Notification& notification, const std::string& channel) override;
    void Send(const Notification& notification, const std::string& channel, int id) override;
    void Cancel(int id) override;
    void CancelAll() override;
    void OpenSettings() override;
};

}  // namespace engine
