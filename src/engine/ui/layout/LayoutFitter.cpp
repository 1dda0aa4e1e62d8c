/*
 * Sizes an object to its measured content, or to cover its parent at a fixed ratio. An enabled
 * fitter is registered in its object's UiNode; the setters store values and mark the layout dirty,
 * while the size itself is written in Fit.
 */
#include "engine/ui/layout/LayoutFitter.h"

#include "engine/data/Types.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>

namespace engine {

void LayoutFitter::Changed() { Layout::MarkDirty(Rect()); }

void LayoutFitter::OnEnable() {
    Rect().Node().LayoutFitter = this;
    Changed();
}

void LayoutFitter::OnDisable() { Rect().Node().LayoutFitter = nullptr; }

void SizeFitter::SetRules(Rule width, Rule height) {
    _width = width;
    _height = height;
    Changed();
}

void SizeFitter::Fit(LayoutAxis axis) {
    const Rule rule = axis == LayoutAxis::Horizontal ? _width : _height;
    if (rule == Rule::Free) return;
    const LayoutSizes wish = Rect().Node().MeasuredSizes[static_cast<int>(axis)];
    // An unset wish of -1 becomes 0, so the size can't turn negative.
    const float size = std::max(rule == Rule::Minimum ? wish.Minimum : wish.Preferred, 0.0f);
    Vector2 whole = Rect().Size();
    whole[static_cast<int>(axis)] = size;
    Rect().SetSize(whole);
}

void AspectFitter::SetRatio(float ratio) {
    _ratio = ratio;
    Changed();
}

void AspectFitter::Fit(LayoutAxis) {
    auto* parent = dynamic_cast<RectTransform*>(GetTransform().Parent());
    // The negated comparison also turns away NaN, besides zero and negative ratios.
    if (!parent || !(_ratio > 0)) return;
    const Vector2 area = parent->Size();
    // The larger height covers both directions: a 200 x 100 parent with ratio 1 gives max(100,
    // 200) = 200, so the object becomes 200 x 200 and reaches 50 beyond the top and the bottom.
    const float height = std::max(area.y, area.x / _ratio);
    const Vector2 beyond = (Vector2{height * _ratio, height} - area) / 2;
    // Stretched on all sides, so that it is notified when the parent's size changes.
    RectTransform::Writing writing;
    Rect().SetAnchors(Vector2::Zero, Vector2::One);
    Rect().SetOffsets(-beyond, beyond);
}

void AspectFitter::OnRectChanged() { Changed(); }

REGISTER_TYPE(SizeFitter)
REGISTER_TYPE(AspectFitter)

}  // namespace engine
