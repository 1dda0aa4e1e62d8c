#pragma once

#include "engine/render/DrawList.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

/// Hash of everything that affects the rendered image.
class RenderStateHash {
public:
    void Add(std::uint32_t number) { _sum = (_sum ^ number) * 1099511628211u; }
    void Add(const void* data, std::size_t bytes);
    void Add(const Matrix4x4& matrix) { Add(matrix.Data(), sizeof(matrix)); }
    /// Adds the item's material values, with the renderer's overrides and the globals.
    void AddSurface(const DrawItem& item);

    std::uint64_t Sum() const { return _sum; }

private:
    std::uint64_t _sum = 14695981039346656037u;
};

/// A rectangle in clip space, from -1 to 1 on both axes. It starts empty.
struct DirtyRect {
    Vector2 Min = Vector2::One * 2, Max = -Vector2::One * 2;

    static DirtyRect Whole() { return {-Vector2::One, Vector2::One}; }
    bool IsEmpty() const { return Min.x >= Max.x || Min.y >= Max.y; }
    bool IsWhole() const { return Min.x <= -1 && Min.y <= -1 && Max.x >= 1 && Max.y >= 1; }
    float Size() const { return (Max.x - Min.x) * (Max.y - Min.y); }
    DirtyRect With(const DirtyRect& other) const;
    void Add(const Bounds& box);
    /// Grown on every side, and clamped to the screen. An empty rectangle stays empty.
    DirtyRect Grown(Vector2 by) const;
    bool Meets(const Bounds& box) const;
};

/// Dirty rectangles, kept separate so that changes in two corners don't redraw what lies between them.
class DirtyRegion {
public:
    DirtyRegion() = default;
    DirtyRegion(const DirtyRect& area) { Add(area); }

    /// Merges the rectangle with those that it overlaps, and with the nearest one when there are too many.
    void Add(DirtyRect area);
    bool IsWhole() const { return _areas.size() == 1 && _areas[0].IsWhole(); }
    bool IsEmpty() const { return _areas.empty(); }

    auto begin() const { return _areas.begin(); }
    auto end() const { return _areas.end(); }

private:
    std::vector<DirtyRect> _areas;
};

/// Remembers what the cached frame shows, to find the parts that must be redrawn. While only one item is dragged, they
/// are small.
class FrameCache {
public:
    struct Entry {
        std::uint64_t Hash;
        Bounds Box;  ///< in the world
    };
    /// Without surfaces only geometry is hashed, as for a shadow map.
    static std::vector<Entry> EntriesOf(std::span<const DrawItem> items, bool withSurfaces);

    /// Takes the new frame's items and returns the bounds of those that appeared, disappeared or changed; none means
    /// everything. `view` is a hash of all that affects the whole frame.
    std::optional<std::vector<Bounds>> Update(std::uint64_t view, std::vector<Entry> entries);
    void Forget() { _view.reset(); }

private:
    std::optional<std::uint64_t> _view;
    std::vector<Entry> _entries;
};

}  // namespace engine
