#pragma once

#include "engine/data/TypeList.h"
#include "engine/maths/Vector.h"
#include "game/core/effects/TypedFactory.h"

namespace engine {
class RigidBody;
}

namespace game {

class Vfx;

/// Makes the effects of the home map: type 0 is an explosion, type 1 a magical glitter.
class VfxFactory final : public TypedFactory {
public:
    /// Null while no loaded scene has a factory.
    static VfxFactory* Instance();

private:
    FIELDS(VfxFactory)
};

/// An effect that returns itself to the factory when its lifetime ends.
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
    /// Moves the effect with the body's velocity for the rest of its lifetime.
    void SetVelocity(const engine::RigidBody* body);  ///< unused

private:
    float _lifetime = 1;  ///< seconds; below 0: until it is destroyed

    FIELDS(VfxTyped, _lifetime)
};

}  // namespace game
