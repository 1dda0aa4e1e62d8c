/*
 * Keeps the list of playing clips, advances it by frame time and passes gains to a sound device
 * where there is one. A component's calls add voices through `Begin` and take them out through
 * `End`, which moves those already heard to a second list. `Sounds::Step` fades that second list,
 * then advances the clocks, drops finished voices, steps the mixer and sends the new gains.
 */
#include "engine/audio/SoundSource.h"

#include "engine/Engine.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundDevice.h"
#include "engine/audio/Sounds.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"

#include <algorithm>

namespace engine {

namespace {

/// A clip that is playing, or waiting for its delay.
struct Voice {
    Ref<SoundSource> source;
    Asset<SoundClip> clip;
    bool isOnce;
    float time;  ///< in the clip; negative before it begins
    SoundDevice::Voice heard = 0;
    Mixer::Level level = {};  ///< as the device has it

    bool Loops() const { return !isOnce && source->Loops; }
};

struct State {
    std::vector<Voice> voices;
    std::vector<Voice> stopped;  ///< fading out
    std::vector<Sounds::Played> played;
    std::shared_ptr<SoundDevice> device;
    bool isDeviceKnown = false;
};
StaticState<State> state;

// Opens a device only for a run with a window. A failed attempt counts as known too, so later
// calls return null without trying again.
SoundDevice* Device() {
    const bool wasKnown = std::exchange(state->isDeviceKnown, true);
    if (!wasKnown && Engine::Options().Display == Display::Window) state->device = SoundDevice::Open();
    return state->device.get();
}

/// Lowers the voices that were stopped; cutting them off would click.
void FadeOutStopped(float seconds) {
    constexpr float fadeTime = 0.05f;  // from full volume
    // Erasing comes before lowering, so the device gets gain 0 one step before the voice is
    // stopped.
    std::erase_if(state->stopped, [](const Voice& voice) {
        if (voice.level.Gain > 0) return false;
        state->device->Stop(voice.heard);
        return true;
    });
    for (Voice& voice : state->stopped) {
        // With steps of 0.02 s, full gain goes 1, 0.6, 0.2, 0, and the fourth call stops the
        // voice.
        voice.level.Gain = MoveTowards(voice.level.Gain, 0.0f, seconds / fadeTime);
        state->device->Set(voice.heard, voice.level.Gain, voice.level.Muffled, false);
    }
}

/// Sends the voice's current gain to the device.
void SendGain(Voice& voice) {
    SoundDevice* device = voice.time < 0 ? nullptr : Device();
    if (!device) return;
    if (!voice.heard) {
        // `heard` stays 0, so the next step tries again.
        if (!voice.clip->IsReady()) return;
        voice.heard = device->Start(*voice.clip);
        voice.time = 0;  // a long clip may have taken seconds to synthesize
    }
    const Mixer* mixer = Mixer::Main();
    voice.level = mixer ? mixer->LevelOf(voice.source->Group) : Mixer::Level();
    voice.level.Gain *= voice.source->Volume;
    device->Set(voice.heard, voice.level.Gain, voice.level.Muffled, voice.Loops());
}

void Begin(SoundSource& source, const Ref<SoundClip>& clip, bool isOnce, float delay) {
    if (!clip || !source.IsWorking()) return;
    // A delay becomes a negative clock: 2 s starts at -2, and the voice is silent until `Step`
    // brings it to 0. A negative delay counts as none.
    state->voices.push_back({&source, Asset<SoundClip>(clip), isOnce, -std::max(delay, 0.0f)});
    SendGain(state->voices.back());
    if (Engine::Options().Display != Display::Window) state->played.push_back({clip->Name(), source.Group, isOnce});
}

template <class Test>
void End(Test&& test) {
    std::erase_if(state->voices, [&](const Voice& voice) {
        if (!test(voice)) return false;
        // A voice that the device never started has nothing to fade, so it is just dropped.
        if (voice.heard) state->stopped.push_back(voice);
        return true;
    });
}

}  // namespace

// The component.

void SoundSource::PlayDelayed(float seconds) {
    if (!Clip) return;
    End([this](const Voice& voice) { return voice.source == this && !voice.isOnce; });
    Begin(*this, Clip, false, seconds);
}

void SoundSource::PlayOnce(const Ref<SoundClip>& clip) { Begin(*this, clip, true, 0); }

void SoundSource::Stop() {
    End([this](const Voice& voice) { return voice.source == this; });
}

bool SoundSource::IsPlaying() const {
    return std::ranges::any_of(state->voices,
                               [this](const Voice& voice) { return voice.source == this && !voice.isOnce; });
}

void SoundSource::OnPresenceChanged() {
    if (!IsWorking()) Stop();
}

// The frame.

void Sounds::Step(float unscaledSeconds) {
    FadeOutStopped(unscaledSeconds);
    for (Voice& voice : state->voices) {
        voice.time += unscaledSeconds;
        // The floor keeps `length` above zero, since subtracting 0 in the loop below would never
        // end it. A looping 2 s clip at 2.1 s goes on from 0.1 s.
        const float length = std::max(voice.clip ? voice.clip->Length() : 0, 0.001f);
        while (voice.Loops() && voice.time >= length) voice.time -= length;
    }
    End([](const Voice& voice) { return !voice.clip || voice.time >= voice.clip->Length(); });

    // The mixer steps after finished voices are gone and before `SendGain`, so it hears of live
    // groups only and its new levels apply in the same frame.
    if (Mixer* mixer = Mixer::Main()) {
        std::vector<std::string> sounding;
        for (const Voice& voice : state->voices)
            if (voice.time >= 0 && mixer->LevelOf(voice.source->Group).Gain > 0)
                sounding.push_back(voice.source->Group);
        mixer->Step(unscaledSeconds, sounding);
    }
    for (Voice& voice : state->voices) SendGain(voice);
}

void Sounds::Pause(bool paused) {
    if (state->device) state->device->Pause(paused);
}

SoundDevice* Sounds::UseSilentDevice() {
    // Has an effect only before the device is known; afterwards it returns whatever is there,
    // which may be null.
    if (!std::exchange(state->isDeviceKnown, true)) state->device = SoundDevice::OpenSilent();
    return state->device.get();
}

std::vector<Sounds::Played> Sounds::TakePlayed() { return std::exchange(state->played, {}); }

REGISTER_TYPE(SoundSource)
REGISTER_TYPE(SoundListener)

}  // namespace engine
