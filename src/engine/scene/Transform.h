#pragma once

#include "engine/maths/Matrix.h"
#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <span>
#include <string_view>
#include <vector>

namespace engine {

/// The position, rotation and scale of a scene object within its parent, and the order of its children.
class Transform : public Component {
public:
    static constexpr bool OnePerObject = true;

    // The hierarchy.
    Transform* Parent() const { return _parent; }
    int ChildCount() const { return static_cast<int>(_children.size()); }
    Transform& Child(int index) const;
    std::span<Transform* const> Children() const { return _children; }
    /// The direct child of exactly that name, or none.
    Transform* FindChild(std::string_view name) const;
    /// "Panel/Play": a descendant by the names on the way, or none.
    Transform* FindPath(std::string_view path) const;
    bool IsBelow(const Transform& ancestor) const;
    int SiblingIndex() const { return _siblingIndex; }
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    /// Below another object, or to the roots of its scene. Keeping the world placement changes the local one. An object
    /// cannot come below itself: that is refused and logged.
    void SetParent(Transform* parent, bool keepWorld = true);

    // The placement within the parent.
    const Vector3& LocalPosition() const { return _localPosition; }
    const Quaternion& LocalRotation() const { return _localRotation; }
    const Vector3& LocalScale() const { return _localScale; }
    Vector3 LocalEulerAngles() const;
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);
    void SetLocalEulerAngles(const Vector3& degrees);

    // The placement in the world.
    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 EulerAngles() const;
    Vector3 Scale() const;  ///< a negative one mirrors
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    void SetEulerAngles(const Vector3& degrees);
    void SetPositionAndRotation(const Vector3& position, const Quaternion& rotation);

    Vector3 Right() const;
    Vector3 Up() const;
    Vector3 Forward() const;
    void SetForward(const Vector3& direction);

    // Turning.
    void Rotate(const Vector3& axis, float degrees);  ///< about an axis of its own
    void RotateInWorld(const Vector3& axis, float degrees);
    void RotateAround(const Vector3& pivot, const Vector3& axis, float degrees);  ///< unused
    void LookAt(const Vector3& point);

    // Conversion between local and world space. Points get the whole transform, vectors rotation and scale, directions
    // only the rotation.
    const Matrix4x4& LocalToWorld() const;
    Matrix4x4 WorldToLocal() const;
    Vector3 PointToWorld(const Vector3& point) const;
    Vector3 PointToLocal(const Vector3& point) const;
    Vector3 VectorToWorld(const Vector3& vector) const;
    Vector3 VectorToLocal(const Vector3& vector) const;
    Vector3 DirectionToWorld(const Vector3& direction) const;
    Vector3 DirectionToLocal(const Vector3& direction) const;

    /// Takes over the local placement of another, without its children.
    virtual void CopyPlace(const Transform& source);

protected:
    /// Lets a RectTransform update its anchored position.
    virtual void OnLocalPositionWritten() {}
    virtual void OnParentChanging() {}
    virtual void OnParentChanged() {}
    virtual void OnSiblingsChanged() {}
    /// The object has become active, and the hooks of its components have run.
    virtual void OnActivated() {}
    void PlaceLocally(const Vector3& position);

private:
    friend class SceneObject;
    friend class Lifecycle;
    friend class MoveTracker;

    void Moved();
    std::vector<Transform*>* Siblings() const;
    void Detach();
    void AttachTo(Transform* parent, engine::Scene* scene);
    void Renumber(std::size_t first);
    void TakePlaceOf(Transform& former);

    Transform* _parent = nullptr;
    int _siblingIndex = 0;
    std::vector<Transform*> _children;
    Vector3 _localPosition;
    Quaternion _localRotation;
    Vector3 _localScale = Vector3::One;
    mutable Matrix4x4 _localToWorld;
    mutable bool _isStale = true;
    std::uint32_t _movedFor = ~0u;  ///< one bit for each tracker that has not been told yet
    std::uint32_t _followedBy = 0;
};

/// Collects those of its followed transforms that have moved since the last call, so that an index such as the physics'
/// updates only what changed.
class MoveTracker {
public:
    MoveTracker();
    ~MoveTracker();
    MoveTracker(const MoveTracker&) = delete;
    MoveTracker& operator=(const MoveTracker&) = delete;

    /// A followed transform counts as moved at first.
    void Follow(Transform& transform);
    void Unfollow(Transform& transform);
    std::vector<Ref<Transform>> Take();

private:
    friend class Transform;
    static void Tell(Transform& transform, std::uint32_t bits);

    std::uint32_t _bit;
    std::vector<Ref<Transform>> _moved;
};

}  // namespace engine
