/*
 * Keeps the tree of transforms and works out world placement from the local one on demand. Local
 * writes go through Moved, which marks a transform and its descendants stale and notes it for the
 * trackers that follow it; LocalToWorld rebuilds stale matrices, ancestors first, and caches them.
 * World setters convert into the parent's space and then use the local setters. A sibling index
 * mirrors the place in the parent's children or the scene's roots, so edits of those lists
 * renumber. A MoveTracker gathers moved transforms until Take hands them over.
 */
#include "engine/scene/Transform.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace engine {

// The hierarchy.

Transform& Transform::Child(int index) const {
    if (index < 0 || index >= ChildCount()) throw OutOfRange("index");
    return *_children[index];
}

Transform* Transform::FindChild(std::string_view name) const {
    for (Transform* child : _children)
        if (child->Name() == name) return child;
    return nullptr;
}

Transform* Transform::FindPath(std::string_view path) const {
    const Transform* at = this;
    // "Panel/Play" first gives end = 5 and leaves "Play"; then no slash is found, end is 4 and the
    // path becomes empty. An unknown name makes `at` null and stops the walk. An empty path gives
    // the transform itself.
    while (at && !path.empty()) {
        auto end = std::min(path.find('/'), path.size());
        at = at->FindChild(path.substr(0, end));
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return const_cast<Transform*>(at);
}

bool Transform::IsBelow(const Transform& ancestor) const {
    for (const Transform* at = _parent; at; at = at->_parent)
        if (at == &ancestor) return true;
    return false;
}

// Null for a transform with neither parent nor scene, so callers check before they use the list or
// call Renumber.
std::vector<Transform*>* Transform::Siblings() const {
    if (_parent) return &_parent->_children;
    return Owner().Scene() ? &Owner().Scene()->_roots : nullptr;
}

void Transform::Renumber(std::size_t first) {
    auto& siblings = *Siblings();
    for (std::size_t i = first; i < siblings.size(); ++i) siblings[i]->_siblingIndex = static_cast<int>(i);
}

void Transform::SetSiblingIndex(int index) {
    auto* siblings = Siblings();
    if (!siblings) return;
    index = std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
    if (index == _siblingIndex) return;
    // Moving B in A B C D from 1 to 3 leaves A C D, then A C D B. Places below the smaller of both
    // indices keep their numbers, so Renumber starts at 1 here; it also updates this transform's
    // own index, which must still be the old one until then.
    siblings->erase(siblings->begin() + _siblingIndex);
    siblings->insert(siblings->begin() + index, this);
    Renumber(std::min(index, _siblingIndex));
    OnSiblingsChanged();
}

void Transform::SetAsLastSibling() {
    if (auto* siblings = Siblings()) SetSiblingIndex(static_cast<int>(siblings->size()) - 1);
}

void Transform::Detach() {
    auto* siblings = Siblings();
    if (!siblings) return;
    siblings->erase(siblings->begin() + _siblingIndex);
    // Has to come before _parent is cleared, because Renumber finds the list through it. Nothing
    // follows a removed last sibling, so that case needs no renumbering.
    if (static_cast<std::size_t>(_siblingIndex) < siblings->size()) Renumber(_siblingIndex);
    _parent = nullptr;
    _siblingIndex = 0;
}

void Transform::AttachTo(Transform* parent, engine::Scene* scene) {
    _parent = parent;
    auto* siblings = parent ? &parent->_children : scene ? &scene->_roots : nullptr;
    if (!siblings) return;
    _siblingIndex = static_cast<int>(siblings->size());
    siblings->push_back(this);
}

void Transform::SetParent(Transform* parent, bool keepWorld) {
    if (parent == _parent) return;
    // A loop in the tree would make the walks up the parents and the recursion down the children
    // endless.
    if (parent && (parent == this || parent->IsBelow(*this))) {
        Log::Error("\"" + Owner().Path() + "\" cannot come below itself.", this);
        return;
    }
    // Both are read while the old parent still counts. Reading the matrix also makes this
    // transform fresh, so that the later Moved isn't cut short and reaches descendants and
    // trackers.
    const Matrix4x4 world = LocalToWorld();
    const Quaternion rotation = Rotation();
    engine::Scene* scene = parent ? parent->Owner().Scene() : Owner().Scene();
    OnParentChanging();
    Detach();
    AttachTo(parent, scene);
    if (keepWorld) {
        const Matrix4x4 within = parent ? parent->WorldToLocal() * world : world;
        _localRotation = (parent ? parent->Rotation().Inverse() * rotation : rotation).Normalized();
        // The scale is the rest of the linear part, measured along the new axes; exact for quarter turns.
        const Quaternion back = _localRotation.Inverse();
        // Turning a column back leaves its signed length on its own axis: if the rotation takes X
        // to Y, an X column of (0, 2, 0) turns back to (2, 0, 0) and the scale is 2.
        for (int axis = 0; axis < 3; ++axis) _localScale[axis] = (back * within.Columns[axis].XYZ())[axis];
        PlaceLocally(within.Position());
        OnLocalPositionWritten();
    }
    // Needed when the local values are kept, since a new parent alone changes the world placement.
    // After PlaceLocally it returns at once.
    Moved();
    OnParentChanged();
    if (scene != Owner().Scene())
        Lifecycle::PutInto({&Owner()}, scene);
    else
        Lifecycle::RefreshActive({&Owner()});
}

void Transform::TakePlaceOf(Transform& former) {
    // Replaces the former transform in its slot, so the other siblings keep their indices. This
    // must precede the exchange of the parent, through which Siblings finds the list.
    if (auto* siblings = former.Siblings()) (*siblings)[former._siblingIndex] = this;
    _parent = std::exchange(former._parent, nullptr);
    _siblingIndex = former._siblingIndex;
    _children = std::exchange(former._children, {});
    for (Transform* child : _children) child->_parent = this;
    CopyPlace(former);
}

// Placement.

void Transform::Moved() {
    // Reading a world matrix refreshes all ancestors, so all descendants of a stale transform are already stale and
    // reported.
    if (_isStale) return;
    _isStale = true;
    // Tells only the followers that don't have this transform in their list yet. Setting all bits
    // afterwards prevents a second entry until Take clears the tracker's bit.
    MoveTracker::Tell(*this, _followedBy & ~_movedFor);
    _movedFor = ~0u;
    for (Transform* child : _children) child->Moved();
}

// Leaves out OnLocalPositionWritten, so a derived class can place itself without being called
// back.
void Transform::PlaceLocally(const Vector3& position) {
    _localPosition = position;
    Moved();
}

void Transform::CopyPlace(const Transform& source) {
    _localPosition = source._localPosition;
    _localRotation = source._localRotation;
    _localScale = source._localScale;
    Moved();
}

void Transform::SetLocalPosition(const Vector3& position) {
    PlaceLocally(position);
    OnLocalPositionWritten();
}
void Transform::SetLocalRotation(const Quaternion& rotation) {
    _localRotation = rotation;
    Moved();
}
void Transform::SetLocalScale(const Vector3& scale) {
    _localScale = scale;
    Moved();
}
Vector3 Transform::LocalEulerAngles() const { return _localRotation.EulerAngles(); }
void Transform::SetLocalEulerAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }

