#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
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

/// A pulse of one's own. Both from 0 to 1: how strong it is, and how sharp.
struct HapticEmphasisOptions {
    float Amplitude = 0;
    float Frequency = 0;

    FIELDS(HapticEmphasisOptions, Amplitude, Frequency)
};

/// Plays such pulses where a phone can. Whoever has one binds it before the first vibration; the game lives without.
class IHapticServiceEmphasisModule {
public:
    virtual ~IHapticServiceEmphasisModule() = default;
    virtual bool IsEmphasisSupported() const = 0;
    virtual void DoCustomFeedback(const HapticEmphasisOptions& options) = 0;
    virtual void StartContinuousFeedback(const HapticEmphasisOptions& options, float duration) = 0;
    virtual void UpdateContinuousFeedback(const HapticEmphasisOptions& options) = 0;
    virtual void StopContinuousFeedback() = 0;
};

/// Lets the phone tick in the player's hand, unless the player has switched that off.
class IHapticService {
public:
    virtual ~IHapticService() = default;
    virtual bool IsEnabled() const = 0;
    /// Switching it off also ends what repeats or goes on.
    virtual void SetEnabled(bool enabled) = 0;

    virtual void DoFeedback(HapticFeedbackType type = HapticFeedbackType::LightImpact) = 0;
    /// The first at once, then every `interval` seconds; -1 for endless. Nothing without an interval.
    virtual void DoMultipleFeedback(HapticFeedbackType type, int count, float interval, const std::string& tag) = 0;
    /// Those with that tag, or all.
    virtual void StopMultipleFeedback(const std::string& tag = {}) = 0;

    // These need a finer motor than most phones have. Without one, a pulse of one's own is the fallback, and what goes
    // on stays still. A duration is seconds.
    virtual bool IsEmphasisSupported() const { return false; }
    virtual void DoCustomFeedback(const HapticEmphasisOptions&, HapticFeedbackType fallback) { DoFeedback(fallback); }
    virtual void StartContinuousFeedback(const HapticEmphasisOptions&, float /*duration*/) {}
    virtual void UpdateContinuousFeedback(const HapticEmphasisOptions&) {}
    virtual void StopContinuousFeedback() {}
};

class HapticService : public ServiceSingleton<IHapticService> {
public:
    /// Does nothing when the game has brought its own.
    static void ConfigureDefault(ServiceContainer& services);
};

}  // namespace framework
