/*
 * Looks up a vibration type in a fixed table and passes the duration, amplitude and low-amplitude
 * flag found there to the device.
 */
#include "framework/device/Vibration.h"

#include "engine/core/Log.h"
#include "engine/services/Device.h"

#include <map>

namespace framework {

namespace {

struct Preset {
    int Milliseconds;
    int Amplitude;
    // True in the table for amplitudes up to 40, false from 50 upwards.
    bool IsLowAmplitude = false;
};

// Every type except None has an entry, and a new type needs one too, or it only logs an error.
// ImpactHeavy, for example, vibrates for 35 milliseconds at amplitude 200.
const std::map<VibrationType, Preset> presets = {
    {VibrationType::Pop, {15, 10, true}},
    {VibrationType::Peek, {15, 10, true}},
    {VibrationType::NotificationError, {15, 20, true}},
    {VibrationType::NotificationSuccess, {15, 20, true}},
    {VibrationType::NotificationWarning, {15, 20, true}},
    {VibrationType::ImpactSoft, {15, 40, true}},
    {VibrationType::ImpactLight, {10, 40, true}},
    {VibrationType::ImpactMedium, {15, 100}},
    {VibrationType::ImpactHeavy, {35, 200}},
    {VibrationType::Selection, {10, 20, true}},
    {VibrationType::Failed, {150, 70}},
    {VibrationType::Cancel, {50, 70}},
    {VibrationType::TryAgain, {150, 50}},
    {VibrationType::Standard, {150, 50}},
    {VibrationType::Alert, {150, 50}},
};

}  // namespace

void PlayVibration(VibrationType type) {
    // None has no entry, so without this return it would be reported as an error.
    if (type == VibrationType::None) return;
    auto preset = presets.find(type);
    if (preset == presets.end()) {
        engine::Log::Error("Internal error. Vibration type '" + engine::NameOf(type) + "' is not implemented.");
        return;
    }
    const auto& [milliseconds, amplitude, isLowAmplitude] = preset->second;
    engine::Device::Current().Vibrate(milliseconds, amplitude, isLowAmplitude);
}

}  // namespace framework