const Matrix4x4& Transform::LocalToWorld() const {
    if (_isStale) {
        const Matrix4x4 local = Matrix4x4::Place(_localPosition, _localRotation, _localScale);
        // The recursion refreshes the parent first, so a fresh transform has only fresh ancestors.
        // Moved relies on this when it stops at a stale one.
        _localToWorld = _parent ? _parent->LocalToWorld() * local : local;
        _isStale = false;
    }
    return _localToWorld;
}
Matrix4x4 Transform::WorldToLocal() const { return LocalToWorld().Inverse(); }

Vector3 Transform::Position() const { return LocalToWorld().Position(); }
Quaternion Transform::Rotation() const {
    Quaternion rotation = _localRotation;
    // Each parent's rotation goes on the left, as it applies after the child's. Using the
    // rotations instead of the matrix keeps scale out of the result.
    for (const Transform* at = _parent; at; at = at->_parent) rotation = at->_localRotation * rotation;
    return rotation;
}
Vector3 Transform::EulerAngles() const { return Rotation().EulerAngles(); }
Vector3 Transform::Scale() const {
    const Quaternion back = Rotation().Inverse();
    Vector3 scale;
    // Undoes the rotation on each world axis column and takes the component along that axis, which
    // keeps the sign.
    for (int axis = 0; axis < 3; ++axis) scale[axis] = (back * LocalToWorld().Columns[axis].XYZ())[axis];
    return scale;
}

void Transform::SetPosition(const Vector3& position) {
    SetLocalPosition(_parent ? _parent->PointToLocal(position) : position);
}
void Transform::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(_parent ? (_parent->Rotation().Inverse() * rotation).Normalized() : rotation);
}
void Transform::SetEulerAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
void Transform::SetPositionAndRotation(const Vector3& position, const Quaternion& rotation) {
    SetRotation(rotation);
    SetPosition(position);
}

