#pragma once

#include "engine/render/CanvasPainter.h"

#include <vector>

namespace engine {

class Canvas;
class Graphic;
class Mask;
class RectTransform;

/// The graphics of one canvas in painting order, and their batched geometry. Both are cached until something changes.
class CanvasContent {
public:
    /// Call when objects on the canvas are added, removed or reordered.
    static void MarkOrder(const RectTransform& changed);
    /// Call when a graphic on the canvas changes its look.
    static void MarkGeometry(const RectTransform& changed);
    /// Marks every canvas that has a graphic below the rectangle.
    static void MarkGeometryBelow(const RectTransform& changed);

    /// A group or mask, which applies to all its descendants.
    struct Group {
        RectTransform* Rect;
        int Above;  ///< index of the enclosing group; -1: none
        float Alpha = 1;
    };
    struct Clip {
        RectTransform* Rect;
        int Above;
    };
    struct Item {
        engine::Graphic* Graphic;
        int Group;
        int Clip;
    };
    const std::vector<Item>& Items(Canvas& canvas);
    const CanvasGeometry& Geometry(Canvas& canvas);

    /// False when a group or mask above the item blocks the touch.
    bool LetsTouchThrough(const Item& item, Vector2 screenPoint, const Camera* camera) const;

    /// Tracks a painted graphic's transform for moves.
    static void Follow(Graphic& graphic);
    static void Unfollow(Graphic& graphic);

    /// Counters since the start: how often a canvas was rebuilt, and how often a graphic's mesh was filled.
    struct Work {
        std::int64_t Pictures = 0;
        std::int64_t Meshes = 0;
    };
    static Work& WorkDone();

private:
    void Collect(RectTransform& rect, int group, int clip);
    void Rebuild(Canvas& canvas);
    void Paint(const Item& item);
    void ClipTo(int clip, std::uint32_t firstVertex, std::uint32_t firstIndex);

    std::vector<Item> _items;
    std::vector<Group> _groups;
    std::vector<Clip> _clips;
    CanvasGeometry _picture;
    bool _isOrderStale = true;
    bool _isGeometryStale = true;
};

}  // namespace engine
