#pragma once

#include "framework/services/ServiceSingleton.h"

namespace engine {
class SoundClip;
}

namespace framework {

/// Music and sound effects for controls and screens. A null clip plays nothing.
class IAudioService {
public:
    virtual ~IAudioService() = default;
    virtual bool MuteMusic() const = 0;
    virtual void SetMuteMusic(bool mute) = 0;
    virtual bool MuteSfx() const = 0;
    virtual void SetMuteSfx(bool mute) = 0;

    /// Loops until other music is played.
    virtual void PlayMusic(engine::SoundClip* clip) = 0;
    virtual void StopMusic() = 0;
    virtual void PlaySfx(engine::SoundClip* clip) = 0;
};

class AudioService : public ServiceSingleton<IAudioService> {
public:
    /// Registers a service that plays through the scene's SoundBriselger, or a silent one without it. Does nothing if
    /// the game has registered its own.
    static void ConfigureDefault(ServiceContainer& services);
};

}  // namespace framework
