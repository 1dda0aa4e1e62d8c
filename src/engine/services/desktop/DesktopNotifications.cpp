/*
 * Keeps channels and notifications in two maps and logs each change; nothing is delivered when a
 * fire time comes. Sending without a number picks one and passes on to the overload that takes it.
 */
#include "engine/services/desktop/DesktopNotifications.h"

#include "engine/core/StaticState.h"
#include "engine/services/desktop/PhoneLog.h"

namespace engine {

static StaticState<DesktopNotifications> notifications;

Notifications& Notifications::Current() { return *notifications; }
DesktopNotifications& DesktopNotifications::Current() { return *notifications; }

std::optional<NotificationChannel> DesktopNotifications::FindChannel(const std::string& id) {
    auto found = Channels.find(id);
    return found == Channels.end() ? std::nullopt : std::optional(found->second);
}

void DesktopNotifications::Register(const NotificationChannel& channel) {
    PhoneLog::Add("Notifications.Register", channel.Id, channel.Name);
    Channels[channel.Id] = channel;
}

int DesktopNotifications::Send(const Notification& notification, const std::string& channel) {
    // The map is sorted, so its last key is the highest. With 1 and 7 in it the next is 8; once 7
    // is cancelled the next is 2, so numbers can come back.
    int id = Sent.empty() ? 1 : Sent.rbegin()->first + 1;
    Send(notification, channel, id);
    return id;
}

void DesktopNotifications::Send(const Notification& notification, const std::string& channel, int id) {
    PhoneLog::Add("Notifications.Send", id, notification.FireTime, notification.Title, notification.Text);
    // Sending again under the same number replaces the former entry.
    Sent[id] = {notification, channel};
}

void DesktopNotifications::Cancel(int id) {
    PhoneLog::Add("Notifications.Cancel", id);
    // An unknown number is logged and changes nothing.
    Sent.erase(id);
}

void DesktopNotifications::CancelAll() {
    PhoneLog::Add("Notifications.CancelAll");
    Sent.clear();
}

void DesktopNotifications::OpenSettings() { PhoneLog::Add("Notifications.OpenSettings"); }

}  // namespace engine
