#pragma once

#include "engine/audio/SoundClip.h"

#include <map>
#include <memory>
#include <vector>

struct ALCcontext_struct;
struct ALCdevice_struct;

namespace engine {

/// The sound card. It is only told what to play: nothing in the game depends on how far it is.
class SoundDevice {
public:
    /// None when there is no sound card.
    static std::unique_ptr<SoundDevice> Open();
    /// One that hands its sound back, so that a test can measure it.
    static std::unique_ptr<SoundDevice> OpenSilent();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;
    SoundDevice& operator=(const SoundDevice&) = delete;

    using Voice = unsigned;
    /// Begins at once; quiet until it is told how loud.
    Voice Start(const SoundClip& clip);
    /// `muffled` goes from 0, clear, to 1, as through a door.
    void Set(Voice voice, float gain, float muffled, bool loops);
    void Stop(Voice voice);
    void Pause(bool paused);

    /// The next part of what is heard; only of a silent one.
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
