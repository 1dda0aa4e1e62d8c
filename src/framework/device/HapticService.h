#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "framework/services/ServiceSingleton.h"

#include <string>

namespace framework {

/// The kinds of short vibration.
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

/// A custom pulse: its strength and sharpness, both from 0 to 1.
struct HapticEmphasisOptions {
    float Amplitude = 0;
    float Frequency = 0;

    FIELDS(HapticEmphasisOptions, Amplitude, Frequency)
};

/// Plays custom pulses on phones that support them. It must be bound before the first vibration; the game has none.
class IHapticServiceEmphasisModule {
public:
    virtual ~IHapticServiceEmphasisModule() = default;
    virtual bool IsEmphasisSupported() const = 0;
    virtual void DoCustomFeedback(const HapticEmphasisOptions& options) = 0;
    virtual void StartContinuousFeedback(const HapticEmphasisOptions& options, float duration) = 0;
    virtual void UpdateContinuousFeedback(const HapticEmphasisOptions& options) = 0;
    virtual void StopContinuousFeedback() = 0;
};

/// Haptic feedback, unless the player has switched it off.
class IHapticService {
public:
    virtual ~IHapticService() = default;
    virtual bool IsEnabled() const = 0;
    /// Disabling also stops repeating and continuous feedback.
    virtual void SetEnabled(bool enabled) = 0;

    virtual void DoFeedback(HapticFeedbackType type = HapticFeedbackType::LightImpact) = 0;
    /// Plays the first pulse at once, then one every `interval` seconds; a `count` of -1 repeats for ever. Does nothing
    /// without an interval.
    virtual void DoMultipleFeedback(HapticFeedbackType type, int count, float interval,
                                    const std::string& tag) = 0;  ///< unused
    /// Stops the repeating feedbacks with that tag, or all of them.
    virtual void StopMultipleFeedback(const std::string& tag = {}) = 0;

    // These need a finer motor than most phones have. Without one, a custom pulse plays its fallback, and continuous
    // feedback does nothing. Durations are seconds.
    virtual bool IsEmphasisSupported() const { return false; }
    virtual void DoCustomFeedback(const HapticEmphasisOptions&, HapticFeedbackType fallback) {  ///< unused
        DoFeedback(fallback);
    }
    virtual void StartContinuousFeedback(const HapticEmphasisOptions&, float /*duration*/) {}  ///< unused
    virtual void UpdateContinuousFeedback(const HapticEmphasisOptions&) {}                     ///< unused
    virtual void StopContinuousFeedback() {}
};

class HapticService : public ServiceSingleton<IHapticService> {
public:
    /// Does nothing if the game has registered its own service.
    static void ConfigureDefault(ServiceContainer& services);
};

}  // namespace framework
