#include "engine/audio/SoundSource.h"

#include "engine/Engine.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/SoundDevice.h"
#include "engine/audio/Sounds.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"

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

    bool Loops() const { return !isOnce && source->Loops; }
};

struct State {
    std::vector<Voice> voices;
    std::vector<Sounds::Played> played;
    std::shared_ptr<SoundDevice> device;
    bool isDeviceKnown = false;
};
StaticState<State> state;

SoundDevice* Device() {
    const bool wasKnown = std::exchange(state->isDeviceKnown, true);
    if (!wasKnown && Engine::Options().Display == Display::Window) state->device = SoundDevice::Open();
    return state->device.get();
}

void Silence(const Voice& voice) {
    if (voice.heard) state->device->Stop(voice.heard);
}

/// Sends the voice's current gain to the device.
void SendGain(Voice& voice) {
    SoundDevice* device = voice.time < 0 ? nullptr : Device();
    if (!device) return;
    if (!voice.heard && !voice.clip->IsReady()) return;
    if (!voice.heard) voice.heard = device->Start(*voice.clip);
    const Mixer* mixer = Mixer::Main();
    const Mixer::Level level = mixer ? mixer->LevelOf(voice.source->Group) : Mixer::Level();
    device->Set(voice.heard, level.Gain * voice.source->Volume, level.Muffled, voice.Loops());
}

void Begin(SoundSource& source, const Ref<SoundClip>& clip, bool isOnce, float delay) {
    if (!clip || !source.IsWorking()) return;
    state->voices.push_back({&source, Asset<SoundClip>(clip), isOnce, -std::max(delay, 0.0f)});
    SendGain(state->voices.back());
    if (Engine::Options().Display != Display::Window) state->played.push_back({clip->Name(), source.Group, isOnce});
}

template <class Test>
void End(Test&& test) {
    std::erase_if(state->voices, [&](const Voice& voice) {
        if (!test(voice)) return false;
        Silence(voice);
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
    for (Voice& voice : state->voices) {
        voice.time += unscaledSeconds;
        const float length = std::max(voice.clip ? voice.clip->Length() : 0, 0.001f);
        while (voice.Loops() && voice.time >= length) voice.time -= length;
    }
    End([](const Voice& voice) { return !voice.clip || voice.time >= voice.clip->Length(); });

    if (Mixer* mixer = Mixer::Main()) {
        std::vector<std::string> sounding;
        for (const Voice& voice : state->voices)
            if (voice.time >= 0) sounding.push_back(voice.source->Group);
        mixer->Step(unscaledSeconds, sounding);
    }
    for (Voice& voice : state->voices) SendGain(voice);
}

void Sounds::Pause(bool paused) {
    if (state->device) state->device->Pause(paused);
}

void Sounds::UseSilentDevice() {
    if (!std::exchange(state->isDeviceKnown, true)) state->device = SoundDevice::OpenSilent();
}

std::vector<Sounds::Played> Sounds::TakePlayed() { return std::exchange(state->played, {}); }

REGISTER_TYPE(SoundSource)
REGISTER_TYPE(SoundListener)

}  // namespace engine
