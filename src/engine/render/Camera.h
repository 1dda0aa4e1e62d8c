#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Texture.h"
#include "engine/maths/Color.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"
#include "engine/scene/Layer.h"
#include "engine/scene/LayerMask.h"

namespace engine {

/// What a camera clears before it draws.
enum class ClearMode { SolidColor, DepthOnly, Nothing };
ENUM_NAMES(ClearMode, SolidColor, DepthOnly, Nothing)

/// Looks along its object's +z and renders to the screen or into a texture. Screen points are pixels from the target's
/// lower left corner. Everything but Render also works on disabled cameras and inactive objects.
class Camera final : public Component {
public:
    static constexpr bool OnePerObject = true;

    int DrawOrder = 0;  ///< lower ones first
    bool IsMain = false;
    bool IsOrthographic = false;
    float OrthographicSize = 5;  ///< half the visible height
    float VerticalFov = 60;      ///< degrees, in perspective
    float NearClip = 0.3f;       ///< may be negative for an orthographic camera, which then also sees what is behind it
    float FarClip = 1000;
    LayerMask CullingMask;  ///< the layers that it sees
    engine::ClearMode ClearMode = engine::ClearMode::SolidColor;
    Color Background = Color::Black;
    Asset<RenderTexture> Target;  ///< none: the screen

    /// Raised directly before and after this camera renders, to change global settings for it alone.
    Event<Camera&> BeforeRender;
    Event<Camera&> AfterRender;

    /// The first working camera that is marked as main, or none.
    static Camera* Main();

    /// Width / height of what it draws to.
    float Aspect() const;

    /// Takes over all settings and the placement.
    void CopyFrom(const Camera& other);
    /// Draws now, into its target, whether it is working or not. Canvases of other cameras don't show.
    void Render();

    /// x and y in pixels; z is the distance along the view, negative behind the camera.
    Vector3 WorldToScreen(const Vector3& point) const;
    /// The inverse of WorldToScreen. At depth 0 the point lies in the camera's own plane.
    Vector3 ScreenToWorld(Vector2 pixel, float depth) const;
    /// From the near plane into the view.
    Ray ScreenRay(Vector2 pixel) const;

    Vector2 PixelSize() const;
    Matrix4x4 WorldToCamera() const;
    Matrix4x4 Projection() const;

private:
    FIELDS(Camera, DrawOrder, IsMain, IsOrthographic, OrthographicSize, VerticalFov, NearClip, FarClip, CullingMask,
           ClearMode, Background, Target)
};

}  // namespace engine
