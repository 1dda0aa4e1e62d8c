#include "engine/services/desktop/DesktopDevice.h"

#include "engine/core/StaticState.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneLog.h"

#include <sys/utsname.h>
#include <unistd.h>

#include <thread>

namespace engine {

static StaticState<DesktopDevice> device;

Device& Device::Current() { return *device; }
DesktopDevice& DesktopDevice::Current() { return *device; }

DesktopDevice::DesktopDevice() {
    utsname system{};
    uname(&system);
    Known.Name = system.nodename;
    Known.Type = "Desktop";
    Known.Model = "Desktop";
    Known.OperatingSystem = std::string(system.sysname) + " " + system.release;
    Known.MemoryMegabytes = static_cast<int>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGE_SIZE) >> 10) >> 10);
    Known.ProcessorType = system.machine;
    Known.ProcessorCount = static_cast<int>(std::thread::hardware_concurrency());
}

void DesktopDevice::Vibrate(std::int64_t milliseconds, std::int32_t amplitude, bool isLowAmplitude) {
    PhoneLog::Add("Device.Vibrate", milliseconds, amplitude, isLowAmplitude);
}

void DesktopDevice::SetClipboard(const std::string& text) {
    PhoneLog::Add("Device.SetClipboard", text);
    ClipboardText = text;
}

bool DesktopDevice::RequestAdvertisingId(std::function<void(const std::string&)> answer) {
    PhoneLog::Add("Device.RequestAdvertisingId");
    if (AdvertisingId.empty()) return false;
    AnswerLater([answer = std::move(answer), id = AdvertisingId] { answer(id); });
    return true;
}

void DesktopDevice::Open(const std::string& address) { PhoneLog::Add("Device.OpenLink", address); }

}  // namespace engine
