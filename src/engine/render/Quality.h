#pragma once

namespace engine {

enum class ShadowKind { None, Hard, All };
enum class ShadowResolution { Low, Medium, High, VeryHigh };

/// What drawing may cost. Locations set their own values and put the old ones back.
struct RenderQuality {
    float ShadowDistance = 60;  ///< world units from the camera
    engine::ShadowResolution ShadowResolution = ShadowResolution::High;
    ShadowKind Shadows = ShadowKind::All;
    int AntiAliasing = 4;  ///< 0, 2, 4 or 8 samples for each pixel
    int VSync = 1;         ///< 0, 1 or 2 refreshes of the screen for each frame
    bool Fog = true;
    bool AmbientOcclusion = true;  ///< darkens corners and the ground below things
};

RenderQuality& Quality();

}  // namespace engine
