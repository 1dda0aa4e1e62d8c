#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class Mesh;
struct Shape;
class TriangleSet;

/// A shape for ray casts, overlap queries and collisions. Its dimensions are local, and scale with its object. It takes
/// part as soon as its object is active, even before its own Awake.
class Collider : public Component {
public:
    /// Shared. Without one it has default friction and bounce, and blocks sight.
    Asset<PhysicsMaterial> Material;

    /// A trigger doesn't collide: it marks a place, or reports contacts to OnTriggerEnter and OnTriggerLeave.
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger);

    /// The world-space bounding box; empty while disabled or inactive.
    engine::Bounds Bounds() const;
    /// The point itself when it is inside.
    Vector3 ClosestPoint(const Vector3& point) const;

    /// Its current shape in world space.
    virtual Shape WorldShape() const = 0;

protected:
    Collider() = default;
    ~Collider() override;
    void OnPresenceChanged() final;
    /// Call after changing a dimension.
    void Changed();

private:
    friend class ColliderIndex;
    bool _isTrigger = false;
    int _entry = -1;  ///< in the ColliderIndex; -1 while it is disabled or inactive

    FIELDS(Collider, Material, _isTrigger)
};

/// Without a size of its own it is as large as the mesh that its object shows.
class BoxCollider final : public Collider {
public:
    Vector3 Center() const { return Measure().Center; }
    Vector3 Size() const { return Measure().Size; }
    void SetCenter(const Vector3& center);
    void SetSize(const Vector3& size);
    Shape WorldShape() const override;

private:
    engine::Bounds Measure() const;

    Vector3 _center;
    Vector3 _size;

    FIELDS(BoxCollider, _center, _size)
};

class SphereCollider final : public Collider {
public:
    const Vector3& Center() const { return _center; }
    float Radius() const { return _radius; }
    void SetCenter(const Vector3& center);
    void SetRadius(float radius);
    Shape WorldShape() const override;

private:
    Vector3 _center;
    float _radius = 0.5f;

    FIELDS(SphereCollider, _center, _radius)
};

/// A cylinder with round ends.
class CapsuleCollider final : public Collider {
public:
    const Vector3& Center() const { return _center; }
    float Radius() const { return _radius; }
    float Height() const { return _height; }      ///< with both ends
    int Direction() const { return _direction; }  ///< 0, 1, 2: along x, y, z
    void SetCenter(const Vector3& center);
    void SetRadius(float radius);
    void SetHeight(float height);
    void SetDirection(int direction);
    Shape WorldShape() const override;

private:
    Vector3 _center;
    float _radius = 0.5f;
    float _height = 2;
    int _direction = 1;

    FIELDS(CapsuleCollider, _center, _radius, _height, _direction)
};

/// The triangles of a model: a one-sided surface without an inside or, as a solid, the model's convex hull.
class MeshCollider final : public Collider {
public:
    /// None: the mesh that the object shows.
    Ref<engine::Mesh> Mesh() const;
    void SetMesh(const Ref<engine::Mesh>& mesh);
    void SetSolid(bool isSolid);
    Shape WorldShape() const override;

private:
    Asset<engine::Mesh> _mesh;
    bool _isSolid = false;
    /// Read off the mesh when first needed.
    mutable std::shared_ptr<const TriangleSet> _triangles;

    FIELDS(MeshCollider, _mesh, _isSolid)
};

}  // namespace engine
