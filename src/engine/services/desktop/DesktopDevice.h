/*
 * Describes a phone whose facts, network, clipboard and advertising id are public fields, so that
 * they can be set directly; the overridden methods answer from them.
 */
#pragma once

#include "engine/services/Device.h"

namespace engine {

/// The desktop's stand-in for the phone.
class DesktopDevice : public Device {
public:
    static DesktopDevice& Current();
    DesktopDevice();

    DeviceFacts Known;
    // The type is qualified because the method `Reachability` hides its name inside this class.
    engine::Reachability Network = engine::Reachability::LocalNetwork;
    // What `Clipboard` returns without a window.
    std::string ClipboardText;
    std::string AdvertisingId = "desktop-advertising-id";  ///< empty: there is none to give

    DeviceFacts Facts() override;
    engine::Reachability Reachability() override { return Network; }
    void Vibrate(std::int64_t milliseconds, std::int32_t amplitude, bool isLowAmplitude) override;
    std::string Clipboard() override;
    void SetClipboard(const std::string& text) override;
    bool RequestAdvertisingId(std::function<void(const std::string& id)> answer) override;

protected:
    void Open(const std::string& address) override;
};

}  // namespace engine
