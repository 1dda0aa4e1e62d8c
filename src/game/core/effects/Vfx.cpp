/*
 * Plays a particle system and a sound as one effect, and can move it along a body's path. Either
 * part may be missing. Callbacks given to Stop wait in _stopCalls until the engine reports that
 * the particles have stopped. The movement tweens carry this object as their target, so disabling
 * the component can kill them.
 */
#include "game/core/effects/Vfx.h"

#include "engine/audio/SoundSource.h"
#include "engine/data/Types.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "framework/extensions/Chance.h"

namespace game {

void Vfx::Play() {
    if (_particleSystem) {
        _particleSystem->Clear();
        _particleSystem->Play();
    }
    if (!_audioSource) return;
    if (!_customClips.empty()) _audioSource->Clip = framework::GetRandom(_customClips);
    _audioSource->Play();
}

void Vfx::Stop() {
    if (_particleSystem) _particleSystem->Stop();
}

void Vfx::Stop(engine::Callback done) {
    if (!_particleSystem) return;
    // Stored before stopping, so the callback is in place however soon the end is reported.
    _stopCalls.push_back(std::move(done));
    Stop();
}

void Vfx::SetStartedColorRecurcively(const engine::Color& color) {
    auto systems = Owner().AllBelow<engine::ParticleSystem>(true);
    if (_particleSystem) systems.push_back(_particleSystem.Get());
    for (auto* system : systems) {
        system->StartColor = color;
        system->RandomColors.clear();  // they would override the start colour
    }
}

void Vfx::ApplyVelocityFrom(const engine::RigidBody* body) {
    if (_particleSystem) ApplyVelocityFrom(body, _particleSystem->StartLifetime.Max);
}

void Vfx::ApplyVelocityFrom(const engine::RigidBody* body, float seconds) {
    if (!body) return;
    // The path is fixed here: 2 units per second over 3 seconds ends 6 units away, whatever the
    // body does later.
    const engine::Vector3 end = GetTransform().Position() + body->Velocity() * seconds;
    engine::Tweens::Position(GetTransform(), end, seconds).SetTarget(this);
}

void Vfx::OnEnable() {
    if (_playWhenEnabled) Play();
}

void Vfx::OnDisable() { engine::Tweens::Kill(this); }

void Vfx::OnParticlesStopped() {
    ParticleStopped();
    // The list is emptied before the calls, so a callback may call Stop again without changing the
    // list being looped over.
    for (const engine::Callback& call : std::exchange(_stopCalls, {})) call("Vfx::Stop");
}

REGISTER_TYPE(Vfx)

}  // namespace game
