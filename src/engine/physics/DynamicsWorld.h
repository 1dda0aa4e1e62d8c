#pragma once

#include <memory>
#include <vector>

namespace engine {

class RigidBody;

/// The physics simulation of rigid bodies; every collider that isn't part of one of them is static in it. It rests
/// while all bodies sleep.
class DynamicsWorld {
public:
    static constexpr float StepTime = 0.02f;  ///< seconds

    DynamicsWorld();
    DynamicsWorld(const DynamicsWorld&) = delete;
    DynamicsWorld& operator=(const DynamicsWorld&) = delete;
    ~DynamicsWorld();

    /// Moves the bodies by one frame, in steps of `StepTime`.
    void Advance(const std::vector<RigidBody*>& bodies, float seconds);

private:
    class Simulation;
    std::unique_ptr<Simulation> _simulation;
};

}  // namespace engine
