#pragma once

#include "engine/audio/SoundClip.h"

#include <map>
#include <memory>
#include <vector>

struct ALCcontext_struct;
struct ALCdevice_struct;

namespace engine {

/// The audio output. The game never depends on its playback position.
class SoundDevice {
public:
    /// None when there is no sound card.
    static std::unique_ptr<SoundDevice> Open();
    /// A loopback device whose output a test can measure.
    static std::unique_ptr<SoundDevice> OpenSilent();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    using Voice = unsigned;
    /// Starts at once, with gain 0 until `Set` is called.
    Voice Start(const SoundClip& clip);
    /// `muffled` is the low-pass strength, from 0 to 1.
    void Set(Voice voice, float gain, float muffled, bool loops);
    void Stop(Voice voice);
    void Pause(bool paused);

    /// Renders the next seconds of output; only for a loopback device.
    std::vector<float> Render(float seconds);

private:
    SoundDevice(ALCdevice_struct* device, const int* attributes);
    unsigned BufferOf(const SoundClip& clip);

    ALCdevice_struct* _device;
    ALCcontext_struct* _context;
    unsigned _filter = 0;
    struct Buffer {
        Ref<const SoundClip> clip;
        unsigned buffer;
    };
    std::map<std::int32_t, Buffer> _buffers;
};

}  // namespace engine
