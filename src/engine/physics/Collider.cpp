/*
 * Turns each collider's local dimensions and its object's transform into a world-space Shape, and
 * tells ColliderIndex when they change. The setters store a value and call Changed(), which only
 * notes the collider in the index. WorldShape() runs later, when the index applies its changes, or
 * at once through Bounds() and ClosestPoint(). Mesh colliders also hold a triangle set that
 * colliders with the same mesh share; SetMesh() and SetSolid() drop it, so that the next
 * WorldShape() fetches a fitting one.
 */
#include "engine/physics/Collider.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/physics/ColliderIndex.h"
#include "engine/physics/TriggerContacts.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Base class.

Collider::~Collider() = default;

void Collider::OnPresenceChanged() {
    ColliderIndex::Changed(*this);
    // Contacts are ended here only once HasEnded() holds; for a collider that is just switched
    // off, only the index is updated.
    if (HasEnded()) EndContactsOf(*this);
}
void Collider::Changed() { ColliderIndex::Changed(*this); }

void Collider::SetTrigger(bool isTrigger) {
    _isTrigger = isTrigger;
    Changed();
}

Bounds Collider::Bounds() const {
    if (!IsWorking()) return {};
    const BoxTree::Box box = WorldShape().Around();
    return engine::Bounds::FromMinMax(box.Min, box.Max);
}

Vector3 Collider::ClosestPoint(const Vector3& point) const { return WorldShape().ClosestPoint(point); }

// Collider types.

static Vector3 Sizes(const Transform& transform) {
    // Mirrored objects have negative scales, but extents and radii must not be: (-2, 1, 1) gives
    // (2, 1, 1).
    const Vector3 scale = transform.Scale();
    return {std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)};
}

Bounds BoxCollider::Measure() const {
    // A zero _size stands for "not set": the box then takes the mesh's size, and _center is an
    // offset from the mesh's own centre. Without a mesh it is a unit cube.
    if (_size != Vector3::Zero) return {_center, _size};
    const auto* filter = Get<MeshFilter>();
    if (!filter || !filter->SharedMesh) return {_center, Vector3::One};
    const engine::Bounds& mesh = filter->SharedMesh->Bounds();
    return {_center + mesh.Center, mesh.Size};
}

Shape BoxCollider::WorldShape() const {
    const Transform& transform = GetTransform();
    const engine::Bounds box = Measure();
    const Vector3 half{std::abs(box.Size.x) / 2, std::abs(box.Size.y) / 2, std::abs(box.Size.z) / 2};
    return Shape::Box(transform.PointToWorld(box.Center), half * Sizes(transform), transform.Rotation());
}

void BoxCollider::SetCenter(const Vector3& center) {
    // Fixes the measured size before the centre changes. While _size is zero, Measure() adds the
    // mesh's centre, so Center() would not return the value set here.
    _size = Measure().Size;
    _center = center;
    Changed();
}
void BoxCollider::SetSize(const Vector3& size) {
    // Must be read before _size is set, because from then on Measure() leaves out the mesh's
    // centre and the box would jump.
    _center = Measure().Center;
    _size = size;
    Changed();
}

Shape SphereCollider::WorldShape() const {
    const Vector3 sizes = Sizes(GetTransform());
    // A ball stays round under uneven scale by taking the largest one: radius 0.5 at scale (1, 3,
    // 2) becomes 1.5.
    return Shape::Ball(GetTransform().PointToWorld(_center), _radius * std::max({sizes.x, sizes.y, sizes.z}));
}

void SphereCollider::SetCenter(const Vector3& center) {
    _center = center;
    Changed();
}
void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    Changed();
}

Shape CapsuleCollider::WorldShape() const {
    const Vector3 sizes = Sizes(GetTransform());
    // The two axes across the capsule, wrapped around: direction 1 looks at 2 and 0.
    const float radius = _radius * std::max(sizes[(_direction + 1) % 3], sizes[(_direction + 2) % 3]);
    Vector3 halfLine;
    // Half the straight part, without the round ends: height 2 and radius 0.5 at scale 1 leave
    // 0.5. A height below two radii gives 0, which is a ball.
    halfLine[_direction] = std::max(_height * sizes[_direction] / 2 - radius, 0.0f);
    return Shape::Capsule(GetTransform().PointToWorld(_center), GetTransform().DirectionToWorld(halfLine), radius);
}

void CapsuleCollider::SetCenter(const Vector3& center) {
    _center = center;
    Changed();
}
void CapsuleCollider::SetRadius(float radius) {
    _radius = radius;
    Changed();
}
void CapsuleCollider::SetHeight(float height) {
    _height = height;
    Changed();
}
void CapsuleCollider::SetDirection(int direction) {
    // WorldShape() uses the direction as an index into vectors.
    _direction = std::clamp(direction, 0, 2);
    Changed();
}

// Meshes.

namespace {

using SharedTriangles = std::shared_ptr<const TriangleSet>;

/// The triangles of a mesh and of its convex hull, shared by all colliders that use the mesh.
SharedTriangles TrianglesOf(const Mesh& mesh, bool asHull) {
    // Weak, so a set is freed with its last user and built again on the next request. The hull and
    // the plain triangles of one mesh have separate keys.
    static StaticState<std::map<std::pair<std::int32_t, bool>, std::weak_ptr<const TriangleSet>>> known;
    auto& shared = (*known)[{mesh.Id(), asHull}];
    if (SharedTriangles present = shared.lock()) return present;
    std::vector<std::uint32_t> corners;
    for (int submesh = 0; submesh < mesh.SubmeshCount(); ++submesh) {
        const auto more = mesh.Triangles(submesh);
        corners.insert(corners.end(), more.begin(), more.end());
    }
    const SharedTriangles made = std::make_shared<const TriangleSet>(asHull ? TriangleSet::HullOf(mesh.Vertices())
                                                                            : TriangleSet(mesh.Vertices(), corners));
    shared = made;
    return made;
}

}  // namespace

Ref<Mesh> MeshCollider::Mesh() const {
    if (_mesh) return _mesh;
    const auto* shown = Get<MeshFilter>();
    return shown ? shown->SharedMesh : nullptr;
}

Shape MeshCollider::WorldShape() const {
    // Kept until SetMesh() or SetSolid() resets it. Without a mesh an empty set stands in, since
    // the shapes below need one.
    if (!_triangles) {
        const Ref<engine::Mesh> mesh = Mesh();
        _triangles = mesh ? TrianglesOf(*mesh, _isSolid) : std::make_shared<const TriangleSet>();
    }
    const Matrix4x4& place = GetTransform().LocalToWorld();
    return _isSolid ? Shape::Hull(*_triangles, place) : Shape::Surface(*_triangles, place);
}

void MeshCollider::SetMesh(const Ref<engine::Mesh>& mesh) {
    _mesh = mesh;
    _triangles.reset();
    Changed();
}
void MeshCollider::SetSolid(bool isSolid) {
    _isSolid = isSolid;
    _triangles.reset();
    Changed();
}

REGISTER_TYPE(PhysicsMaterial)
REGISTER_TYPE(BoxCollider)
REGISTER_TYPE(SphereCollider)
REGISTER_TYPE(CapsuleCollider)
REGISTER_TYPE(MeshCollider)

}  // namespace engine
