/*
 * Refits the camera when the screen's aspect ratio changes, which Update checks each time. Both
 * the field of view and the orthographic size are handled, and listeners hear of a new value after
 * the camera has it.
 */
#include "game/core/scene/GameCamera.h"

#include "engine/data/Types.h"
#include "engine/render/Screen.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

namespace {

float ScreenAspect() {
    return static_cast<float>(engine::Screen::Width()) / static_cast<float>(engine::Screen::Height());
}
/// Scales a field of view: multiplies the tangent of its half angle by `factor`.
float Widened(float degrees, float factor) {
    const float half = degrees / 2 * engine::DegreesToRadians;
    // The visible extent grows with the tangent, not with the angle: 90 degrees with factor 0.5
    // gives about 53.1, not 45.
    return 2 * std::atan(std::tan(half) * factor) * engine::RadiansToDegrees;
}

}  // namespace

void GameCamera::Awake() { Update(); }

void GameCamera::Update() {
    // Stores the new ratio and compares the old one. The initial 0 matches no screen, so the call
    // from Awake always fits the camera.
    if (std::exchange(_fittedAspect, ScreenAspect()) == ScreenAspect()) return;
    ApplyFov();
    ApplySize();
}

void GameCamera::ApplyFov() {
    if (ScreenAspect() > ReferenceScreenAspect()) return;
    Camera().VerticalFov = CalculateVerticalFov(_horizontalFov, Camera().Aspect());
    FovChanged(Camera().VerticalFov);
}

void GameCamera::ApplySize() {
    Camera().OrthographicSize = CalculateOrthographicSize(_orthographicSize);
    OrthographicSizeChanged(Camera().OrthographicSize);
}

void GameCamera::RecalculateHorizontalFov() {
    _horizontalFov = CalculateHorizontalFov(Camera().VerticalFov, Camera().Aspect());
}

float GameCamera::CalculateOrthographicSize(float baseSize) const {
    // The factor is at most 1. With a reference of 1080 x 1920 (0.5625) and a base of 960, a ratio
    // of 0.75 gives 960 * 0.5625 / 0.75 = 720, and wider screens get the same.
    return baseSize * std::min(1.0f, ReferenceScreenAspect() / std::min(ScreenAspect(), TabletAspect));
}

float GameCamera::CalculateVerticalFov(float horizontalFov, float aspect) { return Widened(horizontalFov, 1 / aspect); }
float GameCamera::CalculateHorizontalFov(float verticalFov, float aspect) { return Widened(verticalFov, aspect); }

REGISTER_TYPE(GameCamera)

}  // namespace game
