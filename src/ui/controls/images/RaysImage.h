#pragma once

#include "engine/data/EnumNames.h"
#include "ui/controls/images/BaseSpriteImage.h"

namespace ui {

enum class RaysImageMode {
    Default,
    Muddy  ///< the rays run into each other
};
ENUM_NAMES(RaysImageMode, Default, Muddy)

/// Rays around a centre, like a sun's.
class RaysImage : public BaseSpriteImage {
public:
    RaysImageMode Mode() const { return _mode; }
    void SetMode(RaysImageMode mode);  ///< unused
    /// At least 2.
    int RaysCount() const { return _raysCount; }  ///< unused
    void SetRaysCount(int count);                 ///< unused
    /// The width of a ray's outer end.
    float RayWidth() const { return _rayWidth; }        ///< unused
    void SetRayWidth(float width);                      ///< unused
    float InnerRadius() const { return _innerRadius; }  ///< unused
    void SetInnerRadius(float radius);                  ///< unused
    float GetOuterRadius() const;

protected:
    void FillMesh(engine::MeshBuilder& mesh) override;

private:
    int _raysCount = 6;
    float _rayWidth = 10;
    float _innerRadius = 20;
    RaysImageMode _mode = RaysImageMode::Default;
    bool _fillCenter = false;

    FIELDS(RaysImage, _raysCount, _rayWidth, _innerRadius, _mode, _fillCenter)
};

}  // namespace ui
