/*
 * Compares the widths of the element and its target area on every Update, and sets the element's
 * local scale to their ratio when either has changed.
 */
#include "ui/animation/UIScaleFitter.h"

#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(UIScaleFitter)

engine::RectTransform* UIScaleFitter::TargetArea() const {
    return _targetArea ? _targetArea.Get() : dynamic_cast<engine::RectTransform*>(GetTransform().Parent());
}

void UIScaleFitter::Update() {
    auto* target = TargetArea();
    if (target && (target->Width() != _lastTargetWidth || RectOf(*this).Width() != _lastSelfWidth)) UpdateLayout();
}

void UIScaleFitter::UpdateLayout() {
    auto* target = TargetArea();
    if (!target) return;
    _lastTargetWidth = target->Width();
    _lastSelfWidth = RectOf(*this).Width();
    // A target 300 wide over an element 200 wide gives 1.5; an element without width gets 1
    // instead of a division by zero.
    float scale = _lastSelfWidth > 0 ? _lastTargetWidth / _lastSelfWidth : 1;
    GetTransform().SetLocalScale(engine::Vector3::One * scale);
}

}  // namespace ui
