#pragma once

#include "engine/maths/Geometry.h"
#include "engine/scene/Transform.h"
#include "engine/ui/layout/LayoutParts.h"

#include <array>
#include <memory>
#include <vector>

namespace engine {

class DataValue;
struct UiNode;

/// A Transform with a rectangle. Its two anchors are fractions of the parent's rectangle: where they coincide the size
/// is fixed, and where they are apart it stretches with the parent.
///
///     size              = (AnchorMax - AnchorMin) x parent's size + SizeDelta
///     AnchoredPosition  = from the anchor point to the pivot
class RectTransform final : public Transform {
public:
    RectTransform();
    ~RectTransform() override;
    /// A new object with a rectangle, below another one.
    static RectTransform& New(std::string name, SceneObject& parent);

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    Vector2 SizeDelta() const { return _sizeDelta; }
    void SetAnchorMax(Vector2 anchor) { SetAnchors(_anchorMin, anchor); }
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 delta);

    /// The lower left and upper right corner, each from its anchor. Writing one leaves the other where it is.
    Vector2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
    Vector2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vector2::One - _pivot); }
    void SetOffsetMin(Vector2 offset) { SetOffsets(offset, OffsetMax()); }
    void SetOffsetMax(Vector2 offset) { SetOffsets(OffsetMin(), offset); }
    void SetOffsets(Vector2 min, Vector2 max);

    /// The area in its own space, where the pivot is the origin.
    engine::Rect Rect() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }
    Vector2 Size() const { return _size; }
    float Width() const { return _size.x; }
    float Height() const { return _size.y; }

    // Ways to write several of them at once.
    void SetAnchorsInPlace(Vector2 min, Vector2 max);  ///< its pivot stays where it is
    void SetSize(Vector2 size);                        ///< keeps the anchors
    void SetWidth(float width) { SetSize({width, _size.y}); }
    void SetHeight(float height) { SetSize({_size.x, height}); }
    void Fill(float margin = 0);                   ///< all of the parent but a margin
    void AttachToRight(float inset, float width);  ///< hangs on the parent's right edge
    /// Takes an area of the parent's, measured from its upper left corner; layout groups place with it.
    void PlaceFromUpperLeft(LayoutAxis axis, float position, float size);

    /// Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;
    /// What it covers in the parent's space, with its own turn and scale.
    Bounds BoundsInParent() const;

    void CopyPlace(const Transform& source) override;
    /// Takes the "rect" of a scene file; throws FormatError.
    void Read(const DataValue& rect);

    /// A scope that defers OnRectChanged while several rectangles are written, and calls it at the end, parents first.
    class Writing {
    public:
        Writing();
        ~Writing();
        Writing(const Writing&) = delete;
        Writing& operator=(const Writing&) = delete;
    };

    /// The UI system's cached data for this rectangle.
    UiNode& Node() const { return *_node; }
    /// Runs OnCanvasGroupChanged on and below this object.
    void TellCanvasGroupChanged();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnLocalPositionWritten() override;
    void OnParentChanging() override;
    void OnParentChanged() override;
    void OnSiblingsChanged() override;
    void OnActivated() override;

private:
    Vector2 AnchorPoint() const;
    void Recalculate();
    void Recalculate(std::vector<RectTransform*>& resized);
    void TellSize();
    void TellHierarchyChanged();
    void TellCanvasGroupChangedHere();

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition, _sizeDelta{100, 100};
    Vector2 _size{100, 100};
    Vector2 _placedPivot{0.5f, 0.5f};
    bool _hasNewSize = false;  ///< OnRectChanged is still to be called
    std::unique_ptr<UiNode> _node;
};

/// The area of a component's object, which must have one.
RectTransform& RectOf(const Component& component);

}  // namespace engine
