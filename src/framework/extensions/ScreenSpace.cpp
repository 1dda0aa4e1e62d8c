#include "framework/extensions/ScreenSpace.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"

namespace framework {

using engine::Vector2;

Vector2 ScreenCenter() {
    return Vector2{static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height())} / 2;
}

float ScreenToWorldScale(const engine::Camera* camera) {
    if (!camera) camera = engine::Camera::Main();
    return camera ? 2 * camera->OrthographicSize / static_cast<float>(engine::Screen::Height()) : 0;
}

engine::Vector3 WorldSpaceToCanvasSpace(const engine::Camera& camera, const engine::Canvas& canvas,
                                        const engine::Vector3& point) {
    auto local = engine::ScreenToLocal(canvas.Rect(), camera.WorldToScreen(point).XY(), canvas.WorldCamera());
    return local ? engine::Vector3{local->x, local->y, 0} : engine::Vector3::Zero;
}

engine::Rect BoundsToScreenRect(const engine::Camera& camera, const engine::Bounds& bounds) {
    const Vector2 upperLeft = camera.WorldToScreen({bounds.Min().x, bounds.Max().y, 0}).XY();
    const Vector2 lowerRight = camera.WorldToScreen({bounds.Max().x, bounds.Min().y, 0}).XY();
    return {upperLeft.x, static_cast<float>(engine::Screen::Height()) - upperLeft.y, lowerRight.x - upperLeft.x,
            upperLeft.y - lowerRight.y};
}

Vector2 PullAtEdge(Vector2 screenPoint, float edge) {
    const auto pull = [edge](float position) {
        if (position <= edge) return -edge / position;
        return position >= 1 - edge ? edge / (1 - position) : 0;
    };
    return {pull(engine::Clamp01(screenPoint.x / static_cast<float>(engine::Screen::Width()))),
            pull(engine::Clamp01(screenPoint.y / static_cast<float>(engine::Screen::Height())))};
}

}  // namespace framework
