/*
 * Turns the tree below a canvas into a flat list of graphics, and that list into one world-space
 * mesh with batches. Changes only set stale flags; the work is done when Items or Geometry is next
 * called. Order and geometry have separate flags, so a new colour or a move doesn't cause the tree
 * to be walked again. Groups and masks become index-linked lists beside the items, used for
 * fading, clipping and touches. Moves of graphics are collected by a tracker shared by all
 * canvases.
 */
#include "engine/ui/CanvasContent.h"

#include "engine/core/StaticState.h"
#include "engine/images/Texture.h"
#include "engine/materials/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/UiNode.h"

#include <array>
#include <memory>

namespace engine {

namespace {

struct ContentState {
    CanvasContent::Work work;
    std::unique_ptr<MoveTracker> moves;  ///< of all that is painted on canvases
};
StaticState<ContentState> painting;

/// Calls f with every canvas on the way up from a rectangle, up to the one that is painted alone.
template <class F>
void ForCanvasesAbove(const RectTransform& rect, F&& f) {
    // Continues to the topmost transform, so canvases above one that is painted alone are visited
    // too. Transforms that aren't rectangles are passed over.
    for (const Transform* at = &rect; at; at = at->Parent())
        if (auto* above = dynamic_cast<const RectTransform*>(at); above && above->Node().Canvas)
            f(above->Node().Canvas->Content());
}

}  // namespace

CanvasContent::Work& CanvasContent::WorkDone() { return painting->work; }

void CanvasContent::MarkOrder(const RectTransform& changed) {
    // A new order also makes the geometry stale, since that is built from the items.
    ForCanvasesAbove(changed, [](CanvasContent& content) { content._isOrderStale = content._isGeometryStale = true; });
}

void CanvasContent::MarkGeometry(const RectTransform& changed) {
    ForCanvasesAbove(changed, [](CanvasContent& content) { content._isGeometryStale = true; });
}

void CanvasContent::MarkGeometryBelow(const RectTransform& changed) {
    MarkGeometry(changed);
    // The walk upwards misses canvases inside the rectangle. Only those painted alone matter here,
    // as the others are part of a parent's picture.
    for (Canvas* canvas : Canvas::InPaintingOrder())
        if (canvas->Rect().IsBelow(changed)) canvas->Content()._isGeometryStale = true;
}

// Painting order.

void CanvasContent::Collect(RectTransform& rect, int group, int clip) {
    // Adds a rectangle before its children, so that children are painted over it. Group and clip
    // are passed by value, so what one child sets never reaches its siblings. Indices are used
    // because the lists may reallocate while they grow: an outermost group gets index 0 and Above
    // -1, one nested in it index 1 and Above 0.
    const UiNode& node = rect.Node();
    if (node.CanvasGroups > 0) {
        _groups.push_back({&rect, group});
        group = static_cast<int>(_groups.size()) - 1;
    }
    if (node.Graphic) _items.push_back({node.Graphic, group, clip});
    // Comes after the graphic, so a mask clips its descendants but not its own graphic. A group
    // comes before it and does apply to its own graphic.
    if (node.Mask) {
        _clips.push_back({&rect, clip});
        clip = static_cast<int>(_clips.size()) - 1;
    }
    for (Transform* child : rect.Children()) {
        auto* below = dynamic_cast<RectTransform*>(child);
        if (!below || !below->Owner().IsActive()) continue;
        // Such a canvas collects its own graphics; going on would paint them twice.
        if (below->Node().Canvas && below->Node().Canvas->IsPaintedAlone()) continue;
        Collect(*below, group, clip);
    }
}

const std::vector<CanvasContent::Item>& CanvasContent::Items(Canvas& canvas) {
    // A canvas that isn't working gets an empty list and a cleared flag; enabling it marks the
    // order again.
    if (std::exchange(_isOrderStale, false)) {
        _items.clear();
        _groups.clear();
        _clips.clear();
        if (canvas.IsWorking()) Collect(canvas.Rect(), -1, -1);
    }
    return _items;
}

// The item must come from the latest Items call, because its indices refer to the lists made
// there. The point has to lie within every enclosing mask, not just the nearest.
bool CanvasContent::LetsTouchThrough(const Item& item, Vector2 screenPoint, const Camera* camera) const {
    for (int i = item.Clip; i >= 0; i = _clips[i].Above)
        if (!ContainsScreenPoint(*_clips[i].Rect, screenPoint, camera)) return false;
    return item.Group < 0 || CanvasGroup::At(item.Graphic->Owner()).BlocksTouches;
}

// Geometry.

/// One move tracker serves all canvases.
static void MarkMovedCanvases() {
    if (!painting->moves) return;
    // Whichever canvas is asked first marks the moved ones for all. The cast relies on Follow
    // being given graphics only.
    for (const Ref<Transform>& moved : painting->moves->Take())
        CanvasContent::MarkGeometry(static_cast<const RectTransform&>(*moved));
}

void CanvasContent::Follow(Graphic& graphic) {
    if (!painting->moves) painting->moves = std::make_unique<MoveTracker>();
    painting->moves->Follow(graphic.GetTransform());
}
void CanvasContent::Unfollow(Graphic& graphic) {
    if (painting->moves) painting->moves->Unfollow(graphic.GetTransform());
}

const CanvasGeometry& CanvasContent::Geometry(Canvas& canvas) {
    // Must run before the flag is tested, or a move would show up only at a later call.
    MarkMovedCanvases();
    if (_isGeometryStale) Rebuild(canvas);
    // Set on every call, so changing these three needs no rebuild.
    _picture.SortingOrder = canvas.SortingOrder();
    _picture.Layer = canvas.Owner().Layer();
    _picture.Distance = canvas.PlaneDistance();
    return _picture;
}

void CanvasContent::Rebuild(Canvas& canvas) {
    _isGeometryStale = false;  // first: filling a mesh may change what was painted before it
    ++painting->work.Pictures;
    ++_picture.Version;
    _picture.Vertices.clear();
    _picture.Indices.clear();
    _picture.Batches.clear();
    // Has to come before the loop over the groups, since collecting is what fills them.
    const std::vector<Item>& items = Items(canvas);
    for (Group& group : _groups) group.Alpha = Clamp01(CanvasGroup::At(group.Rect->Owner()).Alpha);
    for (const Item& item : items) Paint(item);
}

namespace {

// Colours stay floating-point while cutting, so a corner cut by several sides is rounded only
// once, at the end.
struct Corner {
    Vector3 position;
    Vector2 uv;
    std::array<float, 4> color;
};

Corner Between(const Corner& a, const Corner& b, float t) {
    Corner c{LerpUnclamped(a.position, b.position, t), LerpUnclamped(a.uv, b.uv, t), {}};
    for (int i = 0; i < 4; ++i) c.color[i] = a.color[i] + (b.color[i] - a.color[i]) * t;
    return c;
}

/// The four sides of a mask, as planes that look inwards.
std::array<Plane, 4> SidesOf(const RectTransform& mask) {
    // Corner 0 lies on the left and lower sides, corner 2 on the right and upper ones, so two
    // points are enough for four planes. Working in world space lets rotated masks clip too.
    const std::array<Vector3, 4> corners = mask.WorldCorners();
    const Vector3 right = (corners[3] - corners[0]).Normalized(), up = (corners[1] - corners[0]).Normalized();
    return {Plane::Through(corners[0], right), Plane::Through(corners[0], up), Plane::Through(corners[2], -right),
            Plane::Through(corners[2], -up)};
}

/// Sutherland-Hodgman: clips a polygon to the inner side of a plane.
void Cut(std::vector<Corner>& polygon, const Plane& side, std::vector<Corner>& spare) {
    spare.clear();
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        // The remainder joins the last corner to the first, closing the polygon.
        const Corner &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float inA = side.SignedDistance(a.position), inB = side.SignedDistance(b.position);
        if (inA >= 0) spare.push_back(a);
        // The edge crosses the plane, so the cut is added. Distances of 3 and -1 give t = 3 / 4.
        // The divisor can't be 0, as just one of the two is negative.
        if ((inA >= 0) != (inB >= 0)) spare.push_back(Between(a, b, inA / (inA - inB)));
    }
    polygon.swap(spare);
}

}  // namespace

