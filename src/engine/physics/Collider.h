#pragma once

#include "engine/core/Geometry.h"
#include "engine/data/FieldMacros.h"
#include "engine/physics/PhysicsMaterial.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class Mesh;
struct Shape;
class TriangleSet;

/// A body that rays hit, areas overlap and falling things land on. It stands where its object stands, and its measures,
/// which are those of its object's own space, grow with the object. It counts from the moment its object is active,
/// even before its own Awake.
class Collider : public Component {
public:
    /// Shared with others. None rubs and bounces like a new material, but blocks sight.
    Asset<PhysicsMaterial> Material;

    /// A trigger holds nothing up: it marks a place, or tells OnTriggerEnter and OnTriggerLeave who is in it.
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger);

    /// The world box around it; empty while it is switched off or inactive.
    engine::Bounds Bounds() const;
    /// The point itself when it is inside.
    Vector3 ClosestPoint(const Vector3& point) const;

    /// Its body as it stands now.
    virtual Shape WorldShape() const = 0;

protected:
    Collider() = default;
    ~Collider() override;
    void OnPresenceChanged() final;
    /// To be called after a measure was written.
    void Changed();

private:
    friend class ColliderIndex;
    bool _isTrigger = false;
    int _entry = -1;  ///< in the ColliderIndex; none while it doesn't count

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

/// The triangles of a model. Only their fronts count, and there is nothing inside, unless it is a solid: that is all
/// that a cloth pulled tight around the model would enclose.
class MeshCollider final : public Collider {
public:
    /// None: the mesh that the object shows.
    Ref<engine::Mesh> Mesh() const;
    bool IsSolid() const { return _isSolid; }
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
