/*
 * Box and plane queries built on component-wise minima and maxima. A box is stored as centre and
 * size, so the overlap tests first derive its corners, and growing it rebuilds it from the merged
 * corners. Sizes must not be negative, or the two corners would trade places.
 */
#include "engine/maths/Geometry.h"

namespace engine {

bool Bounds::Contains(const Vector3& point) const {
    Vector3 min = Min(), max = Max();
    return point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y && point.z >= min.z &&
           point.z <= max.z;
}

bool Bounds::Intersects(const Bounds& other) const {
    Vector3 min = Min(), max = Max(), otherMin = other.Min(), otherMax = other.Max();
    return min.x <= otherMax.x && otherMin.x <= max.x && min.y <= otherMax.y && otherMin.y <= max.y &&
           min.z <= otherMax.z && otherMin.z <= max.z;
}

float Bounds::IntersectionVolume(const Bounds& other) const {
    Vector3 size = engine::Min(Max(), other.Max()) - engine::Max(Min(), other.Min());
    // A negative component is a gap on that axis. Testing all three keeps two gaps from
    // multiplying into a positive volume.
    return size.x > 0 && size.y > 0 && size.z > 0 ? size.x * size.y * size.z : 0;
}

Vector3 Bounds::ClosestPoint(const Vector3& point) const { return engine::Min(engine::Max(point, Min()), Max()); }

void Bounds::Encapsulate(const Vector3& point) {
    *this = FromMinMax(engine::Min(Min(), point), engine::Max(Max(), point));
}

void Bounds::Encapsulate(const Bounds& other) {
    *this = FromMinMax(engine::Min(Min(), other.Min()), engine::Max(Max(), other.Max()));
}

void Bounds::Join(const Bounds& other) {
    if (Size == Vector3::Zero)
        *this = other;
    else if (other.Size != Vector3::Zero)
        Encapsulate(other);
}

Bounds Bounds::Transformed(const Matrix4x4& matrix) const {
    Vector3 x = matrix.Vector({Size.x, 0, 0}), y = matrix.Vector({0, Size.y, 0}), z = matrix.Vector({0, 0, Size.z});
    // Summing the absolute edges gives the new extent: a 2 x 1 x 1 box turned 45 degrees about z
    // becomes 1.41 + 0.71 = 2.12 wide.
    return {matrix.Point(Center), engine::Max(x, -x) + engine::Max(y, -y) + engine::Max(z, -z)};
}

Plane Plane::Through(const Vector3& point, const Vector3& normal) {
    Vector3 unit = normal.Normalized();
    return {unit, -Dot(unit, point)};
}

Plane::Meeting Plane::Raycast(const Ray& ray) const {
    float approach = Dot(Normal, ray.Direction);
    // A ray that lies in the plane counts as parallel too.
    if (std::abs(approach) < 1e-6f) return {false, 0};
    float distance = -SignedDistance(ray.Origin) / approach;
    return {distance >= 0, distance};
}

}  // namespace engine
