#pragma once

#include "engine/data/EnumNames.h"
#include "framework/services/ServiceSingleton.h"

#include <string>

namespace framework {

/// What a short vibration says.
enum class HapticFeedbackType {
    None,
    SoftLightImpact,
    LightImpact,
    MediumImpact,
    HeavyImpact,
    RigidImpact,
    Success,
    Failure,
    Warning,
    Selection,
    SoftNoneImpact  ///< only for devices that can be gentler than LightImpact; others stay still
};
ENUM_NAMES(HapticFeedbackType, None, SoftLightImpact, LightImpact, MediumImpact, HeavyImpact, RigidImpact, Success,
           Failure, Warning, Selection, SoftNoneImpact)

/// Lets the phone tick in the player's hand, unless the player has switched that off.
class IHapticService {
public:
    virtual ~IHapticService() = default;
    virtual bool IsEnabled() const = 0;
    /// Switching it off also ends what repeats.
    virtual void SetEnabled(bool enabled) = 0;

    virtual void DoFeedback(HapticFeedbackType type = HapticFeedbackType::LightImpact) = 0;
    /// The first at once, then every `interval` seconds; -1 for endless. Nothing without an interval.
    virtual void DoMultipleFeedback(HapticFeedbackType type, int count, float interval, const std::string& tag) = 0;
    /// Those with that tag, or all.
    virtual void StopMultipleFeedback(const std::string& tag = {}) = 0;
};

class HapticService : public ServiceSingleton<IHapticService> {
public:
    /// Does nothing when the game has brought its own.
    static void ConfigureDefault(ServiceContainer& services);
};

}  // namespace framework
