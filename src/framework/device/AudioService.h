#pragma once

#include "framework/services/ServiceSingleton.h"

namespace engine {
class SoundClip;
}

namespace framework {

/// Music and sounds, as far as controls and screens need them. Playing nothing is fine.
class IAudioService {
public:
    virtual ~IAudioService() = default;
    virtual bool MuteMusic() const = 0;
    virtual void SetMuteMusic(bool mute) = 0;
    virtual bool MuteSfx() const = 0;
    virtual void SetMuteSfx(bool mute) = 0;

    /// Over and over, until other music follows.
    virtual void PlayMusic(engine::SoundClip* clip) = 0;
    virtual void StopMusic() = 0;
    virtual void PlaySfx(engine::SoundClip* clip) = 0;
};

class AudioService : public ServiceSingleton<IAudioService> {
public:
    /// Plays through the scene's SoundBriselger, or keeps silent for good when there is none. Does nothing when the
    /// game has brought its own.
    static void ConfigureDefault(ServiceContainer& services);
};

}  // namespace framework
