/*
 * Converts between world space and pixels and supplies the matrices for drawing. The pixel size
 * comes from the render target or else the screen, and through the aspect ratio it affects the
 * projection as well as both conversions. Those share one helper for the visible size at a depth,
 * which makes them inverses of each other, and picking rays are built from the same conversion.
 */
#include "engine/render/Camera.h"

#include "engine/data/Types.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <algorithm>

namespace engine {

REGISTER_TYPE(Camera)

Camera* Camera::Main() {
    // The first match wins when several working cameras are marked as main.
    auto cameras = FindAll<Camera>();
    auto main =
        std::ranges::find_if(cameras, [](const Camera* camera) { return camera->IsMain && camera->IsWorking(); });
    return main == cameras.end() ? nullptr : *main;
}

Vector2 Camera::PixelSize() const {
    if (Target) return {static_cast<float>(Target->Width()), static_cast<float>(Target->Height())};
    return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

float Camera::Aspect() const {
    Vector2 size = PixelSize();
    return size.x / size.y;
}

// `IsMain` is not copied, so the copy doesn't compete for being the main camera.
void Camera::CopyFrom(const Camera& other) {
    DrawOrder = other.DrawOrder;
    IsOrthographic = other.IsOrthographic;
    OrthographicSize = other.OrthographicSize;
    VerticalFov = other.VerticalFov;
    NearClip = other.NearClip;
    FarClip = other.FarClip;
    CullingMask = other.CullingMask;
    ClearMode = other.ClearMode;
    Background = other.Background;
    Target = other.Target;
    GetTransform().SetPositionAndRotation(other.GetTransform().Position(), other.GetTransform().Rotation());
}

void Camera::Render() { DrawCamera(*this, false); }

Matrix4x4 Camera::WorldToCamera() const {
    // Built without the object's scale, which therefore doesn't distort the view.
    return Matrix4x4::Place(GetTransform().Position(), GetTransform().Rotation()).Inverse();
}

Matrix4x4 Camera::Projection() const {
    float height = OrthographicSize, width = height * Aspect();
    if (IsOrthographic) return Matrix4x4::Orthographic(-width, width, -height, height, NearClip, FarClip);
    // A perspective projection is undefined for a near plane at 0, hence the minimum. The
    // orthographic one takes the value as it is.
    return Matrix4x4::Perspective(VerticalFov, Aspect(), std::max(NearClip, 0.01f), FarClip);
}

/// Half the width and height of what the camera sees at that depth.
static Vector2 HalfView(const Camera& camera, float depth) {
    // With a field of view of 90 degrees, half the height equals the depth. The orthographic size
    // is already half the height.
    float height =
        camera.IsOrthographic ? camera.OrthographicSize : depth * std::tan(camera.VerticalFov * (DegreesToRadians / 2));
    return {height * camera.Aspect(), height};
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    Vector3 local = GetTransform().Rotation().Inverse() * (point - GetTransform().Position());
    Vector2 half = HalfView(*this, local.z);
    if (half.x == 0 || half.y == 0) half = Vector2::One;  // in the camera's own plane the projection is undefined
    // With a half width of 10, a point 5 to the right lies at (0.5 + 1) / 2 = 0.75 of the width.
    // Behind a perspective camera the half size is negative and the pixel is mirrored, so callers
    // must check that z is positive.
    Vector2 pixel = (local.XY() / half + Vector2::One) / 2 * PixelSize();
    return {pixel.x, pixel.y, local.z};
}

Vector3 Camera::ScreenToWorld(Vector2 pixel, float depth) const {
    // Pixel (0, 0) is the lower left corner. The depth is measured along the view direction and
    // not as the distance to the point.
    Vector2 place = (pixel / PixelSize() * 2 - Vector2::One) * HalfView(*this, depth);
    return GetTransform().Position() + GetTransform().Rotation() * Vector3{place.x, place.y, depth};
}

Ray Camera::ScreenRay(Vector2 pixel) const {
    Vector3 forward = GetTransform().Rotation() * Vector3::Forward;
    Vector3 origin = ScreenToWorld(pixel, NearClip);
    // In perspective, two points on the same pixel, one unit of depth apart, give the direction.
    // The ray starts on the near plane, so hit distances count from there and not from the camera.
    return {origin, IsOrthographic ? forward : (ScreenToWorld(pixel, NearClip + 1) - origin).Normalized()};
}

}  // namespace engine
