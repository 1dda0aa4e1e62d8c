#pragma once

#include "engine/core/Vector.h"
#include "engine/data/TypeList.h"
#include "game/core/effects/TypedFactory.h"

namespace engine {
class RigidBody;
}

namespace game {

class Vfx;

/// Makes the effects of the home map: type 0 is an explosion, type 1 a magical glitter.
class VfxFactory final : public TypedFactory {
public:
    /// None while the loaded scenes have none.
    static VfxFactory* Instance();

private:
    FIELDS(VfxFactory)
};

/// An effect that goes back to the factory by itself.
class VfxTyped final : public TypedFactoryProduct {
public:
    using Companions = engine::TypeList<Vfx>;

    static VfxTyped& Create(int typeIndex, const engine::Vector3& position, const engine::Vector3& scale);
    static VfxTyped& CreateExplosion(const engine::Vector3& position,
                                     const engine::Vector3& scale = engine::Vector3::One) {
        return Create(0, position, scale);
    }
    static VfxTyped& CreateMagicalVFX(const engine::Vector3& position,
                                      const engine::Vector3& scale = engine::Vector3::One) {
        return Create(1, position, scale);
    }

    void Play();
    void Stop();
    /// Goes on in the direction of what it came from, for all of its life.
    void SetVelocity(const engine::RigidBody* body);

private:
    float _lifetime = 1;  ///< seconds; below 0: until it is destroyed

    FIELDS(VfxTyped, _lifetime)
};

}  // namespace game
