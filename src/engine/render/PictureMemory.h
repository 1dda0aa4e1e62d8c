#pragma once

#include "engine/render/DrawList.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

/// A number that is another one whenever something looks different.
class Looks {
public:
    void Add(std::uint32_t number) { _sum = (_sum ^ number) * 1099511628211u; }
    void Add(const void* data, std::size_t bytes);
    void Add(const Matrix4x4& matrix) { Add(matrix.Data(), sizeof(matrix)); }
    /// What a material says, with what its renderer and everybody say.
    void AddSurface(const DrawItem& item);

    std::uint64_t Sum() const { return _sum; }

private:
    std::uint64_t _sum = 14695981039346656037u;
};

/// A part of a picture, from -1 to 1 in both directions. It begins empty.
struct PictureArea {
    Vector2 Min = Vector2::One * 2, Max = -Vector2::One * 2;

    static PictureArea Whole() { return {-Vector2::One, Vector2::One}; }
    bool IsEmpty() const { return Min.x >= Max.x || Min.y >= Max.y; }
    bool IsWhole() const { return Min.x <= -1 && Min.y <= -1 && Max.x >= 1 && Max.y >= 1; }
    float Size() const { return (Max.x - Min.x) * (Max.y - Min.y); }
    PictureArea With(const PictureArea& other) const;
    void Add(const Bounds& box);
    /// Larger by that much on every side, as far as the picture goes. Nothing stays nothing.
    PictureArea Grown(Vector2 by) const;
    bool Meets(const Bounds& box) const;
};

/// Parts of a picture. Things that move in two corners leave what lies between them alone.
class PictureParts {
public:
    PictureParts() = default;
    PictureParts(const PictureArea& area) { Add(area); }

    /// Joined with those that it overlaps, and with the nearest one when there are many.
    void Add(PictureArea area);
    bool IsWhole() const { return _areas.size() == 1 && _areas[0].IsWhole(); }
    bool IsEmpty() const { return _areas.empty(); }

    auto begin() const { return _areas.begin(); }
    auto end() const { return _areas.end(); }

private:
    std::vector<PictureArea> _areas;
};

/// Knows what a picture shows, and so which part of it has to be drawn anew: in a room where only a finger moves
/// something, that is a small one.
class PictureMemory {
public:
    struct Thing {
        std::uint64_t Looks;
        Bounds Box;  ///< in the world
    };
    /// Without surfaces only shapes count, as for a shadow.
    static std::vector<Thing> ThingsOf(std::span<const DrawItem> items, bool withSurfaces);

    /// Takes in what the picture shall show now, and tells where things have come, gone or changed. None: everywhere.
    /// `view` stands for all that concerns the whole picture.
    std::optional<std::vector<Bounds>> Renew(std::uint64_t view, std::vector<Thing> things);
    void Forget() { _view.reset(); }

private:
    std::optional<std::uint64_t> _view;
    std::vector<Thing> _things;
};

}  // namespace engine
