/*
 * Sets up local notifications and schedules the reminder for the special event's next level. Old
 * notifications are removed at start, and OnEnterBackground adds a new one from the event's state
 * at that moment.
 */
#include "game/core/start/LocalNotificationsHelper.h"

#include "engine/time/Clock.h"
#include "framework/device/LocalNotificationsService.h"
#include "meta/events/SpecialEventsController.h"
#include "ui/localization/LocalizationService.h"

namespace game {

static constexpr int eventLevelUnlockId = 1000;

void LocalNotificationsHelper::Configure(framework::LocalNotificationsServiceConfig& config) {
    config.RequestPermissionOnStart = true;
    config.RemoveAllNotificationsOnStart = true;
}

void LocalNotificationsHelper::OnEnterBackground() { TryAddEventLevelUnlockNotification(); }

void LocalNotificationsHelper::TryAddEventLevelUnlockNotification() {
    const auto* controller = events::SpecialEventsController::Instance();
    const events::SpecialEvent* event = controller ? controller->ActiveEvent() : nullptr;
    // Without a controller or an active event there is nothing to remind of.
    if (!event) return;
    const engine::DateTime unlockTime = event->SpecialEventLocation.NextLevelUnlockDateTime();
    // Only a future time is scheduled. If the level opens at 14:00 UTC, leaving at 13:00 sets a
    // reminder for 14:00, while leaving at 14:00 or later sets none.
    if (unlockTime <= engine::Clock::UtcNow()) return;
    const ui::LocalizationService& texts = ui::LocalizationService::Instance();
    // The texts are looked up now, so the reminder is in the language in use when it was
    // scheduled.
    framework::LocalNotificationsService::Instance().AddNotification(
        {.Title = texts.GetLocalizedString("event_notification_header_key"),
         .Text = texts.GetLocalizedString("event_notification_body_key"),
         .FireTime = unlockTime,
         .SmallIcon = "notification_small_0",
         .LargeIcon = "notification_large_0"},
        eventLevelUnlockId);
}

}  // namespace game
