#include "framework/device/HapticService.h"

#include "engine/core/Callback.h"
#include "engine/services/Device.h"
#include "engine/tween/Sequence.h"

#include <vector>

namespace framework {

namespace {

void Vibrate(HapticFeedbackType type) {
    engine::Device& device = engine::Device::Current();
    switch (type) {
        case HapticFeedbackType::None:
        case HapticFeedbackType::SoftNoneImpact: return;
        case HapticFeedbackType::SoftLightImpact:
        case HapticFeedbackType::LightImpact:
        case HapticFeedbackType::Warning: return device.Vibrate(10, 40, true);
        case HapticFeedbackType::MediumImpact:
        case HapticFeedbackType::RigidImpact: return device.Vibrate(15, 100, false);
        case HapticFeedbackType::HeavyImpact: return device.Vibrate(35, 200, false);
        case HapticFeedbackType::Success:
        case HapticFeedbackType::Failure: return device.Vibrate(15, 20, true);
        case HapticFeedbackType::Selection: return device.Vibrate(10, 20, true);
    }
}

class CommonHapticService final : public IHapticService {
public:
    bool IsEnabled() const override { return _isEnabled; }
    void SetEnabled(bool enabled) override {
        _isEnabled = enabled;
        if (!enabled) StopMultipleFeedback({});
    }

    void DoFeedback(HapticFeedbackType type) override {
        // A phone that can't vibrate is no reason to stop what the player is doing.
        if (_isEnabled) engine::Guarded("vibration", [type] { Vibrate(type); });
    }

    void DoMultipleFeedback(HapticFeedbackType type, int count, float interval, const std::string& tag) override {
        if (!_isEnabled || type == HapticFeedbackType::None || count == 0 || !(interval > 0)) return;
        std::erase_if(_repeated, [](const Repeated& repeated) { return repeated.Pulses.HasEnded(); });
        auto pulse = [this, type] { DoFeedback(type); };
        _repeated.push_back({engine::Sequence::New().Call(pulse).Wait(interval).SetLoops(count), tag});
    }
    void StopMultipleFeedback(const std::string& tag) override {
        std::erase_if(_repeated, [&tag](Repeated& repeated) {
            if (!tag.empty() && repeated.Tag != tag) return false;
            repeated.Pulses.Kill();
            return true;
        });
    }

private:
    struct Repeated {
        engine::Sequence Pulses;
        std::string Tag;
    };
    bool _isEnabled = false;
    std::vector<Repeated> _repeated;
};

}  // namespace

void HapticService::ConfigureDefault(ServiceContainer& services) {
    if (!services.ContainsAbstraction<IHapticService>())
        services.CreateService<CommonHapticService>().ExclusivelyBindTo<IHapticService>().AsSingleton();
}

}  // namespace framework
