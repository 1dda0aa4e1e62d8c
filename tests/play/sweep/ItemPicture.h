/*
 * Draws the camera's view into a coarse grid in memory and keeps the nearest surface at each
 * point. The constructor does all the work: it collects what is drawn, Draw projects the meshes
 * onto the grid and drops faces turned away, and Fill settles each point by depth. PixelsOfItems
 * then only reads the grid. The picture is a snapshot, so it must be made anew once items or the
 * camera have moved.
 */
#pragma once

#include "engine/materials/Shader.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Door.h"

#include <limits>
#include <map>
#include <vector>

namespace game {

/// Which item the player sees at each point of the screen. It is rasterized from the drawn triangles, so that it knows
/// nothing of the game's colliders. Glass hides nothing, unless it is that of a door, which a finger would open.
/// Neither do characters, who walk on.
class ItemPicture {
public:
    static constexpr int Step = 4;  ///< screen pixels from one point to the next

    explicit ItemPicture(const engine::Camera& camera)
        : _width(static_cast<int>(camera.PixelSize().x) / Step),
          _height(static_cast<int>(camera.PixelSize().y) / Step),
          _points(_width * _height) {
        const engine::Matrix4x4 toView = camera.Projection() * camera.WorldToCamera();
        const engine::DrawList drawn({.ToView = toView,
                                      .Eye = camera.GetTransform().Position(),
                                      .Rotation = camera.GetTransform().Rotation(),
                                      .IsOrthographic = camera.IsOrthographic,
                                      .Layers = camera.CullingMask},
                                     {});
        for (const auto* items : {&drawn.Opaque(), &drawn.Transparent()}) {
            for (const engine::DrawItem& item : *items) {
                // Meshes with bones are skipped, since their vertices alone don't tell where they
                // are drawn.
                if (!item.Mesh || !item.Bones.empty()) continue;
                // Null for walls and furniture, which are drawn all the same, because they hide
                // the items behind them.
                Stuff* stuff = item.Source->Owner().InParents<Stuff>();
                if (stuff || items == &drawn.Opaque() || item.Source->Owner().InParents<Door>())
                    Draw(item, toView, stuff);
            }
        }
    }

    /// The pixels at which each item is seen, row by row from the bottom.
    std::map<Stuff*, std::vector<engine::Vector2>> PixelsOfItems() const {
        std::map<Stuff*, std::vector<engine::Vector2>> pixels;
        // Turns an index back into the middle of its square of pixels. With a width of 270, point
        // 273 is column 3 in row 1, so its pixel is (14, 6).
        for (int i = 0; i < std::ssize(_points); ++i)
            if (_points[i].Item)
                pixels[_points[i].Item].push_back(engine::Vector2{i % _width + 0.5f, i / _width + 0.5f} * Step);
        return pixels;
    }

private:
    // A point without an item but with a depth is covered by something else.
    struct Point {
        Stuff* Item = nullptr;
        float Depth = std::numeric_limits<float>::max();
    };

    void Draw(const engine::DrawItem& item, const engine::Matrix4x4& toView, Stuff* stuff) {
        std::vector<engine::Vector3> corners = item.Mesh->Vertices();
        for (engine::Vector3& corner : corners) {
            corner = toView.Projected(item.Place.Point(corner));
            // Projection gives -1 to 1 across the screen, which becomes 0 to _width: the middle,
            // 0, lands at 135 of 270. The z stays as it is and serves as depth.
            corner.x = (corner.x + 1) / 2 * _width;
            corner.y = (corner.y + 1) / 2 * _height;
        }
        const engine::Faces faces = item.Material->UsedShader().Faces();
        const std::vector<std::uint32_t> triangles = item.Mesh->Triangles(item.Submesh);
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            const engine::Vector3 &a = corners[triangles[i]], &b = corners[triangles[i + 1]],
                                  &c = corners[triangles[i + 2]];
            // Twice the signed area, whose sign tells the winding. A negative one is a front face,
            // and mirroring turns that round. Triangles without area are skipped, also because
            // Fill divides by it.
            const float area = Cross(b - a, c - a);
            const bool isFront = (area < 0) != item.IsMirrored;
            if (area != 0 && (faces == engine::Faces::Both || isFront == (faces == engine::Faces::Front)))
                Fill(a, b, c, area, stuff);
        }
    }

    void Fill(const engine::Vector3& a, const engine::Vector3& b, const engine::Vector3& c, float area, Stuff* stuff) {
        // The first point whose middle isn't before the edge: 2.3 gives 2, with its middle at 2.5,
        // and 2.6 gives 3. Edges left of or below the screen give 0.
        const auto first = [](float edge) { return std::max(0, static_cast<int>(std::ceil(edge - 0.5f))); };
        // The middle of the last point is the limit, which keeps the index within _points.
        const float right = std::min(std::max({a.x, b.x, c.x}), _width - 0.5f);
        const float top = std::min(std::max({a.y, b.y, c.y}), _height - 0.5f);
        for (int y = first(std::min({a.y, b.y, c.y})); y + 0.5f <= top; ++y) {
            for (int x = first(std::min({a.x, b.x, c.x})); x + 0.5f <= right; ++x) {
                const engine::Vector3 at{x + 0.5f, y + 0.5f, 0};
                // The weights of b and c; that of a is what remains to 1. Dividing by the signed
                // area makes them positive inside for either winding.
                const float ofB = Cross(at - a, c - a) / area, ofC = Cross(b - a, at - a) / area;
                if (ofB < 0 || ofC < 0 || ofB + ofC > 1) continue;
                const float depth = a.z + (b.z - a.z) * ofB + (c.z - a.z) * ofC;
                Point& point = _points[y * _width + x];
                // The smaller depth is nearer. At equal depth the surface drawn first stays.
                if (depth < point.Depth) point = {stuff, depth};
            }
        }
    }

    static float Cross(const engine::Vector3& a, const engine::Vector3& b) { return a.x * b.y - a.y * b.x; }

    // Declared before _points, because the constructor computes its size from them.
    int _width, _height;
    std::vector<Point> _points;
};

}  // namespace game
