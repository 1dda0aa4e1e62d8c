#pragma once

#include "engine/data/EnumNames.h"

namespace framework {

/// The ways in which the phone vibrates.
enum class VibrationType {
    None = 0,
    Standard = 1,
    Alert = 2,
    Peek = 10,
    Pop = 11,
    Cancel = 12,
    TryAgain = 13,
    Failed = 14,
    NotificationSuccess = 100,
    NotificationWarning = 101,
    NotificationError = 102,
    ImpactLight = 103,
    ImpactMedium = 104,
    ImpactHeavy = 105,
    Selection = 106,
    ImpactSoft = 107
};
ENUM_NAMES(VibrationType, None, Standard, Alert, Peek, Pop, Cancel, TryAgain, Failed, NotificationSuccess,
           NotificationWarning, NotificationError, ImpactLight, ImpactMedium, ImpactHeavy, Selection, ImpactSoft)

/// Vibrates even if the player has switched haptics off; use HapticService instead.
void PlayVibration(VibrationType type);

}  // namespace framework
