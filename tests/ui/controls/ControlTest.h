/*
 * Gives tests a program whose sound and haptic services only take notes. Senses starts the host
 * and registers both services, which append to one shared list in the order things happen;
 * TakeFelt hands that list over. ControlTest adds pointer events sent straight to a control,
 * whereas other tests use Senses together with simulated touches.
 */
#pragma once

#include "engine/audio/SoundClip.h"
#include "engine/input/Pointer.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace ui {

/// The services of a running program that write down what the player hears and feels.
class Senses {
public:
    using Pulse = framework::HapticFeedbackType;

    // The host has to run first, because the container belongs to it. Both services keep a
    // reference to this object, so it must stay where it is while sounds or pulses can still come.
    Senses() {
        framework::AppHostBuilder().Run();
        Services().CreateService(std::make_shared<Audio>(*this)).BindTo<framework::IAudioService>().AsSingleton();
        Services().CreateService(Haptics).BindTo<framework::IHapticService>().AsSingleton();
    }
    static framework::ServiceContainer& Services() { return framework::AppHost::Services(); }
    // Empties the list as well, so each call tells only what happened since the one before.
    std::vector<std::string> TakeFelt() { return std::exchange(_felt, {}); }

private:
    struct Audio : framework::IAudioService {
        explicit Audio(Senses& senses) : Player(senses) {}
        bool MuteMusic() const override { return false; }
        void SetMuteMusic(bool) override {}
        bool MuteSfx() const override { return false; }
        void SetMuteSfx(bool) override {}
        void PlayMusic(engine::SoundClip*) override {}
        void StopMusic() override {}
        // Noted whatever the clip is, even none, and regardless of SetMuteSfx, which has no effect
        // here.
        void PlaySfx(engine::SoundClip*) override { Player._felt.emplace_back("sound"); }
        Senses& Player;
    };
    struct Hands : framework::IHapticService {
        explicit Hands(Senses& senses) : Player(senses) {}
        bool IsEnabled() const override { return IsOn; }
        void SetEnabled(bool enabled) override { IsOn = enabled; }
        void DoFeedback(Pulse type) override {
            // While switched off, pulses leave no trace, so a test can tell silence from a pulse
            // of another kind.
            if (!IsOn) return;
            Player._felt.emplace_back(type == Pulse::LightImpact       ? "press"
                                      : type == Pulse::SoftLightImpact ? "release"
                                                                       : "other pulse");
        }
        void DoMultipleFeedback(Pulse, int, float, const std::string&) override {}
        void StopMultipleFeedback(const std::string&) override {}
        Senses& Player;
        bool IsOn = true;
    };

    std::vector<std::string> _felt;

public:
    // Public, so that a test can switch haptics off. Although declared last, it is ready before
    // the constructor's body, which registers it.
    std::shared_ptr<framework::IHapticService> Haptics = std::make_shared<Hands>(*this);
};

class ControlTest : public ProgramTest {
protected:
    // Goes directly to the control's object, so position and overlapping elements play no part.
    // Every event gets fresh pointer data; nothing carries over from Down to Up.
    static void Send(const engine::Component& control, engine::Pointer::Kind kind) {
        engine::PointerData pointer;
        engine::Pointer::Send(control.Owner(), kind, pointer);
    }
    static void Press(const engine::Component& control) { Send(control, engine::Pointer::Kind::Down); }
    // Click always follows Up, even without a Press before it, so tests must keep to a sensible
    // order themselves.
    static void Release(const engine::Component& control) {
        Send(control, engine::Pointer::Kind::Up);
        Send(control, engine::Pointer::Kind::Click);
    }
    static void Tap(const engine::Component& control) {
        Press(control);
        Release(control);
    }

    Senses player;
};

}  // namespace ui
