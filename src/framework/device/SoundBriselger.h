#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "framework/config/Singleton.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

namespace engine {
class SoundClip;
class SoundListener;
class SoundSource;
}  // namespace engine

namespace framework {

/// The mixer groups that a sound effect ducks while it plays.
enum class DuckType { None, MusicOnly, AllSources };
ENUM_NAMES(DuckType, None, MusicOnly, AllSources)

/// The order in which a playlist is played.
enum class PlayingOrder {
    Default,
    Random,  ///< never the same track twice in a row
    Shuffle  ///< shuffled once
};
ENUM_NAMES(PlayingOrder, Default, Random, Shuffle)

/// Plays all music and sound effects. Music cross-fades between two sources; effects overlap on three more, with a
/// limit on simultaneous starts of one clip. It outlives the scenes.
class SoundBriselger : public Singleton<SoundBriselger> {
public:
    static constexpr bool OnePerObject = true;

    SoundBriselger();
    ~SoundBriselger() override;

    engine::SoundListener* Listener() const;  ///< unused

    bool MuteMusic() const { return _muteMusic; }
    void SetMuteMusic(bool mute);
    bool MuteSfx() const { return _muteSfx; }
    void SetMuteSfx(bool mute);
    // Volumes run from 0, silent, to 1; 0.8 is unity gain. The music and effect volumes apply while they are not muted.
    float MasterVolume() const;          ///< unused
    void SetMasterVolume(float volume);  ///< unused
    float BgmVolume() const;             ///< unused
    void SetBgmVolume(float volume);     ///< unused
    float SfxVolume() const;             ///< unused
    void SetSfxVolume(float volume);     ///< unused

    /// Loops the clip; does nothing if it is already playing.
    void PlayMusic(engine::SoundClip* clip);
    /// Loops a playlist of resource paths.
    void PlayMusic(std::vector<std::string> paths);
    /// A playlist that starts with a track outside the list; does nothing without that track.
    void PlayMusic(std::string first, std::vector<std::string> paths);  ///< unused
    void StopMusic();
    bool IsMusicPlaying() const;  ///< unused
    /// Seconds that a change of music takes.
    float TransitionTime() const { return _transitionTime; }              ///< unused
    void SetTransitionTime(float seconds) { _transitionTime = seconds; }  ///< unused
    /// Muffles the music, as behind a door.
    void SetLowpass(bool lowpass);  ///< unused

    void PlaySfx(engine::SoundClip* clip, DuckType duck = DuckType::None);
    void StopSfx();  ///< unused
    /// Plays the clip and ducks the music.
    void PlayVoice(engine::SoundClip* clip, float delay = 0);  ///< unused
    void StopVoice();                                          ///< unused

protected:
    void Awake() override;
    void Update() override;

private:
    engine::SoundSource* CurrentMusic() const;
    void CrossFadeTo(engine::SoundClip* clip, bool loop);
    void PlayNextTrack();
    bool MayPlayAgain(const std::string& clipName);

    engine::Ref<engine::SoundListener> _listener;
    engine::Ref<engine::SoundSource> _musicSource1;
    engine::Ref<engine::SoundSource> _musicSource2;
    engine::Ref<engine::SoundSource> _sfxSource;
    engine::Ref<engine::SoundSource> _duckBgmSource;
    engine::Ref<engine::SoundSource> _duckAllSource;
    float _transitionTime = 1.5f;
    float _lowpassTime = 0.4f;
    PlayingOrder _playlistPlayingOrder = PlayingOrder::Default;
    std::vector<std::string> _limitedSfxs;  ///< names of clips that are exempt from the limit
    int _maxSameSoundsCount = 3;            ///< starts of one clip within the time below
    float _delayBetweenSameSounds = 0.3f;

    std::vector<std::string> _playlist;  ///< empty: a single clip loops, or nothing plays
    int _playlistPointer = -1;
    bool _isMusicWanted = false;
    bool _isFirstSourceCurrent = false;
    bool _lowpass = false;
    bool _muteMusic = false;
    bool _muteSfx = false;
    float _bgmVolume = 0.8f;
    float _sfxVolume = 0.8f;
    std::map<std::string, std::deque<float>> _lastStarts;  ///< recent start times, by clip name

    FIELDS(SoundBriselger, _listener, _musicSource1, _musicSource2, _sfxSource, _duckBgmSource, _duckAllSource,
           _transitionTime, _lowpassTime, _playlistPlayingOrder, _limitedSfxs, _maxSameSoundsCount,
           _delayBetweenSameSounds)
};

}  // namespace framework
