#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/input/Pointer.h"
#include "engine/ui/controls/Control.h"

namespace engine {

class Scrollbar;

/// What happens to content beyond its edges.
enum class ScrollEdges {
    Elastic,  ///< springs back
    Free
};
ENUM_NAMES(ScrollEdges, Elastic, Free)

/// Scrolls content that is larger than its viewport. A flick continues with inertia; overscroll springs back unless the
/// edges are free.
class ScrollView : public Control, public IPotentialDrag, public IBeginDrag, public IDrag, public IEndDrag {
public:
    /// With the normalized position.
    Event<Vector2> Changed;

    RectTransform* Content() const;
    void SetContent(RectTransform* content);
    /// Its own rectangle, unless another is set.
    RectTransform& Viewport() const;

    bool IsHorizontal() const { return _horizontal; }
    void SetHorizontal(bool scrolls) { _horizontal = scrolls; }
    bool IsVertical() const { return _vertical; }
    void SetVertical(bool scrolls) { _vertical = scrolls; }
    void SetInertia(bool inertia) { _inertia = inertia; }
    ScrollEdges Edges() const { return _edges; }
    void SetEdges(ScrollEdges edges) { _edges = edges; }

    /// 0 is left and bottom, 1 right and top; 0 while all of the content fits.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    void StopMovement() { _velocity = {}; }
    Vector2 Velocity() const { return _velocity; }
    bool IsDragging() const { return _isDragging; }

    void OnPotentialDrag(PointerData& pointer) override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData& pointer) override;

protected:
    void Start() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Range {
        Vector2 Low, High;  ///< the anchored positions between which the content covers the viewport
    };
    Range PositionRange() const;
    void MoveTo(Vector2 position);
    void Report();
    void FollowBars();

    Ref<SceneObject> _content;
    Ref<SceneObject> _viewport;
    Ref<Scrollbar> _horizontalBar;
    Ref<Scrollbar> _verticalBar;
    bool _horizontal = true;
    bool _vertical = true;
    bool _inertia = true;
    ScrollEdges _edges = ScrollEdges::Elastic;

    Vector2 _velocity;  ///< units per second
    Vector2 _grip;      ///< from the finger to the content, when the drag began
    Vector2 _lastPosition;
    Vector2 _reported;
    bool _isDragging = false;

    FIELDS(ScrollView, _content, _viewport, _horizontalBar, _verticalBar, _horizontal, _vertical, _inertia, _edges)
};

}  // namespace engine
