#include "framework/extensions/ScreenSpace.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"

namespace framework {

float ScreenToWorldScale(const engine::Camera* camera) {
    if (!camera) camera = engine::Camera::Main();
    return camera ? 2 * camera->OrthographicSize / static_cast<float>(engine::Screen::Height()) : 0;
}

engine::Vector3 WorldSpaceToCanvasSpace(const engine::Camera& camera, const engine::Canvas& canvas,
                                        const engine::Vector3& point) {
    auto local = engine::ScreenToLocal(canvas.Rect(), camera.WorldToScreen(point).XY(), canvas.WorldCamera());
    return local ? engine::Vector3{local->x, local->y, 0} : engine::Vector3::Zero;
}

engine::Vector2 PullAtEdge(engine::Vector2 screenPoint, float edge) {
    const auto pull = [edge](float position) {
        if (position <= edge) return -edge / position;
        return position >= 1 - edge ? edge / (1 - position) : 0;
    };
    return {pull(engine::Clamp01(screenPoint.x / static_cast<float>(engine::Screen::Width()))),
            pull(engine::Clamp01(screenPoint.y / static_cast<float>(engine::Screen::Height())))};
}

}  // namespace framework
