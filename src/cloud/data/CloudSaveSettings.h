#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"

namespace cloud {

enum class CloudSaveFirstLaunchAction { None, AutoLogin };
ENUM_NAMES(CloudSaveFirstLaunchAction, None, AutoLogin)

/// Flags: the events that trigger an automatic upload.
enum class CloudSaveTriggers { None = 0, Timer = 1, PurchaseIap = 2 };
ENUM_NAMES(CloudSaveTriggers, None, Timer, PurchaseIap)

struct CloudSaveSettings {
    bool IsEnabled = false;
    CloudSaveFirstLaunchAction FirstLaunchAction = CloudSaveFirstLaunchAction::None;
    CloudSaveTriggers Triggers = CloudSaveTriggers::None;
    int SyncDeltaSeconds = 0;         ///< clocks may differ by this much, where saves are compared by time
    int Timer = 15;                   ///< minutes
    int PurchaseIapDelaySeconds = 5;  ///< after a purchase

    /// A new player is signed in without being asked.
    bool AutoLoginOnStart() const;
    bool IsTriggerEnabled(CloudSaveTriggers trigger) const {
        return (static_cast<int>(Triggers) & static_cast<int>(trigger)) != 0;
    }

    SETTINGS(CloudSaveSettings, IsEnabled, FirstLaunchAction, Triggers, SyncDeltaSeconds, Timer,
             PurchaseIapDelaySeconds)
};

}  // namespace cloud
