#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <string>

namespace engine {

/// Plays its own clip, and any number of one-shot clips on top. Sound is not positional. The frame clock decides when a
/// clip has ended, so playlists advance without a sound card too.
class SoundSource final : public Component {
public:
    Asset<SoundClip> Clip;
    bool Loops = false;
    float Volume = 1;
    /// Of the mixer, such as "Master/SFX/Effects". None: it plays at its own volume.
    std::string Group;

    /// Plays the source's own clip from the start; does nothing without one.
    void Play() { PlayDelayed(0); }
    void PlayDelayed(float seconds);
    void PlayOnce(const Ref<SoundClip>& clip);
    /// Stops its own clip and all one-shot clips.
    void Stop();
    /// Whether its own clip is playing or waiting for its delay. One-shot clips don't count.
    bool IsPlaying() const;

protected:
    void OnPresenceChanged() override;

    FIELDS(SoundSource, Clip, Loops, Volume, Group)
};

/// The audio listener. It has no settings, since sound is not positional.
class SoundListener final : public Component {
    FIELDS(SoundListener)
};

}  // namespace engine
