#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class RigidBody;
struct Vector3;
}  // namespace engine

namespace game {

/// Lets a figure go limp. Its limbs are rigid bodies below this object: they follow its animation, or they fall.
class Ragdoll : public engine::Component {
public:
    engine::RigidBody* Hips() const { return _hips.Get(); }
    const std::vector<engine::Ref<engine::RigidBody>>& Rigidbodies() const { return _rigidbodies; }  ///< unused

    bool IsActive() const;
    /// The limbs return to the figure's original layer only after `collisionsDelay`, so that they don't get caught in
    /// what they have just left.
    void SetActive(bool isActive, float collisionsDelay);
    virtual void Activate();
    virtual void Deactivate() {}

    engine::Vector3 Velocity() const;  ///< unused
    /// Adds a little extra velocity to each limb, so that they spread.
    void SetVelocity(const engine::Vector3& velocity);
    void AddTorque(const engine::Vector3& impulse);

protected:
    void Awake() override;
    void Start() override;

private:
    engine::Ref<engine::RigidBody> _hips;
    engine::Asset<engine::PhysicsMaterial> _physicMaterial;
    bool _disableAtCreation = false;
    std::vector<engine::Ref<engine::RigidBody>> _rigidbodies;
    int _baseLayer = 0;

    FIELDS(Ragdoll, _hips, _physicMaterial, _disableAtCreation)
};

}  // namespace game
