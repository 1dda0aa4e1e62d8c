#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine {

/// Plays a clip of its own, and any number of others over it. It sounds the same wherever it stands. What has ended is
/// decided by the frames' clock, so playlists go on where there is no sound card, too.
class SoundSource final : public Component {
public:
    Asset<SoundClip> Clip;
    bool Loops = false;
    float Volume = 1;
    /// Of the mixer, such as "Master/SFX/Effects". None: it plays at its own volume.
    std::string Group;

    /// The own clip, from its beginning; without one nothing happens.
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    void PlayOnce(const Ref<SoundClip>& clip);
    /// Everything that it plays.
    void Stop();
    /// The own clip sounds, or waits for its delay. Others don't count.
    bool IsPlaying() const;

protected:
    void OnPresenceChanged() override;

    FIELDS(SoundSource, Clip, Loops, Volume, Group)
};

/// Where sound is heard. There is nothing to set yet; the game hands it on.
class SoundListener final : public Component {
    FIELDS(SoundListener)
};

}  // namespace engine
