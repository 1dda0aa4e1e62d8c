#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"

#include <functional>
#include <memory>
#include <optional>

namespace engine {
class Transform;
}

namespace game {

class IParticlesPool;

/// Icons that burst out of a point of the user interface and fly into a counter one after another, in unscaled time.
/// Icon i arrives after 0.9 + 0.03 i seconds. Positions are world positions; the callbacks die with `Parent`.
///
///     IconFlight{.Parent = &counter, .ParticlesCount = 5, .SourcePosition = from, .TargetPosition = to}
///         .Play(std::make_shared<SpriteParticlesPool>("EnergyParticle", sprite));
struct IconFlight {
    engine::Ref<engine::Transform> Parent;
    int ParticlesCount = 0;
    engine::Vector3 SourcePosition;
    std::optional<engine::Vector3> TargetPosition;
    float StartingScaleMin = 0.6f;
    float StartingScaleMax = 1;
    std::function<void(bool)> SetOnTop;      ///< raises the counter above the screens, and lowers it afterwards
    std::function<void()> FirstHitCallback;  ///< the first icon has arrived
    std::function<void()> FlyEndRepeatFx;    ///< at every arrival
    std::function<void()> Callback;          ///< once: after the last arrival, or at once when nothing can fly

    /// One icon per unit below 15; from there one per `amountPerIcon`, but 15 to 30.
    static int GetParticlesCountFor(int amount, int amountPerIcon);

    bool IsValid() const { return Parent && TargetPosition && ParticlesCount > 0; }
    void Play(const std::shared_ptr<IParticlesPool>& pool) const;
};

}  // namespace game
