/*
 * Controls music, sound effects and voice, with volumes and fades left to the main mixer. The
 * PlayMusic overloads end in CrossFadeTo, which makes the idle music source the current one. A
 * filled _playlist tells Update to watch that source and to call PlayNextTrack when it stops, so a
 * single clip and StopMusic both clear the list. Effects first pass MayPlayAgain, which limits how
 * often one clip starts in a short time.
 */
#include "framework/device/SoundBriselger.h"

#include "engine/assets/Resources.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/maths/Random.h"
#include "engine/time/Time.h"
#include "framework/extensions/Chance.h"

#include <algorithm>

namespace framework {

REGISTER_TYPE(SoundBriselger)

namespace {

// The mixer counts in decibels, from -80 to +20.

float Volume(const char* parameter) {
    const engine::Mixer* mixer = engine::Mixer::Main();
    // Maps the decibel range to 0 to 1: -80 gives 0, 0 gives 0.8 and +20 gives 1. Without a mixer
    // the volume reads as 0.
    return mixer ? (mixer->GetFloat(parameter) + 80) / 100 : 0;
}
void SetVolume(const char* parameter, float volume) {
    // The inverse of Volume: 0.5 becomes 100 * 0.5 - 80 = -30 decibels. Clamping keeps the result
    // within -80 to +20.
    if (engine::Mixer* mixer = engine::Mixer::Main()) mixer->SetFloat(parameter, 100 * engine::Clamp01(volume) - 80);
}
void MoveTo(const char* snapshot, float seconds) {
    if (engine::Mixer* mixer = engine::Mixer::Main()) mixer->TransitionTo(snapshot, seconds);
}

}  // namespace

SoundBriselger::SoundBriselger() = default;
SoundBriselger::~SoundBriselger() = default;

engine::SoundListener* SoundBriselger::Listener() const { return _listener.Get(); }

void SoundBriselger::Awake() {
    if (!engine::Mixer::Main()) engine::Log::Warning("Can't find AudioMixer in the project!");
    if (!Owner().Parent()) engine::Scenes::Persist(Owner());
}

// Volumes.

float SoundBriselger::MasterVolume() const { return Volume("MasterVolume"); }
float SoundBriselger::BgmVolume() const { return Volume("BgmVolume"); }
float SoundBriselger::SfxVolume() const { return Volume("SfxVolume"); }

void SoundBriselger::SetMasterVolume(float volume) { SetVolume("MasterVolume", volume); }
void SoundBriselger::SetBgmVolume(float volume) {
    // Stored even while muted, so that unmuting applies the latest volume. BgmVolume reads the
    // mixer instead, and so reports 0 during a mute.
    _bgmVolume = volume;
    if (!_muteMusic) SetVolume("BgmVolume", volume);
}
void SoundBriselger::SetSfxVolume(float volume) {
    _sfxVolume = volume;
    if (!_muteSfx) SetVolume("SfxVolume", volume);
}
void SoundBriselger::SetMuteMusic(bool mute) {
    _muteMusic = mute;
    _isMusicWanted = !mute;  // a playlist pauses while muted
    // The current track is silenced, not stopped; it plays on to its end, and Update then starts
    // no other.
    SetVolume("BgmVolume", mute ? 0 : _bgmVolume);
}
void SoundBriselger::SetMuteSfx(bool mute) {
    _muteSfx = mute;
    SetVolume("SfxVolume", mute ? 0 : _sfxVolume);
}

// Music.

engine::SoundSource* SoundBriselger::CurrentMusic() const {
    return (_isFirstSourceCurrent ? _musicSource1 : _musicSource2).Get();
}

// Swaps the roles of the two music sources and blends to the mixer snapshot named after the new
// one. The flag starts as false, so the first clip plays on _musicSource1 with "Music1", the
// second on _musicSource2 with "Music2".
void SoundBriselger::CrossFadeTo(engine::SoundClip* clip, bool loop) {
    _isMusicWanted = true;
    // A clip that is already playing on the current source isn't restarted; only its looping is
    // adapted, as a playlist needs its tracks to end.
    if (auto* current = CurrentMusic(); current && current->IsPlaying() && current->Clip == clip) {
        current->Loops = loop;
        return;
    }
    _isFirstSourceCurrent = !_isFirstSourceCurrent;
    if (auto* next = CurrentMusic()) {
        next->Clip = clip;
        next->Loops = loop;
        next->Play();
    }
    MoveTo(_isFirstSourceCurrent ? "Music1" : "Music2", _transitionTime);
}

void SoundBriselger::PlayMusic(engine::SoundClip* clip) {
    // Otherwise Update could follow this clip with a track of the old playlist.
    _playlist.clear();
    CrossFadeTo(clip, true);
}

void SoundBriselger::PlayMusic(std::vector<std::string> paths) {
    if (paths.empty()) return;
    // A single track loops as a clip, so PlayNextTrack always has at least two to choose from.
    // With one, its random draw could never find a different track.
    if (paths.size() == 1) return PlayMusic(engine::Resources::Load<engine::SoundClip>(paths.front()).Get());
    _playlist = std::move(paths);
    // The next index is then 0, and in random order any track may come first, since no index
    // equals -1.
    _playlistPointer = -1;
    if (_playlistPlayingOrder == PlayingOrder::Shuffle) Shuffle(_playlist);
    // CrossFadeTo sets looping only on the source that it starts. Clearing it on both lets the
    // previous music run out as well.
    for (auto& source : {_musicSource1, _musicSource2})
        if (source) source->Loops = false;
    PlayNextTrack();
}

void SoundBriselger::PlayMusic(std::string first, std::vector<std::string> paths) {
    if (first.empty()) return;
    paths.insert(paths.begin(), std::move(first));
    PlayMusic(std::move(paths));
}

void SoundBriselger::PlayNextTrack() {
    int count = static_cast<int>(_playlist.size());
    // Wraps round at the end: with 3 tracks, index 2 is followed by (2 + 1) % 3 = 0. The list must
    // not be empty. Shuffle takes this path too, so each round repeats the same shuffled order.
    int next = (_playlistPointer + 1) % count;
    if (_playlistPlayingOrder == PlayingOrder::Random) {
        do {
            next = engine::Random::Int(0, count);
        } while (next == _playlistPointer);
    }
    _playlistPointer = next;
    const std::string& path = _playlist[static_cast<std::size_t>(next)];
    CrossFadeTo(engine::Resources::Load<engine::SoundClip>(path).Get(), false);
}

// Notices the end of a track by polling: playlist tracks don't loop, so a current source that has
// stopped is due for the next one.
void SoundBriselger::Update() {
    if (!_isMusicWanted || _playlist.empty()) return;
    // The other source may still be playing, unheard since the last cross-fade.
    const engine::SoundSource* current = CurrentMusic();
    if (!current || !current->IsPlaying()) PlayNextTrack();
}

bool SoundBriselger::IsMusicPlaying() const {
    return (_musicSource1 && _musicSource1->IsPlaying()) || (_musicSource2 && _musicSource2->IsPlaying());
}

void SoundBriselger::StopMusic() {
    // With the list still filled, Update would take the stopped source for a finished track and
    // start the next.
    _playlist.clear();
    for (auto& source : {_musicSource1, _musicSource2})
        if (source) source->Stop();
}

void SoundBriselger::SetLowpass(bool lowpass) {
    // Stores the new state and compares the old one, so repeated calls with the same value don't
    // start another transition.
    if (std::exchange(_lowpass, lowpass) == lowpass) return;
    if (_isFirstSourceCurrent)
        MoveTo(lowpass ? "Music1Lowpass" : "Music1", _lowpassTime);
    else
        MoveTo(lowpass ? "Music2Lowpass" : "Music2", _lowpassTime);
}

// Effects.

bool SoundBriselger::MayPlayAgain(const std::string& clipName) {
    if (std::find(_limitedSfxs.begin(), _limitedSfxs.end(), clipName) != _limitedSfxs.end()) return true;
    std::deque<float>& starts = _lastStarts[clipName];
    float now = engine::Time::UnscaledNow();  // buttons also sound while the game is paused
    // The queue holds the latest accepted starts, oldest first. With a limit of 3 in 0.3 seconds
    // and starts at 0, 0.1 and 0.2, a fourth at 0.25 is refused; at 0.35 it is accepted and the
    // start at 0 is dropped. A limit below 1 counts as 1, so front() never meets an empty queue.
    if (starts.size() >= static_cast<std::size_t>(std::max(_maxSameSoundsCount, 1))) {
        if (now - starts.front() < _delayBetweenSameSounds) return false;
        starts.pop_front();
    }
    starts.push_back(now);
    return true;
}

void SoundBriselger::PlaySfx(engine::SoundClip* clip, DuckType duck) {
    // The null test must come first, as the name is read from the clip. MayPlayAgain also records
    // the start, so ask it just once per effect.
    if (!clip || !MayPlayAgain(clip->Name())) return;
    const auto& source = duck == DuckType::AllSources  ? _duckAllSource
                         : duck == DuckType::MusicOnly ? _duckBgmSource
                                                       : _sfxSource;
    if (source) source->PlayOnce(clip);
}

void SoundBriselger::StopSfx() {
    for (auto& source : {_sfxSource, _duckBgmSource, _duckAllSource})
        if (source) source->Stop();
}

void SoundBriselger::PlayVoice(engine::SoundClip* clip, float delay) {
    if (!_duckBgmSource) return;
    // Voice shares this source with the MusicOnly effects, so StopSfx stops it too.
    _duckBgmSource->Clip = clip;
    _duckBgmSource->PlayDelayed(std::max(delay, 0.0f));
}
void SoundBriselger::StopVoice() {
    if (_duckBgmSource) _duckBgmSource->Stop();
}

}  // namespace framework
