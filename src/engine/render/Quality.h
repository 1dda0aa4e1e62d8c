#pragma once

#include "engine/data/EnumNames.h"

namespace engine {

enum class ShadowKind { None, Hard, All };
ENUM_NAMES(ShadowKind, None, Hard, All)
enum class ShadowResolution { Low, Medium, High, VeryHigh };
ENUM_NAMES(ShadowResolution, Low, Medium, High, VeryHigh)

/// Render quality settings. Locations set their own values and restore the old ones.
struct RenderQuality {
    float ShadowDistance = 60;  ///< world units from the camera
    engine::ShadowResolution ShadowResolution = ShadowResolution::High;
    ShadowKind Shadows = ShadowKind::All;
    int AntiAliasing = 4;  ///< MSAA samples per pixel: 0, 2, 4 or 8
    int VSync = 1;         ///< 0, 1 or 2 refreshes of the screen for each frame
    bool Fog = true;
    bool AmbientOcclusion = true;  ///< darkens corners and contact areas
};

RenderQuality& Quality();

/// Detects a device that is too slow for full quality, and must draw moving frames without anti-aliasing.
class AdaptiveQuality {
public:
    explicit AdaptiveQuality(float tooLong) : _tooLong(tooLong) {}

    /// Reports how long a frame took to render.
    void Took(float seconds);
    bool IsNeeded() const { return _isNeeded; }

private:
    float _tooLong;
    int _inARow = 0;  ///< frames in a row that favour the other mode
    bool _isNeeded = false;
};

}  // namespace engine
