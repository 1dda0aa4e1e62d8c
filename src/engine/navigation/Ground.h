#pragma once

#include "engine/navigation/NavPath.h"
#include "engine/navigation/NavTriangles.h"

#include <memory>
#include <optional>
#include <utility>
#include <vector>

class dtNavMesh;
class dtNavMeshQuery;

namespace engine {

/// Where characters can walk: a mesh made of all surfaces and links, less the holes of the obstacles. It is divided
/// into square tiles, and an obstacle that comes or goes renews only its own.
class Ground {
public:
    // The figure that it is made for.
    static constexpr float Radius = 0.8f;
    static constexpr float Height = 6;

    /// By the present places of everything.
    static Ground& Now();
    Ground();
    ~Ground();
    Ground(const Ground&) = delete;
    Ground& operator=(const Ground&) = delete;

    /// Another number after every change.
    int Version() const { return _version; }
    /// Points up to two radii beside the mesh and a height above or below it count as on it.
    std::optional<Vector3> Nearest(const Vector3& point) const;

    /// From the point on the mesh that is nearest to the start, to the one nearest to the end. Without corners when no
    /// way leads all along.
    NavPath FindPath(const Vector3& from, const Vector3& to) const;
    /// Towards a point, and along the rim where that blocks the way.
    Vector3 Slide(const Vector3& from, const Vector3& to) const;
    bool IsStraightWay(const Vector3& from, const Vector3& to) const;
    NavTriangles Triangles() const;

private:
    struct Piece;
    struct Link;
    struct Hole;
    struct Place {
        Vector3 point;
        unsigned polygon = 0;  ///< none when there is no mesh near
    };
    using Tile = std::pair<int, int>;

    void Renew();
    bool RenewPieces();
    bool RenewLinks();
    std::vector<Tile> RenewHoles();
    void Build(Tile tile);
    Place Find(const Vector3& point) const;

    std::vector<Piece> _pieces;
    std::vector<Link> _links;
    std::vector<Hole> _holes;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    int _version = 0;
};

}  // namespace engine
