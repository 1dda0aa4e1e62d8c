#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/navigation/NavPath.h"
#include "engine/scene/Component.h"

#include <optional>
#include <vector>

namespace engine {

/// How carefully a character steers around others; with None it walks through them.
enum class Avoidance { None, Low, Medium, High };
ENUM_NAMES(Avoidance, None, Low, Medium, High)

/// Moves its object over the navigation mesh. A walk ends on arrival, when the path is lost, or with ClearPath.
class NavAgent final : public Component {
public:
    static constexpr bool OnePerObject = true;

    float Speed = 2.2f;
    float Acceleration = 100;
    float StoppingDistance = 0.1f;
    float Radius = 0.8f;  ///< for keeping clear of others; the ground is the same for all
    float Height = 6;
    engine::Avoidance Avoidance = engine::Avoidance::High;
    // When off, the agent moves without its object; read NextPosition and Velocity instead.
    bool UpdatesPosition = true;
    bool UpdatesRotation = true;
    /// Crosses links by itself, in a straight line. Otherwise it waits at a link for CompleteLink, and meanwhile leaves
    /// its object alone.
    bool CrossesLinks = true;

    /// None when there is no path to the point.
    std::optional<NavPath> FindPath(const Vector3& point) const;
    /// Starts moving at once; HasPath tells whether a path was found and the agent is still on it.
    void SetDestination(const Vector3& point);
    void ClearPath();
    bool HasPath() const { return _next < _path.Corners.size(); }
    /// Along the path; 0 without one.
    float RemainingDistance() const;

    /// Puts the object there, on the ground if there is some, and ends the walk.
    void Warp(const Vector3& point);
    /// Shifts the object as far as the ground goes.
    void Move(const Vector3& offset);

    Vector3 Velocity() const { return _velocity; }
    Vector3 NextPosition() const;

    bool IsOnLink() const { return _isOnLink; }
    Vector3 LinkEnd() const;
    /// Call after moving the object to the link's end; the agent continues its path from there.
    void CompleteLink();

    /// Moves all agents by one frame; a part of the physics step.
    static void StepAll(float seconds);

protected:
    void OnPresenceChanged() override;

private:
    void Walk(float seconds);
    void FindWay(const Vector3& destination);
    void GoAlong(float length);
    void GoAround(const Vector3& step);
    Vector3 Avoid(const Vector3& wanted) const;
    void KeepGoing(float seconds);
    void Turn(float seconds);
    void Put(const Vector3& position);

    NavPath _path;
    std::size_t _next = 0;  ///< the corner ahead
    int _meshVersion = 0;
    Vector3 _position;  ///< the agent's position while UpdatesPosition is off
    Vector3 _velocity;
    bool _isOnLink = false;
    // An agent that gets no nearer for a second stops avoiding others; after another second the walk ends.
    float _nearest = 0;
    float _idleTime = 0;
    bool _isStubborn = false;

    FIELDS(NavAgent, Speed, Acceleration, StoppingDistance, Radius, Height, Avoidance, UpdatesPosition, UpdatesRotation,
           CrossesLinks)
};

}  // namespace engine
