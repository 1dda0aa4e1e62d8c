#pragma once

#include "engine/core/Event.h"
#include "engine/data/TypeList.h"
#include "engine/render/Camera.h"
#include "framework/config/Singleton.h"

namespace game {

/// Adapts its camera to the screen's aspect ratio: a narrower screen keeps the reference width, and a wider one doesn't
/// zoom out.
class GameCamera final : public framework::Singleton<GameCamera> {
public:
    static constexpr bool OnePerObject = true;
    /// Wider screens show more at the sides. Cropped to the reference width, the view would be a close-up.
    static constexpr float TabletAspect = 0.75f;
    using Companions = engine::TypeList<engine::Camera>;

    engine::Event<float> FovChanged;
    engine::Event<float> OrthographicSizeChanged;

    engine::Camera& Camera() const { return *Get<engine::Camera>(); }
    float ReferenceScreenAspect() const { return _referenceWidth / _referenceHeight; }

    void ApplyFov();
    void ApplySize();
    /// Takes the camera's current horizontal field of view as the one to keep on narrow screens.
    void RecalculateHorizontalFov();  ///< unused
    /// The orthographic size for this screen that corresponds to `baseSize` on the reference screen.
    float CalculateOrthographicSize(float baseSize) const;

    // Convert between horizontal and vertical field of view, in degrees. `aspect` is width / height.
    static float CalculateVerticalFov(float horizontalFov, float aspect);
    static float CalculateHorizontalFov(float verticalFov, float aspect);

protected:
    void Awake() override;
    void Update() override;

private:
    float _referenceWidth = 1080, _referenceHeight = 1920;
    float _horizontalFov = 35.9834f;
    float _orthographicSize = 960;

    float _fittedAspect = 0;  ///< the screen's, when the camera was last adapted

    FIELDS(GameCamera, _referenceWidth, _referenceHeight, _horizontalFov, _orthographicSize)
};

}  // namespace game
