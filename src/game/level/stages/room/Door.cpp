/*
 * Steps an object through a row of local poses, where state 0 is closed and any higher state is
 * open. A click goes through OnClick to MoveTo, which tweens position, rotation and scale together
 * and may turn back when IsBlocked finds something new in the way. Loading, Open and Close go
 * through JumpToState, which sets the pose at once. Both store _currentState first, so during a
 * movement IsOpen tells the goal and not the place. Both also pass the state on to the other leaf,
 * and on arrival StateChanged asks for a save.
 */
#include "game/level/stages/room/Door.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/data/LevelData.h"

#include <algorithm>

namespace game {

using engine::Quaternion;

void Door::Awake() {
    Owner().SetLayer(engine::Layer::DynamicObjects);
    // The pose in the scene decides the first state. Whatever doesn't match the closed pose counts
    // as state 1, even a pose between the two.
    _currentState = IsInState(0) ? 0 : 1;
    // A drawer slides, so anything along its path blocks it.
    if (Distance(closeRotation, openRotation) < 1) _checkPenetration = false;
    if (_autoAddLockDoors)
        for (AbstractShelf* shelf : Owner().AllBelow<AbstractShelf>()) shelf->AddLockDoor(this);
    auto* collider = Get<engine::Collider>();
    if (Transparent && collider)
        collider->Material = engine::Resources::Load<engine::PhysicsMaterial>("TransparentDoor");
}

void Door::OnDestroy() {
    for (engine::Tween* tween : {&_move, &_turn, &_stretch}) tween->Kill();
}

// States.

int Door::StatesCount() const {
    // The shortest list sets the count, so that PoseOf can index all five: lengths 4, 4, 4, 3 and
    // 4 give 3 states. Empty lists still leave the two built-in states.
    return std::max(2, static_cast<int>(
                           std::min({positions.size(), rotations.size(), scale.size(), times.size(), easings.size()})));
}

Door::Pose Door::PoseOf(int state) const {
    if (state == 0) return {closePosition, closeRotation, closeScale, closeTime, closeEasing};
    if (state == 1) return {openPosition, openRotation, openScale, openTime, openEasing};
    return {positions[state], rotations[state], scale[state], times[state], easings[state]};
}

bool Door::IsInState(int state) const {
    constexpr float tolerance = 0.1f;
    const engine::Transform& place = GetTransform();
    const Pose pose = PoseOf(state);
    return Distance(place.LocalPosition(), pose.position) < tolerance &&
           Angle(place.LocalRotation(), Quaternion::Euler(pose.rotation)) < tolerance &&
           Distance(place.LocalScale(), pose.scale) < tolerance;
}

void Door::JumpToState(int state) {
    for (engine::Tween* tween : {&_move, &_turn, &_stretch}) tween->Kill();
    _currentState = state;
    // The state is already stored here, so when the other leaf looks back it finds them equal and
    // the recursion ends.
    if (_otherLeaf && _otherLeaf->_currentState != state) _otherLeaf->JumpToState(state);
    const Pose pose = PoseOf(state);
    engine::Transform& place = GetTransform();
    place.SetLocalPosition(pose.position);
    place.SetLocalEulerAngles(pose.rotation);
    place.SetLocalScale(pose.scale);
    StateChanged();
}

void Door::SaveToSaveData(LevelData& record) { record.Doors[_id].state = _currentState; }

void Door::LoadFromSaveData(LevelData& record, const LevelObjects&) {
    auto entry = record.Doors.find(_id);
    // A record may hold a state that this door doesn't have: with two states, a saved 3 becomes 1.
    // Without an entry the door stays as it is.
    if (entry != record.Doors.end()) JumpToState(std::clamp(entry->second.state, 0, StatesCount() - 1));
}

// Movement.

bool Door::BlockedByOtherDoor() const {
    return std::any_of(lockDoors.begin(), lockDoors.end(), [](const auto& door) { return door && door->IsOpen(); });
}

void Door::OnClick(engine::Vector2) {
    if (IsMovingRightNow() || BlockedByOtherDoor()) return;
    // Three states run 0, 1, 2 and back to 0, so a click in the last one closes the door.
    MoveTo((_currentState + 1) % StatesCount(), true);
    FeedbacksLibrary::Instance().BoxClick.Play();
    OnDoorClick(*this);
}

void Door::MoveTo(int state, bool stopsAtObstacles) {
    for (engine::Tween* tween : {&_move, &_turn, &_stretch}) tween->Kill();
    const int before = std::exchange(_currentState, state);
    if (_otherLeaf && _otherLeaf->_currentState != state) _otherLeaf->MoveTo(state, stopsAtObstacles);
    const Pose pose = PoseOf(state);
    engine::Transform& place = GetTransform();
    _move = engine::Tweens::LocalPosition(place, pose.position, pose.time).SetEase(pose.easing);
    _turn = engine::Tweens::LocalRotation(place, Quaternion::Euler(pose.rotation), pose.time).SetEase(pose.easing);
    _stretch = engine::Tweens::Scale(place, pose.scale, pose.time).SetEase(pose.easing);
    _move.OnComplete(this, &Door::StateChanged);
    // Closing is never watched, and neither is the way back from an obstacle, so a door can't
    // bounce between two of them.
    if (state == 0 || !stopsAtObstacles || !(CanBeBlockedByStuffAndBox || CanBeBlockedByOtherDynamicObject)) return;
    // What overlaps the door before it sets off is remembered and never blocks it, or a door that
    // rests against a neighbour could be sent back at once.
    _move.OnUpdate(this, [this, before, overlaps = FindOverlaps()] {
        if (IsBlocked(overlaps)) MoveTo(before, false);
    });
}

std::vector<engine::Collider*> Door::FindOverlaps() const {
    const auto* collider = Get<engine::Collider>();
    if (!collider) return {};
    const engine::Bounds bounds = collider->Bounds();
    return engine::Physics::OverlapBox(bounds.Center, bounds.Extents(), {},
                                       CanBeBlockedByOtherDynamicObject
                                           ? PhysicsHelper::Doors_CollisionsWithDoorsMask
                                           : PhysicsHelper::Doors_CollisionsWithoutDoorsMask);
}

bool Door::IsBlocked(const std::vector<engine::Collider*>& overlapsBefore) const {
    constexpr float brushes = 0.1f;
    const auto* own = Get<engine::Collider>();
    // Without a collider FindOverlaps gives nothing, so own is set whenever the loop body runs.
    for (const engine::Collider* other : FindOverlaps()) {
        if (other == own || std::find(overlapsBefore.begin(), overlapsBefore.end(), other) != overlapsBefore.end())
            continue;
        // The bounds can be wider than a turned door, so an overlap alone proves little. Where the
        // check is off, any new overlap goes on to the next test.
        if (_checkPenetration && engine::Physics::Penetration(*own, *other) <= brushes) continue;
        // Anything that isn't an item blocks. An item blocks only while it is snapped, can be
        // dragged now and isn't carried by a door; other items let the door pass.
        const Stuff* stuff = Stuff::TryGetStuffFromTransform(other->GetTransform());
        // What lies in a drawer moves with it.
        if (!stuff || (stuff->IsSnapped() && !stuff->Owner().InParents<Door>() && stuff->CanBeDraggedNow()))
            return true;
    }
    return false;
}

// CanBeClicked is true at all times, so switching the collider off is how this class refuses taps.
void Door::EnableCollider(bool enable) {
    if (auto* collider = Get<engine::Collider>()) collider->SetEnabled(enable);
}

// For authors.

void Door::SaveCloseState() {
    closePosition = GetTransform().LocalPosition();
    closeRotation = GetTransform().LocalEulerAngles();
    closeScale = GetTransform().LocalScale();
}

void Door::SaveOpenState() {
    openPosition = GetTransform().LocalPosition();
    openRotation = GetTransform().LocalEulerAngles();
    openScale = GetTransform().LocalScale();
}

std::string Door::GetNameForEditor() const {
    return (Owner().Parent() ? Owner().Parent()->Name() : "") + ": " + Name();
}

bool Door::WillOverlapInOpenState(const engine::Bounds& bounds) const {
    const auto* collider = Get<engine::Collider>();
    if (!collider) return false;
    engine::Transform& place = GetTransform();
    const engine::Vector3 position = place.Position();
    const Quaternion rotation = place.Rotation();
    engine::Bounds swept = collider->Bounds();
    place.SetLocalPosition(openPosition);
    place.SetLocalEulerAngles(openRotation);
    swept.Encapsulate(collider->Bounds());
    place.SetPositionAndRotation(position, rotation);
    return swept.IntersectionVolume(bounds) >= 0.5f;
}

REGISTER_TYPE(Door)

}  // namespace game
