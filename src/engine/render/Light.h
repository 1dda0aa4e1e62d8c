#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"

namespace engine {

/// A directional light along its object's +z, with shadows. The first working one is used.
class Light final : public Component {
public:
    engine::Color Color{1, 0.93f, 0.82f, 1};
    float Intensity = 1;
    bool CastsShadows = true;
    float ShadowStrength = 1;

    FIELDS(Light, Color, Intensity, CastsShadows, ShadowStrength)
};

/// The ambient light and fog of a scene. The first working one is used.
class Surroundings final : public Component {
public:
    Color SkyLight{0.87f, 0.87f, 0.97f, 1};     ///< from above
    Color GroundLight{0.95f, 0.80f, 0.70f, 1};  ///< thrown back from below
    float LightIntensity = 1;
    Color FogColor{0.95f, 0.93f, 0.90f, 1};
    float FogStart = 100;
    float FogEnd = 300;

    FIELDS(Surroundings, SkyLight, GroundLight, LightIntensity, FogColor, FogStart, FogEnd)
};

}  // namespace engine
