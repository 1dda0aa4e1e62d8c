/*
 * Plays clips through OpenAL. Start makes one source per voice, at gain 0, so a voice is heard
 * once Set has given it a level; Stop ends it. Voices of the same clip share a buffer, which
 * BufferOf keeps by the clip's id. The device is either a real one or a loopback one, whose output
 * Render fetches.
 */
#include "engine/audio/SoundDevice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>

#include "engine/core/Log.h"

namespace engine {

namespace {

constexpr float maxGain = 10;  ///< 20 decibels

/// Extensions are asked for by name.
template <class Function>
Function Find(const char* name) {
    return reinterpret_cast<Function>(alGetProcAddress(name));
}
template <class Function>
Function FindOf(ALCdevice* device, const char* name) {
    return reinterpret_cast<Function>(alcGetProcAddress(device, name));
}

/// Without a device, each driver that OpenAL tries writes its own complaints to stderr.
ALCdevice* OpenQuietly() {
    // Keeps a duplicate of stderr to restore it afterwards. The redirection holds for the whole
    // process, so messages of other threads are lost meanwhile.
    const int errors = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    ALCdevice* device = alcOpenDevice(nullptr);
    dup2(errors, STDERR_FILENO);
    close(nowhere);
    close(errors);
    return device;
}

}  // namespace

std::unique_ptr<SoundDevice> SoundDevice::Open() {
    ALCdevice* device = OpenQuietly();
    if (!device) Log::Info("There is no sound device, so the game stays silent.");
    return device ? std::unique_ptr<SoundDevice>(new SoundDevice(device, nullptr)) : nullptr;
}

std::unique_ptr<SoundDevice> SoundDevice::OpenSilent() {
    // Asked for with a null device, as none is open yet.
    const auto open = FindOf<LPALCLOOPBACKOPENDEVICESOFT>(nullptr, "alcLoopbackOpenDeviceSOFT");
    ALCdevice* device = open ? open(nullptr) : nullptr;
    // One float per frame at the clips' own rate, which is the layout that Render's buffer relies
    // on.
    const int attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                              ALC_MONO_SOFT,
                              ALC_FORMAT_TYPE_SOFT,
                              ALC_FLOAT_SOFT,
                              ALC_FREQUENCY,
                              SoundClip::SampleRate,
                              0};
    return device ? std::unique_ptr<SoundDevice>(new SoundDevice(device, attributes)) : nullptr;
}

SoundDevice::SoundDevice(ALCdevice* device, const int* attributes)
    : _device(device), _context(alcCreateContext(device, attributes)) {
    // Comes first, because the AL calls below work on the current context.
    alcMakeContextCurrent(_context);
    if (const auto make = Find<LPALGENFILTERS>("alGenFilters")) {
        make(1, &_filter);
        Find<LPALFILTERI>("alFilteri")(_filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }
}

SoundDevice::~SoundDevice() {
    // The order matters: a context can't be destroyed while it is current, nor a device closed
    // while it has contexts.
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(_context);
    alcCloseDevice(_device);
}

unsigned SoundDevice::BufferOf(const SoundClip& clip) {
    if (const auto known = _buffers.find(clip.Id()); known != _buffers.end()) return known->second.buffer;
    // Each new clip is the occasion to delete buffers whose clip is gone. One still in use stays
    // listed and is tried again next time.
    std::erase_if(_buffers, [](const auto& known) {
        if (known.second.clip) return false;
        alDeleteBuffers(1, &known.second.buffer);
        return alGetError() == AL_NO_ERROR;  // a buffer that is still playing can't be deleted yet
    });
    // Synthesizes the clip right here if that hasn't happened, so a long one should be ready
    // before it is started.
    const SoundClip::Pcm& samples = clip.Made();
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), static_cast<int>(samples.size() * sizeof(samples[0])),
                 SoundClip::SampleRate);
    _buffers.emplace(clip.Id(), Buffer{&clip, buffer});
    return buffer;
}

SoundDevice::Voice SoundDevice::Start(const SoundClip& clip) {
    const unsigned buffer = BufferOf(clip);
    unsigned source = 0;
    alGenSources(1, &source);
    alSourcei(source, AL_BUFFER, static_cast<int>(buffer));
    // Relative to the listener and without a position of its own, the source is not weakened by
    // distance.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    // OpenAL's default limit of 1 would cut off gains above 0 decibels.
    alSourcef(source, AL_MAX_GAIN, maxGain);
    alSourcef(source, AL_GAIN, 0);
    alSourcePlay(source);
    // Clears the error state, because BufferOf reads a pending error as a failed deletion.
    alGetError();
    return source;
}

void SoundDevice::Set(Voice voice, float gain, float muffled, bool loops) {
    alSourcef(voice, AL_GAIN, std::min(gain, maxGain));
    alSourcei(voice, AL_LOOPING, loops);
    if (!_filter) return;
    // Muffling 0.5 leaves about 0.52 of the high frequencies, 1 leaves 0.03. OpenAL copies the
    // settings when a filter is attached, so the voices can share one filter, but each change has
    // to be attached again.
    Find<LPALFILTERF>("alFilterf")(_filter, AL_LOWPASS_GAINHF, 1 - 0.97f * std::clamp(muffled, 0.0f, 1.0f));
    alSourcei(voice, AL_DIRECT_FILTER, muffled > 0 ? static_cast<int>(_filter) : AL_FILTER_NULL);
}

void SoundDevice::Stop(Voice voice) {
    alSourceStop(voice);
    // Deleting the source also releases its buffer, which BufferOf can then delete.
    alDeleteSources(1, &voice);
}

void SoundDevice::Pause(bool paused) {
    // Both functions have the same signature, so one type serves for either. Without the extension
    // nothing happens.
    const char* name = paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    if (const auto call = FindOf<LPALCDEVICEPAUSESOFT>(_device, name)) call(_device);
}

// Needs a device from OpenSilent. Each call moves the voices on by the rendered time, so
// successive calls join up; 0.5 seconds give 16000 samples.
std::vector<float> SoundDevice::Render(float seconds) {
    std::vector<float> samples(static_cast<std::size_t>(seconds * SoundClip::SampleRate));
    FindOf<LPALCRENDERSAMPLESSOFT>(_device, "alcRenderSamplesSOFT")(_device, samples.data(),
                                                                    static_cast<int>(samples.size()));
    return samples;
}

}  // namespace engine
