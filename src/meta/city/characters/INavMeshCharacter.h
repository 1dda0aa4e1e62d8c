#pragma once

#include "engine/core/Object.h"

namespace engine {
class RigidBody;
class SceneObject;
}  // namespace engine

namespace city {

class NavMeshCharacterAgent;

/// A person or animal that `NavigationController` can walk over the navigation mesh.
class INavMeshCharacter {
public:
    virtual ~INavMeshCharacter() = default;

    /// None until the controller attaches one.
    engine::Ref<NavMeshCharacterAgent> CharacterAgent;

    virtual engine::SceneObject& CharacterObject() const = 0;
    /// The physics body that moves with the character, if it has one.
    virtual engine::RigidBody* Rigidbody() const { return nullptr; }
    virtual float AgentSpeed() const = 0;
    virtual float AgentRadius() const = 0;
    virtual float AgentHeight() const = 0;

    /// Switch the animation when a walk starts and ends.
    virtual void Walk() = 0;
    virtual void Stay() = 0;
};

}  // namespace city
