/*
 * Answers the game's questions about the phone with facts about the computer it runs on. The
 * constructor collects what the system knows, and `Facts` adds the graphics entries later. Actions
 * are written to the phone log first, and the real clipboard and browser are used only while there
 * is a window.
 */
#include "engine/services/desktop/DesktopDevice.h"

#include "engine/Engine.h"
#include "engine/core/StaticState.h"
#include "engine/render/Window.h"
#include "engine/services/desktop/Answers.h"
#include "engine/services/desktop/PhoneLog.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <memory>
#include <thread>

namespace engine {

static StaticState<DesktopDevice> device;

/// Only a program with a window touches the desktop's clipboard and browser.
static bool HasWindow() { return Engine::Options().Display == Display::Window && SDL_WasInit(SDL_INIT_VIDEO); }

Device& Device::Current() { return *device; }
DesktopDevice& DesktopDevice::Current() { return *device; }

DesktopDevice::DesktopDevice() {
    utsname system{};
    uname(&system);
    Known.Name = system.nodename;
    Known.Type = "Desktop";
    Known.Model = "Desktop";
    Known.OperatingSystem = std::string(system.sysname) + " " + system.release;
    // The page size is turned into kilobytes before multiplying, and the product into megabytes:
    // 4194304 pages of 4096 bytes give 4194304 * 4 >> 10 = 16384.
    Known.MemoryMegabytes = static_cast<int>(sysconf(_SC_PHYS_PAGES) * (sysconf(_SC_PAGE_SIZE) >> 10) >> 10);
    Known.ProcessorType = system.machine;
    Known.ProcessorCount = static_cast<int>(std::thread::hardware_concurrency());
}

DeviceFacts DesktopDevice::Facts() {
    // OpenGL has no strings to give without a context, so this waits for one. An empty vendor
    // means they haven't been read; a vendor set by hand keeps all three graphics entries as they
    // are.
    if (Window::HasGraphics() && Known.GraphicsVendor.empty()) {
        auto text = [](GLenum name) { return std::string(reinterpret_cast<const char*>(glGetString(name))); };
        Known.GraphicsVendor = text(GL_VENDOR);
        Known.GraphicsInterface = text(GL_VERSION);
        Known.ShaderLevel = 30;
    }
    return Known;
}

void DesktopDevice::Vibrate(std::int64_t milliseconds, std::int32_t amplitude, bool isLowAmplitude) {
    PhoneLog::Add("Device.Vibrate", milliseconds, amplitude, isLowAmplitude);
}

std::string DesktopDevice::Clipboard() {
    if (!HasWindow()) return ClipboardText;
    // SDL hands over ownership of this buffer, which `SDL_free` must release. The return statement
    // copies the text first.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text.get();
}

void DesktopDevice::SetClipboard(const std::string& text) {
    PhoneLog::Add("Device.SetClipboard", text);
    ClipboardText = text;
    if (HasWindow()) SDL_SetClipboardText(text.c_str());
}

bool DesktopDevice::RequestAdvertisingId(std::function<void(const std::string&)> answer) {
    PhoneLog::Add("Device.RequestAdvertisingId");
    // False means that `answer` won't be called.
    if (AdvertisingId.empty()) return false;
    // The id is copied, so a change before the answer arrives doesn't affect it.
    AnswerLater([answer = std::move(answer), id = AdvertisingId] { answer(id); });
    return true;
}

void DesktopDevice::Open(const std::string& address) {
    PhoneLog::Add("Device.OpenLink", address);
    // Other schemes are only logged; "https" passes too, as it starts with "http".
    if (HasWindow() && address.starts_with("http")) SDL_OpenURL(address.c_str());
}

}  // namespace engine
