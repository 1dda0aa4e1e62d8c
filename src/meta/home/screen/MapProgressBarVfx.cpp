/*
 * Plays a shower of stars and reuses their objects. Play takes each star from the idle list or
 * clones it, lets it burst to a random point of a ring, wait its turn and fly to the target.
 * ReturnParticle then ends its tweens and keeps or destroys it. The returned pause and the stars
 * have separate tween ids, so killing the pause leaves the stars flying.
 */
#include "meta/home/screen/MapProgressBarVfx.h"

#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "ui/animation/TweenExtensions.h"

#include <cmath>
#include <numbers>

namespace home {

using engine::Ease;
using engine::Random;
using engine::Sequence;
using engine::Transform;
using engine::Vector3;
namespace Tweens = engine::Tweens;

constexpr float BurstTime = 0.2f;
constexpr float FlightTime = 0.7f;

Sequence MapProgressBarVfx::Play(int count, const Vector3& spawn, const Vector3& target, std::function<void()> callback,
                                 Transform* parent) {
    Sequence pause = Sequence::New().SetUnscaled().SetId(this);
    for (int i = 0; i < count; ++i) {
        Transform& particle = TakeParticle(parent ? *parent : GetTransform());
        const float turn = Random::Float(0, 360);
        particle.SetLocalPosition(spawn);
        particle.SetLocalEulerAngles({0, turn, 0});
        particle.Child(0).SetLocalEulerAngles({0, 0, Random::Float(-10, 10)});
        particle.SetLocalScale(Vector3::One * Random::Float(1.6f, 2));

        const float radius = Random::Float(_radiusMin, _radiusMax);
        const float angle = Random::Float(0, 2 * std::numbers::pi_v<float>);
        const Vector3 burst{radius * std::sin(angle), radius * std::cos(angle), 0};
        const float stagger = static_cast<float>(i) * Delay;
        // The callback goes with the last star alone; as all flights last equally long, that one
        // also lands last. With a count of 0 it is not called.
        const auto fly = [this, &particle, target, side = burst.x > 0 ? -1.0f : 1.0f,
                          done = i == count - 1 ? callback : nullptr] {
            ui::TweenExtensions::FlyTo(particle, target, FlightTime, side)
                .SetEase(Ease::InOutQuad)
                .SetUnscaled()
                .SetId(particle)
                .OnComplete(this, [this, &particle, done] {
                    ReturnParticle(particle);
                    if (done) done();
                });
        };
        // The arc is laid out when the flight begins, from where the burst has left the star.
        Sequence::New()
            .Append(Tweens::LocalPosition(particle, spawn + burst, BurstTime).SetEase(Ease::OutExpo))
            .Wait(stagger)
            .OnComplete(this, fly)
            .SetUnscaled()
            .SetId(particle);

        // The loop ends a full turn from where it began, so it repeats without a jump. It has no
        // end of its own: ReturnParticle stops it.
        Tweens::LocalEulerAngles(particle, {0, turn + 360, 0}, 1, engine::Turning::ByAngles)
            .SetEase(Ease::Linear)
            .SetLoops(-1)
            .SetUnscaled();
        // Shrinks exactly during the flight: star 5 starts at 0.2 + 0.3 = 0.5 s and lands at 1.2
        // s.
        Tweens::Scale(particle, 0.5f, FlightTime).SetEase(Ease::InSine).SetDelay(BurstTime + stagger).SetUnscaled();
    }
    if (count > 0) pause.Wait(0.1f);
    return pause;
}

Transform& MapProgressBarVfx::TakeParticle(Transform& parent) {
    // Idle stars stay under their last parent and can be destroyed with it, so dead references go
    // before one is taken.
    std::erase(_particles, nullptr);
    if (_particles.empty()) return engine::Clone(*_vfxParticleTemplate, &parent.Owner()).GetTransform();
    Transform& particle = *_particles.back();
    _particles.pop_back();
    particle.SetParent(&parent, false);
    particle.Owner().SetActive(true);
    return particle;
}

void MapProgressBarVfx::ReturnParticle(Transform& particle) {
    Tweens::Kill(particle);
    if (_particles.size() >= Capacity) return engine::Destroy(&particle.Owner());
    particle.Owner().SetActive(false);
    _particles.emplace_back(&particle);
}

void MapProgressBarVfx::OnDestroy() { Tweens::Kill(this); }

REGISTER_TYPE(MapProgressBarVfx)

}  // namespace home
