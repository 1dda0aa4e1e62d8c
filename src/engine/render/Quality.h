#pragma once

#include "engine/data/EnumNames.h"

namespace engine {

enum class ShadowKind { None, Hard, All };
ENUM_NAMES(ShadowKind, None, Hard, All)
enum class ShadowResolution { Low, Medium, High, VeryHigh };
ENUM_NAMES(ShadowResolution, Low, Medium, High, VeryHigh)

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

/// Finds out whether a device is too slow for complete pictures, and has to draw them in a hurry: with rough edges.
class Haste {
public:
    explicit Haste(float tooLong) : _tooLong(tooLong) {}

    /// How long a picture took.
    void Took(float seconds);
    bool IsNeeded() const { return _isNeeded; }

private:
    float _tooLong;
    int _inARow = 0;  ///< pictures that speak for the other way
    bool _isNeeded = false;
};

}  // namespace engine
