/*
 * Draws a frame of shade around a hole, with a soft band between the two. Each corner adds six
 * vertices, and each side then joins those of its corner to those of the next. The hole is worked
 * out anew at every fill from the focused area, the padding and the lerp, so tweening the lerp is
 * enough to animate it.
 */
#include "ui/controls/images/RectHoleImage.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace ui {

using engine::Vector2;
using Area = engine::Rect;

REGISTER_TYPE(RectHoleImage)

void RectHoleImage::SetFocusedRect(const Area& rect) {
    _rect = rect;
    MarkVerticesDirty();
}
void RectHoleImage::SetMargin(float margin) {
    _margin = margin;
    MarkVerticesDirty();
}
void RectHoleImage::SetPadding(float padding) {
    _padding = padding;
    MarkVerticesDirty();
}
void RectHoleImage::SetRectLerp(float lerp) {
    _rectLerp = lerp;
    MarkVerticesDirty();
}

engine::Tween RectHoleImage::DoLerpRect(float target, float duration) {
    return engine::Tweens::To<&RectHoleImage::RectLerp, &RectHoleImage::SetRectLerp>(*this, target, duration);
}

static Area Grown(const Area& rect, float by) {
    return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}
Area RectHoleImage::PaddingRect() const { return Grown(_rect, -_padding); }
Area RectHoleImage::MarnigRect() const { return Grown(_rect, _margin); }

void RectHoleImage::FillMesh(engine::MeshBuilder& mesh) {
    const Area image = Rect().Rect();
    const Area focus =
        Area::FromMinMax(Lerp(image.Min(), _rect.Min(), _rectLerp), Lerp(image.Max(), _rect.Max(), _rectLerp));
    // The padding is limited to half the size, or the hole would turn inside out: a focus of 100
    // by 40 with a padding of 30 uses 20, which leaves 60 by 0.
    const Area hole = Grown(focus, -std::min({_padding, focus.width / 2, focus.height / 2}));
    const Area edge = Grown(focus, _margin);

    const Area uv = GetOuterUvRect(true);
    for (const Vector2 part : Corners) {
        const Vector2 outer = edge.Min() + edge.Size() * part;
        // The shade samples a single pixel of the sprite; stretched this far, an area would blur with its neighbours.
        AddPoint(mesh, uv, image.Min() + image.Size() * part, {});
        // AddCorner repeats this position with another UV. The two can't share a vertex, since the
        // shade has one flat UV and the band a gradient.
        AddPoint(mesh, uv, outer, {});
        AddCorner(mesh, uv, part, outer, hole.Min() + hole.Size() * part);
    }
    for (int i = 0; i < 4; ++i) {
        const int from = 6 * i, to = 6 * ((i + 1) % 4);
        // Within a corner, 0 is the image's corner, 1 the end of the shade, and 2 to 5 come from
        // AddCorner. The bottom and top sides use the point at the hole's x, the other two the one
        // at its y. Each corner of the band is cut along its diagonal, and each half is drawn with
        // the side it adjoins.
        const int beside = i % 2 == 0 ? 3 : 4;
        mesh.AddTriangle(from, to, to + 1);
        mesh.AddTriangle(to + 1, from + 1, from);
        mesh.AddTriangle(from + 2, from + beside, from + 5);
        mesh.AddTriangle(to + 2, to + beside, to + 5);
        mesh.AddTriangle(from + beside, to + beside, to + 5);
        mesh.AddTriangle(to + 5, from + 5, from + beside);
    }
}

}  // namespace ui
