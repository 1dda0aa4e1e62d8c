/*
 * Keeps rectangles in step with their anchors, pivots and parents. The setters write the stored
 * fields and call Recalculate, which derives the local position and size and descends into child
 * rectangles when their reference area has changed. Resized rectangles are collected first and
 * told afterwards through TellSize, which can mark a parent's layout group dirty and runs
 * OnRectChanged. Open Writing scopes share one depth counter and one list, so that the
 * notifications wait for the outermost scope to end. Hierarchy changes mark the canvas order and
 * the layout instead.
 */
#include "engine/ui/layout/RectTransform.h"

#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

RectTransform::RectTransform() : _node(std::make_unique<UiNode>()) {}
RectTransform::~RectTransform() = default;

RectTransform& RectTransform::New(std::string name, SceneObject& parent) {
    auto& rect = dynamic_cast<RectTransform&>(SceneObject::NewTemplate(std::move(name), true).GetTransform());
    rect.SetParent(&parent.GetTransform(), false);
    return rect;
}

// Setters.

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    _anchorMin = min;
    _anchorMax = max;
    Recalculate();
}

void RectTransform::SetPivot(Vector2 pivot) {
    _pivot = pivot;
    Recalculate();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    _anchoredPosition = position;
    Recalculate();
}

void RectTransform::SetSizeDelta(Vector2 delta) {
    _sizeDelta = delta;
    Recalculate();
}

// Solves the formulas of OffsetMin and OffsetMax for the stored fields. On one axis, offsets of 10
// and 110 with a pivot of 0.5 give a delta of 100 and a position of 10 + 50 = 60.
void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    _sizeDelta = max - min;
    _anchoredPosition = min + _sizeDelta * _pivot;
    Recalculate();
}

void RectTransform::SetAnchorsInPlace(Vector2 min, Vector2 max) {
    const Vector2 before = AnchorPoint();
    _anchorMin = min;
    _anchorMax = max;
    // The position makes up for the shift of the anchor point, so the pivot stays put. The size
    // delta is kept, so the size changes if the anchors' distance does.
    _anchoredPosition += before - AnchorPoint();
    Recalculate();
}

// Adds the missing difference to the delta, which works for any anchors: a stretched rectangle 200
// wide with delta 0 gets -50 to become 150 wide. It relies on _size being up to date.
void RectTransform::SetSize(Vector2 size) { SetSizeDelta(_sizeDelta + size - _size); }

void RectTransform::Fill(float margin) {
    _anchorMin = Vector2::Zero;
    _anchorMax = Vector2::One;
    SetOffsets(Vector2::One * margin, Vector2::One * -margin);
}

void RectTransform::AttachToRight(float inset, float width) {
    _anchorMin.x = _anchorMax.x = 1;
    _sizeDelta.x = width;
    // With an inset of 10, a width of 100 and a pivot of 0.5 this is -60, which puts the right
    // edge at -60 + 50 = -10.
    _anchoredPosition.x = -inset - width * (1 - _pivot.x);
    Recalculate();
}

void RectTransform::PlaceFromUpperLeft(LayoutAxis axis, float position, float size) {
    const int i = static_cast<int>(axis);
    const bool isDown = axis == LayoutAxis::Vertical;
    _anchorMin[i] = _anchorMax[i] = isDown ? 1 : 0;
    _sizeDelta[i] = size;
    // Vertical positions count downwards while y grows upwards, hence the anchor at 1 and the
    // negative sign. Position 20 and size 40 with a pivot of 0.5 give -40, so the top edge lies at
    // -20.
    _anchoredPosition[i] = isDown ? -position - size * (1 - _pivot.y) : position + size * _pivot.x;
    Recalculate();
}

// Places and sizes.

/// The parent's rectangle. A parent without a RectTransform counts as a point.
static Rect AreaOfParent(const Transform& transform) {
    auto* parent = dynamic_cast<const RectTransform*>(transform.Parent());
    return parent ? parent->Rect() : Rect{};
}

