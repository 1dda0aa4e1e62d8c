/*
 * Turns feedback kinds into vibrations and schedules repeated ones. DoFeedback() is the common
 * path: repeated pulses and the fallbacks of custom ones go through it, so its check of _isEnabled
 * covers them too. Custom and continuous feedback go to an optional emphasis module, and whether
 * that module reports support also decides if a kind is simplified before it is mapped.
 * ConfigureDefault() binds the service unless the game has bound its own.
 */
#include "framework/device/HapticService.h"

#include "engine/core/Callback.h"
#include "engine/tween/Sequence.h"
#include "framework/device/Vibration.h"

#include <vector>

namespace framework {

namespace {

/// The closest feedback for a phone with a simple vibration motor.
HapticFeedbackType Simplify(HapticFeedbackType type) {
    switch (type) {
        case HapticFeedbackType::SoftLightImpact: return HapticFeedbackType::LightImpact;
        case HapticFeedbackType::RigidImpact: return HapticFeedbackType::MediumImpact;
        // Such a phone stays still here. With emphasis support the kind isn't simplified, and
        // VibrationFor() gives it ImpactLight by default.
        case HapticFeedbackType::SoftNoneImpact: return HapticFeedbackType::None;
        default: return type;
    }
}

VibrationType VibrationFor(HapticFeedbackType type) {
    switch (type) {
        case HapticFeedbackType::None: return VibrationType::None;
        case HapticFeedbackType::SoftLightImpact: return VibrationType::ImpactSoft;
        case HapticFeedbackType::MediumImpact: return VibrationType::ImpactMedium;
        case HapticFeedbackType::HeavyImpact:
        case HapticFeedbackType::RigidImpact: return VibrationType::ImpactHeavy;
        case HapticFeedbackType::Success: return VibrationType::NotificationSuccess;
        case HapticFeedbackType::Failure: return VibrationType::NotificationError;
        case HapticFeedbackType::Selection: return VibrationType::Selection;
        // Covers LightImpact, Warning and SoftNoneImpact, which have no case of their own.
        default: return VibrationType::ImpactLight;
    }
}

class CommonHapticService final : public IHapticService {
public:
    explicit CommonHapticService(ServiceContainer& services)
        : _emphasis(services.GetService<IHapticServiceEmphasisModule>()) {}

    bool IsEnabled() const override { return _isEnabled; }
    void SetEnabled(bool enabled) override {
        // Stopping must come before the flag changes, because StopContinuousFeedback() does
        // nothing once _isEnabled is false. The empty tag stops all repeated feedback.
        if (!enabled) {
            StopContinuousFeedback();
            StopMultipleFeedback({});
        }
        _isEnabled = enabled;
    }

    void DoFeedback(HapticFeedbackType type) override {
        if (!_isEnabled) return;
        // RigidImpact, for example, plays as ImpactHeavy with emphasis support, but is first
        // simplified to MediumImpact without it and so plays as ImpactMedium.
        const VibrationType vibration = VibrationFor(IsEmphasisSupported() ? type : Simplify(type));
        // A failed vibration must not interrupt the player's action.
        engine::Guarded("vibration", [vibration] { PlayVibration(vibration); });
    }

    void DoMultipleFeedback(HapticFeedbackType type, int count, float interval, const std::string& tag) override {
        // Written as a negation so that a NaN interval is refused as well as zero and negative
        // ones. A negative count passes.
        if (!_isEnabled || type == HapticFeedbackType::None || count == 0 || !(interval > 0)) return;
        // Finished sequences are removed only here and in StopMultipleFeedback(), so this keeps
        // the list from growing with each call.
        std::erase_if(_repeated, [](const Repeated& repeated) { return repeated.Pulses.HasEnded(); });
        auto pulse = [this, type] { DoFeedback(type); };
        // A count of 3 with an interval of 0.5 gives pulses at 0, 0.5 and 1 second. Each pulse
        // uses this service, which must outlive the sequence.
        _repeated.push_back({engine::Sequence::New().Call(pulse).Wait(interval).SetLoops(count), tag});
    }
    void StopMultipleFeedback(const std::string& tag) override {
        std::erase_if(_repeated, [&tag](Repeated& repeated) {
            if (!tag.empty() && repeated.Tag != tag) return false;
            repeated.Pulses.Kill();
            return true;
        });
    }

    bool IsEmphasisSupported() const override { return _emphasis && _emphasis->IsEmphasisSupported(); }
    void DoCustomFeedback(const HapticEmphasisOptions& options, HapticFeedbackType fallback) override {
        // While feedback is disabled the other branch is taken, but DoFeedback() then returns
        // without a vibration.
        if (_isEnabled && IsEmphasisSupported())
            _emphasis->DoCustomFeedback(options);
        else
            DoFeedback(fallback);
    }
    void StartContinuousFeedback(const HapticEmphasisOptions& options, float duration) override {
        if (_isEnabled && IsEmphasisSupported()) _emphasis->StartContinuousFeedback(options, duration);
    }
    void UpdateContinuousFeedback(const HapticEmphasisOptions& options) override {
        if (_isEnabled && IsEmphasisSupported()) _emphasis->UpdateContinuousFeedback(options);
    }
    void StopContinuousFeedback() override {
        if (_isEnabled && IsEmphasisSupported()) _emphasis->StopContinuousFeedback();
    }

private:
    struct Repeated {
        engine::Sequence Pulses;
        std::string Tag;
    };
    // May be null, so IsEmphasisSupported() has to be asked before each use.
    std::shared_ptr<IHapticServiceEmphasisModule> _emphasis;
    // Feedback starts switched off: nothing vibrates until SetEnabled(true) is called.
    bool _isEnabled = false;
    std::vector<Repeated> _repeated;
};

}  // namespace

void HapticService::ConfigureDefault(ServiceContainer& services) {
    if (!services.ContainsAbstraction<IHapticService>())
        services.CreateService<CommonHapticService>().ExclusivelyBindTo<IHapticService>().AsSingleton();
}

}  // namespace framework
