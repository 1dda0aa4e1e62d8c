#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/input/Pointer.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

#include <string>
#include <vector>

namespace ui {

/// A program that writes down what the player hears and feels of a control.
class ControlTest : public ProgramTest {
protected:
    using Pulse = framework::HapticFeedbackType;

    struct Audio : framework::IAudioService {
        explicit Audio(std::vector<std::string>& felt) : Felt(felt) {}
        bool MuteMusic() const override { return false; }
        void SetMuteMusic(bool) override {}
        bool MuteSfx() const override { return false; }
        void SetMuteSfx(bool) override {}
        void PlayMusic(engine::SoundClip*) override {}
        void StopMusic() override {}
        void PlaySfx(engine::SoundClip*) override { Felt.emplace_back("sound"); }
        std::vector<std::string>& Felt;
    };
    struct Haptics : framework::IHapticService {
        explicit Haptics(std::vector<std::string>& felt) : Felt(felt) {}
        bool IsEnabled() const override { return IsOn; }
        void SetEnabled(bool enabled) override { IsOn = enabled; }
        void DoFeedback(Pulse type) override {
            if (IsOn)
                Felt.push_back(type == Pulse::LightImpact       ? "press"
                               : type == Pulse::SoftLightImpact ? "release"
                                                                : "other pulse");
        }
        void DoMultipleFeedback(Pulse, int, float, const std::string&) override {}
        void StopMultipleFeedback(const std::string&) override {}
        std::vector<std::string>& Felt;
        bool IsOn = true;
    };

    ControlTest() {
        (void)host->RunAsync({});
        services.CreateService(std::make_shared<Audio>(felt)).BindTo<framework::IAudioService>().AsSingleton();
        services.CreateService(haptics).BindTo<framework::IHapticService>().AsSingleton();
    }
    std::vector<std::string> TakeFelt() { return std::exchange(felt, {}); }

    static void Send(const engine::Component& control, engine::Pointer::Kind kind) {
        engine::PointerData pointer;
        engine::Pointer::Send(control.Owner(), kind, pointer);
    }
    static void Press(const engine::Component& control) { Send(control, engine::Pointer::Kind::Down); }
    static void Release(const engine::Component& control) {
        Send(control, engine::Pointer::Kind::Up);
        Send(control, engine::Pointer::Kind::Click);
    }
    static void Tap(const engine::Component& control) {
        Press(control);
        Release(control);
    }

    std::vector<std::string> felt;
    std::shared_ptr<Haptics> haptics = std::make_shared<Haptics>(felt);
    std::shared_ptr<framework::AppHost> host = framework::AppHostBuilder().Build();
    framework::ServiceContainer& services = host->Container();
};

}  // namespace ui
