#pragma once

#include "engine/tween/Tween.h"
#include "ui/controls/images/BaseSpriteImage.h"

namespace ui {

/// A shade with a rectangular hole that shows the player where to look. The edge of the hole runs from the sprite's rim
/// to its centre: a round gradient makes it soft.
class RectHoleImage : public BaseSpriteImage {
public:
    /// The area to highlight, in this image's local space.
    const engine::Rect& FocusedRect() const { return _rect; }
    void SetFocusedRect(const engine::Rect& rect);
    /// The width of the soft edge, outside the hole.
    float Margin() const { return _margin; }
    void SetMargin(float margin);
    /// How much smaller the hole is than the focused area, on each side.
    float Padding() const { return _padding; }
    void SetPadding(float padding);
    /// 0: the hole is as large as the image; 1: it is at the focused area.
    float RectLerp() const { return _rectLerp; }
    void SetRectLerp(float lerp);
    engine::Tween DoLerpRect(float target, float duration);

    engine::Rect PaddingRect() const;  ///< unused
    engine::Rect MarnigRect() const;

protected:
    void FillMesh(engine::MeshBuilder& mesh) override;

private:
    engine::Rect _rect;
    float _margin = 100;
    float _padding = 0;
    float _rectLerp = 1;

    FIELDS(RectHoleImage, _margin, _padding, _rectLerp)
};

}  // namespace ui
