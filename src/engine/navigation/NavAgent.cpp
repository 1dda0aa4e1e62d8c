/*
 * Walks agents along paths over the shared navigation mesh. SetDestination stores a path by way of
 * FindWay, and StepAll then calls Walk for each agent that has one. Walk chooses a velocity, moves
 * with GoAlong on the path or GoAround beside it, turns the object, and ends the walk on arrival
 * or when KeepGoing runs out of patience. `_next` is the corner ahead, and a path counts as
 * finished once it has passed the last one.
 */
#include "engine/navigation/NavAgent.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

#include <DetourObstacleAvoidance.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>

namespace engine {

// Starting a walk.

std::optional<NavPath> NavAgent::FindPath(const Vector3& point) const {
    NavPath path = NavMesh::Now().FindPath(NextPosition(), point);
    if (path.Corners.empty()) return {};
    return path;
}

void NavAgent::SetDestination(const Vector3& point) {
    // With UpdatesPosition off, NextPosition reads `_position` as soon as there is a path. An
    // agent that starts from rest takes over the place of its object here.
    _position = NextPosition();
    ClearPath();
    if (!IsWorking()) return;
    FindWay(point);
    if (RemainingDistance() <= StoppingDistance) ClearPath();
}

// Serves new walks and renewed ones alike, so it leaves `_velocity` and `_isStubborn` as they are.
void NavAgent::FindWay(const Vector3& destination) {
    NavMesh& mesh = NavMesh::Now();
    _meshVersion = mesh.Version();
    // `destination` may refer to a corner of the old path and must not be read after this
    // assignment.
    _path = mesh.FindPath(NextPosition(), destination);
    _next = 0;
    _isOnLink = false;
    // Measured along the new path, so `_path` and `_next` have to be set before.
    _nearest = RemainingDistance();
    _idleTime = 0;
}

void NavAgent::ClearPath() {
    _path = {};
    _next = 0;
    _isOnLink = _isStubborn = false;
    _velocity = {};
}

float NavAgent::RemainingDistance() const { return HasPath() ? _path.Length(NextPosition(), _next) : 0; }

Vector3 NavAgent::NextPosition() const { return UpdatesPosition || !HasPath() ? GetTransform().Position() : _position; }

void NavAgent::Put(const Vector3& position) {
    _position = position;
    if (UpdatesPosition) GetTransform().SetPosition(position);
}

void NavAgent::Warp(const Vector3& point) {
    ClearPath();
    GetTransform().SetPosition(NavMesh::Now().Nearest(point).value_or(point));
}

void NavAgent::Move(const Vector3& offset) { Put(NavMesh::Now().Slide(NextPosition(), NextPosition() + offset)); }

// Links.

Vector3 NavAgent::LinkEnd() const { return _isOnLink ? _path.Corners[_next].Point : NextPosition(); }

void NavAgent::CompleteLink() {
    if (!_isOnLink) return;
    // On a link `_next` is its far end. LinkEnd reads it, so the move comes before the step to the
    // next corner, which may in turn begin another link.
    Put(LinkEnd());
    _isOnLink = _path.Corners[_next].BeginsLink;
    ++_next;
}

// Walking.

void NavAgent::StepAll(float seconds) {
    NavMesh::BuildAhead();
    if (seconds <= 0) return;
    for (NavAgent* agent : WorkingList<NavAgent>::All())
        if (agent->HasPath()) agent->Walk(seconds);
}

void NavAgent::Walk(float seconds) {
    // A changed mesh calls for a new path to the same end. On a link this waits until the far side
    // is reached, since FindWay would forget the link.
    if (!_isOnLink && _meshVersion != NavMesh::Now().Version()) FindWay(_path.Corners.back().Point);
    if (!HasPath()) return ClearPath();
    if (_isOnLink && !CrossesLinks) {
        _velocity = {};
        return;
    }
    // Speeds up from the last velocity: at 60 steps a second the defaults give 1.67 in the first
    // step and the full 2.2 in the second.
    const float pace = std::min(Speed, _velocity.Length() + Acceleration * seconds);
    const Vector3 wanted = (_path.Corners[_next].Point - NextPosition()).Normalized() * pace;
    const Vector3 free = _isOnLink || _isStubborn ? wanted : Avoid(wanted);
    _velocity = free;
    // Avoid hands back `wanted` itself when nothing is near, and the agent can then follow the
    // path exactly. Any other velocity may lead off the path, so that step has to be checked
    // against the mesh.
    if (free == wanted)
        GoAlong(pace * seconds);
    else
        GoAround(free * seconds);
    if (UpdatesRotation) Turn(seconds);
    if (RemainingDistance() <= StoppingDistance) return ClearPath();
    if (!_isOnLink) KeepGoing(seconds);
}

// Spends the length over as many corners as it reaches: with 0.5 to go and a corner at 0.2, the
// other 0.3 lead towards the next one.
void NavAgent::GoAlong(float length) {
    Vector3 position = NextPosition();
    while (HasPath()) {
        const NavPath::Corner& corner = _path.Corners[_next];
        const float distance = Distance(position, corner.Point);
        if (distance > length) {
            position += (corner.Point - position) * (length / distance);
            break;
        }
        position = corner.Point;
        length -= distance;
        _isOnLink = corner.BeginsLink;
        ++_next;
        // An agent that doesn't cross by itself stops at the start of the link, and the rest of
        // the step is dropped.
        if (_isOnLink && !CrossesLinks) break;
    }
    // Corners are joined by straight lines, so the height is taken from the mesh; a link may lead
    // through the air and keeps its line.
    if (!_isOnLink)
        if (const auto ground = NavMesh::Now().Nearest(position)) position.y = ground->y;
    Put(position);
}

// Doesn't skip the start of a link or the last corner: the first has to be reached by GoAlong,
// which sets `_isOnLink`.
void NavAgent::GoAround(const Vector3& step) {
    const NavMesh& mesh = NavMesh::Now();
    Put(mesh.Slide(NextPosition(), NextPosition() + step));
    // An agent that has left its path to avoid others may cut corners.
    while (_next + 1 < _path.Corners.size() && !_path.Corners[_next].BeginsLink &&
           mesh.IsStraightWay(NextPosition(), _path.Corners[_next + 1].Point))
        ++_next;
}

void NavAgent::KeepGoing(float seconds) {
    constexpr float Patience = 1, Progress = 0.05f;
    const float remaining = RemainingDistance();
    // Small gains don't count, or an agent that is pushed to and fro would seem to get on.
    if (remaining < _nearest - Progress) {
        _nearest = remaining;
        _idleTime = 0;
        return;
    }
    _idleTime += seconds;
    if (_idleTime < Patience) return;
    if (_isStubborn) return ClearPath();
    // FindWay also sets the idle time back to 0, which gives the second attempt a full second. The
    // agent stays stubborn until ClearPath, even if it gets on again.
    FindWay(_path.Corners.back().Point);
    _isStubborn = true;
}

void NavAgent::Turn(float seconds) {
    constexpr float DegreesPerSecond = 300;
    const Vector3 ahead{_velocity.x, 0, _velocity.z};
    // Without horizontal movement there is no direction to face.
    if (ahead.LengthSquared() < 1e-4f) return;
    Transform& transform = GetTransform();
    const Quaternion target = Quaternion::LookRotation(ahead), now = transform.Rotation();
    const float angle = Angle(now, target);
    // At 60 steps a second this is 5 degrees a step, so a turn of 90 begins with 5/90 of the way.
    // An angle of 0 takes the first branch and isn't divided by.
    transform.SetRotation(angle <= DegreesPerSecond * seconds ? target
                                                              : Lerp(now, target, DegreesPerSecond * seconds / angle));
}

// Avoidance.

/// The velocity, turned the shorter way until it is at right angles to the direction of an obstacle.
static Vector3 AlongTangent(const Vector3& velocity, const Vector3& toObstacle) {
    const Vector3 tangent = Cross(Vector3::Up, toObstacle).Normalized();
    return tangent * (Dot(tangent, velocity) < 0 ? -velocity.Length() : velocity.Length());
}

Vector3 NavAgent::Avoid(const Vector3& wanted) const {
    if (Avoidance == engine::Avoidance::None) return wanted;
    constexpr float LookAheadTime = 2.5f;  // seconds
    // One query serves all agents and is emptied for each, so they must be handled one after
    // another.
    static const auto others = [] {
        std::unique_ptr<dtObstacleAvoidanceQuery, void (*)(dtObstacleAvoidanceQuery*)> made(
            dtAllocObstacleAvoidanceQuery(), dtFreeObstacleAvoidanceQuery);
        // Room for 32 circles and no segments. Detour ignores further circles, so the agents,
        // added first, go before the obstacles.
        made->init(32, 0);
        return made;
    }();
    others->reset();
    const Vector3 position = NextPosition();
    auto mind = [&](const Vector3& at, float radius, const Vector3& velocity) {
        // How near the two can matter within the time looked ahead: for two agents with the
        // default radius and speed, 1.6 + 4.4 * 2.5 = 12.6.
        const float reach = Radius + radius + (Speed + velocity.Length()) * LookAheadTime;
        if (std::abs(at.y - position.y) < Height && DistanceSquared(at, position) < reach * reach)
            others->addCircle(&at.x, radius, &velocity.x, &velocity.x);
    };
    for (const NavAgent* other : WorkingList<NavAgent>::All())
        if (other != this) mind(other->NextPosition(), other->Radius, other->_velocity);
    for (const NavObstacle* obstacle : WorkingList<NavObstacle>::All()) {
        if (obstacle->Carves) continue;
        // The box is approximated by a row of circles.
        const Transform& place = obstacle->GetTransform();
        const Vector3 x = place.VectorToWorld({obstacle->Size.x / 2, 0, 0}),
                      z = place.VectorToWorld({0, 0, obstacle->Size.z / 2});
        const Vector3 &longer = x.Length() > z.Length() ? x : z, &shorter = x.Length() > z.Length() ? z : x;
        // The circles are as wide as the shorter side, and the outer ones end flush with the box.
        // Half sides of 3 and 1 give radius 1, length 2 and three circles at -2, 0 and 2. The
        // least radius keeps the division below valid.
        const float radius = std::max(shorter.Length(), 0.1f), length = std::max(longer.Length() - radius, 0.0f);
        const int count = 1 + static_cast<int>(std::ceil(length / radius));
        const Vector3 center = place.PointToWorld(obstacle->Center);
        for (int i = 0; i < count; ++i) {
            const float at = count == 1 ? 0 : length * (2 * static_cast<float>(i) / static_cast<float>(count - 1) - 1);
            const Vector3 circle = center + longer.Normalized() * at;
            const Vector3 way{circle.x - position.x, 0, circle.z - position.z};
            // A touched circle that isn't ahead is left out, so that the agent can walk away from
            // it. The first one ahead settles the velocity without any sampling.
            const bool touches = way.Length() < Radius + radius && std::abs(circle.y - position.y) < Height;
            // Inside a circle the sampling penalises every velocity and stops the agent, so it slides along instead.
            if (!touches)
                mind(circle, radius, {});
            else if (Dot(wanted, way) > 0)
                return AlongTangent(wanted, way);
        }
    }
    if (others->getObstacleCircleCount() == 0) return wanted;

    // The depth is the number of the enum value, 1 for Low to 3 for High, so the order of
    // Avoidance matters.
    const dtObstacleAvoidanceParams params{
        .velBias = 0.4f,
        .weightDesVel = 2,
        .weightCurVel = 0.75f,
        .weightSide = 0.75f,
        .weightToi = 2.5f,
        .horizTime = LookAheadTime,
        .gridSize = 33,
        .adaptiveDivs = static_cast<unsigned char>(Avoidance == engine::Avoidance::High ? 7 : 5),
        .adaptiveRings = 2,
        .adaptiveDepth = static_cast<unsigned char>(Avoidance)};
    Vector3 free;
    // Detour reads three floats from each address, so x, y and z must follow one another in
    // Vector3.
    others->sampleVelocityAdaptive(&position.x, Radius, Speed, &_velocity.x, &wanted.x, &free.x, &params);
    return free;
}

// An agent that stops working loses its walk and needs a new destination afterwards.
void NavAgent::OnPresenceChanged() {
    WorkingList<NavAgent>::Note(*this);
    if (!IsWorking()) ClearPath();
}

REGISTER_TYPE(NavAgent)

}  // namespace engine
