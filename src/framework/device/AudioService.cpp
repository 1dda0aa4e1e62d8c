/*
 * Supplies two audio services behind one interface and picks between them. SoundManagerService
 * forwards each call to the SoundBriselger instance, and SilentService only remembers the mute
 * flags. ConfigureDefault() binds one of them unless an IAudioService is already there, so the
 * game's own registration has to come earlier.
 */
#include "framework/device/AudioService.h"

#include "engine/core/Log.h"
#include "framework/device/SoundBriselger.h"

namespace framework {

namespace {

class SoundManagerService final : public IAudioService {
public:
    // Without an instance this reads as not muted, and the calls that set or play something have
    // no effect.
    bool MuteMusic() const override { return Sound() && Sound()->MuteMusic(); }
    void SetMuteMusic(bool mute) override {
        if (Sound()) Sound()->SetMuteMusic(mute);
    }
    bool MuteSfx() const override { return Sound() && Sound()->MuteSfx(); }
    void SetMuteSfx(bool mute) override {
        if (Sound()) Sound()->SetMuteSfx(mute);
    }
    void PlayMusic(engine::SoundClip* clip) override {
        if (Sound()) Sound()->PlayMusic(clip);
    }
    void StopMusic() override {
        if (Sound()) Sound()->StopMusic();
    }
    void PlaySfx(engine::SoundClip* clip) override {
        if (Sound()) Sound()->PlaySfx(clip);
    }

private:
    // Looked up at every use, so the service keeps no pointer that could outlive the component.
    static SoundBriselger* Sound() { return SoundBriselger::Instance(); }
};

class SilentService final : public IAudioService {
public:
    // The flags are kept although nothing plays, so that a control reads back the value it has
    // set.
    bool MuteMusic() const override { return _muteMusic; }
    void SetMuteMusic(bool mute) override { _muteMusic = mute; }
    bool MuteSfx() const override { return _muteSfx; }
    void SetMuteSfx(bool mute) override { _muteSfx = mute; }
    void PlayMusic(engine::SoundClip*) override {}
    void StopMusic() override {}
    void PlaySfx(engine::SoundClip*) override {}

private:
    bool _muteMusic = false;
    bool _muteSfx = false;
};

}  // namespace

void AudioService::ConfigureDefault(ServiceContainer& services) {
    if (services.ContainsAbstraction<IAudioService>()) return;
    // The choice is made once, during this call. An instance that appears later doesn't replace
    // the silent service.
    if (SoundBriselger::Instance()) {
        services.CreateService<SoundManagerService>().ExclusivelyBindTo<IAudioService>().AsSingleton();
    } else {
        engine::Log::Warning("Failed to resolve audio service implementation. SoundBriselger.Instance == null.");
        services.CreateService<SilentService>().ExclusivelyBindTo<IAudioService>().AsSingleton();
    }
}

}  // namespace framework
