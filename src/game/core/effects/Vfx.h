#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class ParticleSystem;
class RigidBody;
class SoundClip;
class SoundSource;
struct Color;
}  // namespace engine

namespace game {

/// Particles and a sound that belong together.
class Vfx final : public engine::Component {
public:
    engine::Event<> ParticleStopped;  ///< the last particle is gone

    engine::ParticleSystem* MainSystem() const { return _particleSystem.Get(); }

    /// Restarts the effect, with one of its sound clips chosen at random.
    void Play();
    /// Stops emitting; living particles finish.
    void Stop();
    /// Calls back once, when the next play is over. Without particles it never does.
    void Stop(engine::Callback done);

    void SetStartedColorRecurcively(const engine::Color& color);  ///< unused
    /// Moves the effect along with the velocity of a body, such as a thrown item.
    void ApplyVelocityFrom(const engine::RigidBody* body);  ///< unused
    void ApplyVelocityFrom(const engine::RigidBody* body, float seconds);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnParticlesStopped() override;

private:
    engine::Ref<engine::ParticleSystem> _particleSystem;
    bool _playWhenEnabled = false;
    std::vector<engine::Asset<engine::SoundClip>> _customClips;
    engine::Ref<engine::SoundSource> _audioSource;
    std::vector<engine::Callback> _stopCalls;

    FIELDS(Vfx, _particleSystem, _playWhenEnabled, _customClips, _audioSource)
};

}  // namespace game
