#include "engine/ui/ScreenPoint.h"

#include "engine/render/Camera.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Camera* camera) {
    // An overlay is seen from the front, wherever its plane stands.
    const Ray ray =
        camera ? camera->ScreenRay(screenPoint) : Ray{{screenPoint.x, screenPoint.y, -1e4f}, Vector3::Forward};
    const Matrix4x4& place = rect.LocalToWorld();
    const Vector3 right = place.Columns[0].XYZ(), up = place.Columns[1].XYZ();
    const Vector3 normal = Cross(right, up);
    // In units of the rectangle itself, which may be tiny or turned edge-on.
    const float area = normal.Length();
    if (!(area > 0)) return {};
    const float toward = Dot(normal, ray.Direction) / area;
    if (std::abs(toward) < 1e-5f) return {};
    const float distance = Dot(normal, place.Position() - ray.Origin) / area / toward;
    if (camera && distance < 0) return {};
    const Vector3 inPlane = ray.At(distance) - place.Position();
    // Right and up need not be perpendicular below a non-uniformly scaled parent.
    const float rr = Dot(right, right), uu = Dot(up, up), ru = Dot(right, up);
    const float r = Dot(inPlane, right), u = Dot(inPlane, up);
    const float determinant = rr * uu - ru * ru;
    return Vector2{(r * uu - u * ru) / determinant, (u * rr - r * ru) / determinant};
}

bool ContainsScreenPoint(const RectTransform& rect, Vector2 screenPoint, const Camera* camera) {
    const std::optional<Vector2> local = ScreenToLocal(rect, screenPoint, camera);
    return local && rect.Rect().Contains(*local);
}

}  // namespace engine
