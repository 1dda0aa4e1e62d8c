#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace engine {

enum class Reachability { None, CarrierData, LocalNetwork };

struct DeviceFacts {
    std::string UniqueId = "n/a";  ///< "n/a" where the platform offers none
    std::string Name;
    std::string Type;
    std::string Model;
    std::string OperatingSystem;
    int MemoryMegabytes = 0;
    std::string ProcessorType;
    int ProcessorCount = 0;
    int ProcessorMegahertz = 0;
    std::string GraphicsVendor;
    std::string GraphicsInterface;
    int GraphicsMemoryMegabytes = 0;
    bool IsGraphicsMultiThreaded = false;
    int ShaderLevel = 0;  ///< times ten: 45 means 4.5
};

/// The phone itself.
class Device {
public:
    static Device& Current();
    virtual ~Device() = default;

    virtual DeviceFacts Facts() = 0;
    /// A value outside the enumeration means online by some other way.
    virtual engine::Reachability Reachability() = 0;

    /// Exceptions reach the caller.
    virtual void Vibrate(std::int64_t milliseconds, std::int32_t amplitude, bool isLowAmplitude) = 0;

    virtual std::string Clipboard() = 0;
    virtual void SetClipboard(const std::string& text) = 0;

    /// Opens an address of the web or of the store ("market:"); anything else is refused and logged.
    bool OpenLink(const std::string& address);

    /// False when the platform has none to give; the answer may be empty.
    virtual bool RequestAdvertisingId(std::function<void(const std::string& id)> answer) = 0;

protected:
    virtual void Open(const std::string& address) = 0;
};

}  // namespace engine
