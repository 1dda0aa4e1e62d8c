#pragma once

#include "engine/navigation/NavPath.h"
#include "engine/navigation/NavTriangles.h"

#include <memory>
#include <optional>
#include <set>
#include <utility>
#include <vector>

class dtNavMesh;
class dtNavMeshQuery;
struct rcCompactHeightfield;
struct rcPolyMesh;
struct rcPolyMeshDetail;

namespace engine {

/// The navigation mesh: all surfaces and links, less the holes of carving obstacles. It is tiled, so that a changed
/// surface or obstacle rebuilds only its own tiles.
class NavMesh {
public:
    // The size of the agent that the mesh is built for.
    static constexpr float Radius = 0.8f;
    static constexpr float Height = 6;

    /// The mesh, brought up to date with all surfaces and obstacles.
    static NavMesh& Now();
    /// Builds one outdated tile. Called in every frame, so that `Now` seldom has many to build at once.
    static void BuildAhead();
    NavMesh();
    ~NavMesh();
    NavMesh(const NavMesh&) = delete;
    NavMesh& operator=(const NavMesh&) = delete;

    /// Increases with every change.
    int Version() const { return _version; }
    /// Points up to two radii beside the mesh and a height above or below it count as on it.
    std::optional<Vector3> Nearest(const Vector3& point) const;

    /// A path between the mesh points nearest to both ends. It has no corners when there is no complete path.
    NavPath FindPath(const Vector3& from, const Vector3& to) const;
    /// Moves towards a point, sliding along the mesh's edge where that blocks the way.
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

    /// The mesh, with all changes noted in `_outdated` but not yet built.
    static NavMesh& Tracked();
    template <class Part, class Source>
    void Update(std::vector<Part>& parts, const std::vector<Source*>& sources);
    void UpdateLinks();
    template <class Part>
    void MarkChanged(const std::vector<Part>& before, const std::vector<Part>& after);
    void MarkOutdated(Vector2 min, Vector2 max);
    void BuildNext();
    void Build(Tile tile);
    /// Voxelizes the tile's surfaces, less the obstacles. False when there are no surfaces.
    bool FindWalkableCells(Tile tile, rcCompactHeightfield& cells) const;
    void AddTile(Tile tile, const rcPolyMesh& polygons, const rcPolyMeshDetail& details);
    Place Find(const Vector3& point) const;

    std::vector<Piece> _pieces;
    std::vector<Link> _links;
    std::vector<Hole> _holes;
    std::set<Tile> _outdated;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> _mesh;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> _query;
    int _version = 0;
};

}  // namespace engine