// The pivot picks the point between the two anchors, in the parent's space. For a parent 200 wide
// with its pivot at 0.5, anchors 0 and 1 and an own pivot of 0.5 give -100 + 200 * 0.5 = 0.
Vector2 RectTransform::AnchorPoint() const {
    const engine::Rect area = AreaOfParent(*this);
    return area.Min() + area.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

namespace {

// The references let a rectangle disappear before the outermost scope ends; the destructor skips
// those that are gone.
struct WritingState {
    int depth = 0;
    std::vector<Ref<RectTransform>> resized;
};
StaticState<WritingState> writing;

/// Exact comparison, so that layout errors can't accumulate.
bool Same(Vector2 a, Vector2 b) { return a.x == b.x && a.y == b.y; }

}  // namespace

RectTransform::Writing::Writing() { ++writing->depth; }
RectTransform::Writing::~Writing() {
    if (--writing->depth > 0) return;
    // The list is emptied before the hooks run, because they may resize rectangles or open a scope
    // of their own and so add to it.
    for (const auto& rect : std::exchange(writing->resized, {}))
        if (rect) rect->TellSize();
}

void RectTransform::Recalculate() {
    std::vector<RectTransform*> resized;
    Recalculate(resized);
    // All rectangles are updated before the first hook runs. Objects that a hook destroys keep their memory until the
    // end of the frame.
    if (writing->depth > 0)
        writing->resized.insert(writing->resized.end(), resized.begin(), resized.end());
    else
        for (RectTransform* rect : resized) rect->TellSize();
}

// Appends itself before descending, which puts parents ahead of their children in the list.
void RectTransform::Recalculate(std::vector<RectTransform*>& resized) {
    const Vector2 point = AnchorPoint() + _anchoredPosition;
    if (!Same(point, LocalPosition().XY())) PlaceLocally({point.x, point.y, LocalPosition().z});

    const Vector2 size = (_anchorMax - _anchorMin) * AreaOfParent(*this).Size() + _sizeDelta;
    const bool isResized = !Same(size, _size);
    if (isResized) {
        _size = size;
        _hasNewSize = true;
        resized.push_back(this);
    }
    // Children depend on this rectangle's size and on its pivot, the origin of their space. A mere
    // move leaves them as they are.
    if (!isResized && Same(_pivot, _placedPivot)) return;
    _placedPivot = _pivot;
    for (Transform* child : Children())
        if (auto* rect = dynamic_cast<RectTransform*>(child)) rect->Recalculate(resized);
}

void RectTransform::TellSize() {
    // The flag makes repeated entries for one rectangle count once. It stays set while the object
    // is inactive, so OnActivated can deliver the notification later.
    if (!_hasNewSize || IsDestroyed() || !Owner().IsActiveInHierarchy()) return;
    _hasNewSize = false;
    auto* parent = dynamic_cast<RectTransform*>(Parent());
    // A size that matches the node's PlacedSize doesn't make the parent's group lay out again.
    if (parent && parent->Node().LayoutGroup && !Same(_size, _node->PlacedSize)) Layout::MarkDirty(*parent);
    // Iterates over a copy, since a hook may change the object's component list.
    const std::vector<Component*> components(Owner().Components().begin(), Owner().Components().end());
    for (Component* component : components)
        if (component->IsAwake() && !component->IsDestroyed())
            Guarded("OnRectChanged", [component] { component->OnRectChanged(); });
}

// The reverse of the position step in Recalculate: it adapts the anchored position, so that the
// next recalculation arrives at the same place.
void RectTransform::OnLocalPositionWritten() { _anchoredPosition = LocalPosition().XY() - AnchorPoint(); }

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Vector2 min = Rect().Min(), max = Rect().Max();
    return {PointToWorld({min.x, min.y, 0}), PointToWorld({min.x, max.y, 0}), PointToWorld({max.x, max.y, 0}),
            PointToWorld({max.x, min.y, 0})};
}

Bounds RectTransform::BoundsInParent() const {
    const Vector2 min = Rect().Min(), max = Rect().Max();
    return Bounds::FromMinMax({min.x, min.y, 0}, {max.x, max.y, 0})
        .Transformed(Matrix4x4::Place(LocalPosition(), LocalRotation(), LocalScale()));
}

void RectTransform::CopyPlace(const Transform& source) {
    Transform::CopyPlace(source);
    if (auto* rect = dynamic_cast<const RectTransform*>(&source)) {
        _anchorMin = rect->_anchorMin;
        _anchorMax = rect->_anchorMax;
        // The placed pivot and the size are copied along, so that the next Recalculate doesn't
        // mistake them for changes.
        _pivot = _placedPivot = rect->_pivot;
        _anchoredPosition = rect->_anchoredPosition;
        _sizeDelta = rect->_sizeDelta;
        _size = rect->_size;
    } else {
        OnLocalPositionWritten();
    }
}

// The hierarchy.

void RectTransform::OnEnable() { TellHierarchyChanged(); }
void RectTransform::OnDisable() { TellHierarchyChanged(); }
void RectTransform::OnSiblingsChanged() { TellHierarchyChanged(); }
void RectTransform::OnParentChanging() { TellHierarchyChanged(); }
void RectTransform::OnParentChanged() {
    // The anchors now refer to another parent's area, so position and size have to be derived
    // anew.
    Recalculate();
    TellHierarchyChanged();
    if (Owner().IsActiveInHierarchy()) TellCanvasGroupChanged();
}

// Catches up on a size change that TellSize held back while the object was inactive.
void RectTransform::OnActivated() {
    TellSize();
    TellCanvasGroupChangedHere();
}

void RectTransform::TellHierarchyChanged() {
    CanvasContent::MarkOrder(*this);
    Layout::MarkDirty(*this);
}

void RectTransform::TellCanvasGroupChangedHere() {
    const std::vector<Component*> components(Owner().Components().begin(), Owner().Components().end());
    for (Component* component : components)
        if (component->IsAwake() && !component->IsDestroyed())
            Guarded("OnCanvasGroupChanged", [component] { component->OnCanvasGroupChanged(); });
}

void RectTransform::TellCanvasGroupChanged() {
    TellCanvasGroupChangedHere();
    // The copy keeps the loop valid if a hook changes the children. Inactive children are left out
    // together with what is below them.
    const std::vector<Transform*> children(Children().begin(), Children().end());
    for (Transform* child : children)
        if (auto* rect = dynamic_cast<RectTransform*>(child); rect && rect->Owner().IsActiveInHierarchy())
            rect->TellCanvasGroupChanged();
}

RectTransform& RectOf(const Component& component) {
    if (auto* rect = dynamic_cast<RectTransform*>(&component.GetTransform())) return *rect;
    throw InvalidCast("\"" + component.Owner().Path() + "\" has no rectangle.");
}

REGISTER_TYPE(RectTransform)

}  // namespace engine