void CanvasContent::Paint(const Item& item) {
    const float alpha = item.Group < 0 ? 1 : _groups[item.Group].Alpha;
    // Tested before the mesh is requested, so invisible graphics cost next to nothing.
    if (alpha <= 0) return;
    const MeshBuilder& mesh = item.Graphic->PaintedMesh();
    if (mesh.Indices.empty()) return;

    // All that this graphic adds lies behind these two marks, which lets ClipTo rewrite it without
    // touching earlier graphics.
    const auto firstVertex = static_cast<std::uint32_t>(_picture.Vertices.size());
    const auto firstIndex = static_cast<std::uint32_t>(_picture.Indices.size());
    const Matrix4x4& place = item.Graphic->GetTransform().LocalToWorld();
    // Works on a copy, since the graphic's own mesh stays in local space and at full alpha.
    for (CanvasVertex vertex : mesh.Vertices) {
        vertex.Position = place.Point(vertex.Position);
        // Adding 0.5 rounds to the nearest: 255 at alpha 0.5 becomes 128, not 127.
        vertex.Color.a = static_cast<std::uint8_t>(static_cast<float>(vertex.Color.a) * alpha + 0.5f);
        _picture.Vertices.push_back(vertex);
    }
    for (std::uint32_t index : mesh.Indices) _picture.Indices.push_back(firstVertex + index);
    if (item.Clip >= 0) ClipTo(item.Clip, firstVertex, firstIndex);

    const auto indexCount = static_cast<std::uint32_t>(_picture.Indices.size()) - firstIndex;
    if (indexCount == 0) return;
    Material* material = item.Graphic->PaintedMaterial();
    Texture* texture = item.Graphic->MainTexture();
    if (!_picture.Batches.empty()) {
        CanvasBatch& last = _picture.Batches.back();
        // Only the last batch may be extended. Joining an earlier one would change what covers
        // what, so materials A, B, A make three batches.
        if (last.Material == material && last.Texture == texture) {
            last.IndexCount += indexCount;
            return;
        }
    }
    _picture.Batches.push_back({material, texture, firstIndex, indexCount});
}

