#pragma once

#include "engine/time/DateTime.h"

#include <optional>
#include <string>

namespace engine {

struct NotificationChannel {
    std::string Id;
    std::string Name;
    std::string Description;
    int Importance = 3;
    bool BypassesDoNotDisturb = false;
    bool HasBadge = false;
    bool HasLights = false;
    bool Vibrates = false;
    bool IsPrivate = true;  ///< the lock screen doesn't show its text
};

struct Notification {
    std::string Title;
    std::string Text;
    DateTime FireTime;      ///< in UTC
    std::string SmallIcon;  ///< the phone's own when empty
    std::string LargeIcon;
    int Number = 0;
    bool IsDismissedOnTap = true;
};

/// Local notifications, shown while the game is closed.
class Notifications {
public:
    static Notifications& Current();
    virtual ~Notifications() = default;

    virtual std::optional<NotificationChannel> FindChannel(const std::string& id) = 0;
    virtual void Register(const NotificationChannel& channel) = 0;

    /// Returns the id with which it can be cancelled.
    virtual int Send(const Notification& notification, const std::string& channel) = 0;
    /// Replaces a pending one of the same number.
    virtual void Send(const Notification& notification, const std::string& channel, int id) = 0;
    /// Pending or shown.
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
    virtual void OpenSettings() = 0;
};

}  // namespace engine
