#pragma once

#include "ui/controls/images/BaseSpriteImage.h"

namespace ui {

/// An area with round corners: each shows a quarter of the sprite, and the sprite's middle fills what lies between.
class RoundedRectImage : public BaseSpriteImage {  ///< unused
public:
    enum class Corner { LeftBottom, RightBottom, RightTop, LeftTop };

    /// Linked corners share one radius.
    bool IsCornersLinked() const { return _isCornersLinked; }  ///< unused
    void SetCornersLinked(bool linked);
    void SetRadius(float radius);
    /// Takes effect once the corners are unlinked.
    void SetRadius(Corner corner, float radius);
    float GetRadius(Corner corner) const;

protected:
    void FillMesh(engine::MeshBuilder& mesh) override;

private:
    bool _isCornersLinked = true;
    float _radius = 40;
    float _leftBottomRadius = 40;
    float _rightBottomRadius = 40;
    float _rigthTopRadius = 40;
    float _leftTopRadius = 40;

    FIELDS(RoundedRectImage, _isCornersLinked, _radius, _leftBottomRadius, _rightBottomRadius, _rigthTopRadius,
           _leftTopRadius)
};

}  // namespace ui