Vector3 Transform::Right() const { return Rotation() * Vector3::Right; }
Vector3 Transform::Up() const { return Rotation() * Vector3::Up; }
Vector3 Transform::Forward() const { return Rotation() * Vector3::Forward; }
void Transform::SetForward(const Vector3& direction) { SetRotation(Quaternion::LookRotation(direction)); }

void Transform::Rotate(const Vector3& axis, float degrees) {
    // The turn stands on the right and so acts about the transform's own axes; RotateInWorld puts
    // it on the left for world axes. Normalizing stops rounding errors from building up over many
    // turns.
    SetLocalRotation((_localRotation * Quaternion::AngleAxis(degrees, axis)).Normalized());
}
void Transform::RotateInWorld(const Vector3& axis, float degrees) {
    SetRotation((Quaternion::AngleAxis(degrees, axis) * Rotation()).Normalized());
}
void Transform::RotateAround(const Vector3& pivot, const Vector3& axis, float degrees) {
    const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
    // With the pivot at (1, 0, 0), a half turn about Y takes position (3, 0, 0) to (-1, 0, 0): the
    // offset (2, 0, 0) becomes (-2, 0, 0). The orientation gets the same turn.
    SetPositionAndRotation(pivot + turn * (Position() - pivot), (turn * Rotation()).Normalized());
}
void Transform::LookAt(const Vector3& point) { SetForward(point - Position()); }

// Conversion.

Vector3 Transform::PointToWorld(const Vector3& point) const { return LocalToWorld().Point(point); }
Vector3 Transform::PointToLocal(const Vector3& point) const { return WorldToLocal().Point(point); }
Vector3 Transform::VectorToWorld(const Vector3& vector) const { return LocalToWorld().Vector(vector); }
Vector3 Transform::VectorToLocal(const Vector3& vector) const { return WorldToLocal().Vector(vector); }
Vector3 Transform::DirectionToWorld(const Vector3& direction) const { return Rotation() * direction; }
Vector3 Transform::DirectionToLocal(const Vector3& direction) const { return Rotation().Inverse() * direction; }

// Move tracking.

static StaticState<std::uint32_t> freeTrackers([] { return ~0u; });  // one bit each
static std::array<MoveTracker*, 32> trackers;

MoveTracker::MoveTracker() {
    // The mask has 32 bits, so at most 32 trackers can exist at a time.
    if (*freeTrackers == 0) throw InvalidOperation("Too many move trackers.");
    // The lowest free bit is also the slot in `trackers`: with all bits free, the first tracker
    // gets index 0 and bit 1, the next index 1 and bit 2.
    const int index = std::countr_zero(*freeTrackers);
    _bit = 1u << index;
    *freeTrackers &= ~_bit;
    trackers[index] = this;
}

MoveTracker::~MoveTracker() {
    *freeTrackers |= _bit;
    trackers[std::countr_zero(_bit)] = nullptr;
}

void MoveTracker::Follow(Transform& transform) {
    if (transform._followedBy & _bit) return;
    transform._followedBy |= _bit;
    // Marks the entry added below as already noted, so that Moved doesn't add it again.
    transform._movedFor |= _bit;
    _moved.push_back(&transform);
}

// An entry already in the list stays there until Take drops it.
void MoveTracker::Unfollow(Transform& transform) { transform._followedBy &= ~_bit; }

void MoveTracker::Tell(Transform& transform, std::uint32_t bits) {
    // Each round clears the lowest set bit: binary 1010 tells tracker 1, then tracker 3.
    for (; bits; bits &= bits - 1) {
        if (MoveTracker* tracker = trackers[std::countr_zero(bits)]) tracker->_moved.push_back(&transform);
    }
}

std::vector<Ref<Transform>> MoveTracker::Take() {
    auto moved = std::exchange(_moved, {});
    std::erase_if(moved,
                  [this](const Ref<Transform>& transform) { return !transform || !(transform->_followedBy & _bit); });
    for (const auto& transform : moved) {
        // Clears the stale flag; otherwise Moved would return early and the next move would go
        // unreported. Clearing the tracker's bit then lets that move enter the list again.
        transform->LocalToWorld();
        transform->_movedFor &= ~_bit;
    }
    return moved;
}

REGISTER_TYPE(Transform)

}  // namespace engine