void CanvasContent::ClipTo(int clip, std::uint32_t firstVertex, std::uint32_t firstIndex) {
    std::vector<CanvasVertex>& vertices = _picture.Vertices;
    std::vector<std::uint32_t>& indices = _picture.Indices;
    // Most graphics lie wholly inside or outside of each side.
    std::vector<Plane> crossed;
    // Sorts out the cheap cases first, across all enclosing masks. A graphic wholly outside a
    // single side is dropped at once, and only sides that really cross it are kept for cutting.
    for (; clip >= 0; clip = _clips[clip].Above) {
        for (const Plane& side : SidesOf(*_clips[clip].Rect)) {
            bool anyInside = false, anyOutside = false;
            for (std::size_t i = firstVertex; i < vertices.size(); ++i)
                (side.SignedDistance(vertices[i].Position) >= 0 ? anyInside : anyOutside) = true;
            if (!anyInside) {
                vertices.resize(firstVertex);
                indices.resize(firstIndex);
                return;
            }
            if (anyOutside) crossed.push_back(side);
        }
    }
    // Wholly inside: the vertices and their shared indices stay as they are.
    if (crossed.empty()) return;

    // Copies are needed because the clipped triangles are written over the same tail.
    const std::vector<CanvasVertex> whole(vertices.begin() + firstVertex, vertices.end());
    const std::vector<std::uint32_t> triangles(indices.begin() + firstIndex, indices.end());
    vertices.resize(firstVertex);
    indices.resize(firstIndex);
    std::vector<Corner> polygon, spare;
    for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
        polygon.clear();
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            // Paint has already shifted the indices by firstVertex, so this takes it off again.
            const CanvasVertex& vertex = whole[triangles[corner] - firstVertex];
            const Color32 color = vertex.Color;
            polygon.push_back(
                {vertex.Position, vertex.Uv, {float(color.r), float(color.g), float(color.b), float(color.a)}});
        }
        // May leave no corners at all; the two loops below then add nothing.
        for (const Plane& side : crossed) Cut(polygon, side, spare);
        const auto first = static_cast<std::uint32_t>(vertices.size());
        for (const Corner& corner : polygon) {
            std::array<std::uint8_t, 4> color;
            for (int part = 0; part < 4; ++part) color[part] = static_cast<std::uint8_t>(corner.color[part] + 0.5f);
            vertices.push_back({corner.position, {color[0], color[1], color[2], color[3]}, corner.uv});
        }
        // A cut triangle stays convex, so a fan from its first corner fills it: five corners give
        // 0-1-2, 0-2-3 and 0-3-4.
        for (std::uint32_t corner = 2; corner < polygon.size(); ++corner)
            indices.insert(indices.end(), {first, first + corner - 1, first + corner});
    }
}

}  // namespace engine
