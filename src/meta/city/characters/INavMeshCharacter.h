#pragma once

#include "engine/core/Object.h"

#include <algorithm>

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
    /// Units per second of the walk that the agent is running; 0 when there is none.
    float WalkSpeed = 0;

    virtual engine::SceneObject& CharacterObject() const = 0;
    /// The physics body that moves with the character, if it has one.
    virtual engine::RigidBody* Rigidbody() const { return nullptr; }
    virtual float AgentSpeed() const = 0;
    virtual float AgentRadius() const = 0;
    virtual float AgentHeight() const = 0;

    /// Switch the animation when a walk starts and ends.
    virtual void Walk() = 0;
    virtual void Stay() = 0;

protected:
    /// The playback speed of a walk clip at which the feet keep up with the ground. Limited, so that a dash does not
    /// turn the legs into a blur; 1 when no agent moves the character.
    float WalkClipSpeed(float modelScale) const {
        constexpr float authoredSpeed = 2.2f;  // units per second that the walk clips cover at scale 1
        if (WalkSpeed <= 0 || modelScale <= 0) return 1;
        return std::clamp(WalkSpeed / (authoredSpeed * modelScale), 0.5f, 3.0f);
    }
};

}  // namespace city
