/*
 * Turns walkable surfaces, links and carving obstacles into a tiled Detour mesh and answers path
 * and movement queries on it. Tracked compares the scene's components with the copies kept in the
 * mesh and puts the affected tiles into _outdated. Now empties that set, whereas BuildAhead takes
 * at most one tile from it per call. Recast voxelizes a tile, erodes it, cuts the holes and forms
 * polygons, which Detour receives together with the links. The point queries snap their starting
 * point to the mesh through Find and see the tiles built so far.
 */
#include "engine/navigation/NavMesh.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/maths/Geometry.h"
#include "engine/navigation/NavSurface.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/scene/WorkingList.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <set>

namespace engine {

namespace {

// Recast builds the mesh from a heightfield of small cells, eroded by the agent's radius.
constexpr float cell = 0.2f;
constexpr float cellHeight = 0.025f;  ///< vertical precision; an agent may be at most 255 cells high
constexpr float highestStep = 0.6f;
constexpr float steepest = 45;
constexpr int tileCells = 64;
constexpr float tileSize = cell * tileCells;
// Adding a half rounds to the nearest cell: 0.8 / 0.2 + 0.5 is 4.5, cut to 4. Without it, a
// quotient just below 4 would give 3.
constexpr int radiusCells = static_cast<int>(NavMesh::Radius / cell + 0.5f);
constexpr int borderCells = radiusCells + 3;  ///< of the neighbours, so that tiles fit together
// Detour packs tile, polygon and a reuse counter into one 32-bit reference. 4096 tiles take 12
// bits and 1024 polygons 10, which leaves the 10 bits that dtNavMesh::init demands for the
// counter; doubling either limit would make it fail.
constexpr int mostTiles = 4096, mostPolygonsOfTile = 1024, mostPolygonsOfPath = 512, mostCorners = 256;

// Owns a Recast object and frees it at the end of the scope, so that Build can return early.
// Copying is forbidden because two owners would free the object twice.
template <class T, void (*Free)(T*)>
struct Freed {
    T* it;
    explicit Freed(T* made) : it(made) {}
    ~Freed() { Free(it); }
    Freed(const Freed&) = delete;
    Freed& operator=(const Freed&) = delete;
    T& operator*() const { return *it; }
    T* operator->() const { return it; }
};

// A rectangle on the ground, in which the y of a Vector2 holds the world's z. While it is still
// inverted it meets no real area, which keeps pieces without points out of the build.
struct Area {
    Vector2 min{1e30f, 1e30f}, max{-1e30f, -1e30f};  ///< initially empty

    bool Meets(const Area& other) const {
        return min.x <= other.max.x && other.min.x <= max.x && min.y <= other.max.y && other.min.y <= max.y;
    }
};

int TileAt(float coordinate) { return FloorToInt(coordinate / tileSize); }

bool IsSame(const Matrix4x4& a, const Matrix4x4& b) { return std::equal(a.Data(), a.Data() + 16, b.Data()); }

// Detour's default filter admits polygons that have at least one flag set, so Build and AddTile
// must set a flag.
const dtQueryFilter& Filter() {
    static const dtQueryFilter everything;
    return everything;
}

}  // namespace

/// A surface as it was at the last build.
struct NavMesh::Piece {
    // Once the piece is constructed, this is compared but not followed, so the surface may be gone
    // by then.
    const NavSurface* surface;
    std::vector<Vector3> outline;
    Matrix4x4 place;
    std::vector<Vector3> points;  ///< in the world: of the outline, or of the triangles
    std::vector<int> triangles;
    Area area;
    float lowest = 0, highest = 0;

    // Points start in local space, from the outline or else the mesh, and are then moved into the
    // world. Without points, the area stays empty.
    explicit Piece(const NavSurface& from)
        : surface(&from), outline(from.Outline), place(from.GetTransform().LocalToWorld()), points(from.Outline) {
        if (points.empty()) TakeMesh();
        for (Vector3& point : points) point = place.Point(point);
        if (points.empty()) return;
        Vector3 min = points.front(), max = min;
        for (const Vector3& point : points) min = Min(min, point), max = Max(max, point);
        area = {{min.x, min.z}, {max.x, max.z}};
        lowest = min.y, highest = max.y;
    }
    bool IsOf(const NavSurface* now) const {
        return surface == now && outline == now->Outline && IsSame(place, now->GetTransform().LocalToWorld());
    }
    // Compares the resulting geometry and not the source, so a surface that is replaced by an
    // identical one marks no tiles.
    bool operator==(const Piece& other) const { return points == other.points && triangles == other.triangles; }

    void AddTo(rcContext& context, rcHeightfield& relief) const {
        if (outline.empty())
            AddTriangles(context, relief);
        else
            AddOutline(context, relief);
    }

private:
    void TakeMesh() {
        const auto* shown = surface->Get<MeshFilter>();
        if (!shown || !shown->SharedMesh) return Log::Warning("A surface has neither outline nor mesh.", surface);
        points = shown->SharedMesh->Vertices();
        // All submeshes index the same vertices, so their triangles can be joined without an
        // offset.
        for (int submesh = 0; submesh < shown->SharedMesh->SubmeshCount(); ++submesh)
            for (std::uint32_t corner : shown->SharedMesh->Triangles(submesh))
                triangles.push_back(static_cast<int>(corner));
    }
    void AddTriangles(rcContext& context, rcHeightfield& relief) const {
        const int pointCount = static_cast<int>(points.size()), count = static_cast<int>(triangles.size() / 3);
        // Starts as zeros, which is RC_NULL_AREA. The marking step changes only triangles that are
        // flat enough; steep ones are still rasterized, as ground that can't be walked on.
        std::vector<unsigned char> areas(static_cast<std::size_t>(count));
        rcMarkWalkableTriangles(&context, steepest, &points[0].x, pointCount, triangles.data(), count, areas.data());
        rcRasterizeTriangles(&context, &points[0].x, pointCount, triangles.data(), areas.data(), count, relief,
                             static_cast<int>(highestStep / cellHeight));
    }
    void AddOutline(rcContext& context, rcHeightfield& relief) const {
        // The plane of the outline, which may be tilted, by Newell's method.
        Vector3 normal;
        // The sum points along the plane's normal, with twice the outline's area as its length,
        // and also holds for concave outlines. Its sign depends on the winding but cancels out in
        // the division below.
        for (std::size_t i = 0; i < points.size(); ++i)
            normal += Cross(points[i] - points[0], points[(i + 1) % points.size()] - points[0]);
        // The outline is vertical or has no area, so it has no height over a column, and the
        // division below would fail.
        if (std::abs(normal.y) < 1e-6f) return;
        // Converts a world coordinate to a column and clamps it to the field, as a surface may
        // reach far beyond this tile.
        auto column = [](float at, float start, int end) {
            return std::clamp(FloorToInt((at - start) / cell), 0, end);
        };
        const int xEnd = column(area.max.x, relief.bmin[0], relief.width - 1);
        const int zEnd = column(area.max.y, relief.bmin[2], relief.height - 1);
        for (int z = column(area.min.y, relief.bmin[2], relief.height - 1); z <= zEnd; ++z) {
            for (int x = column(area.min.x, relief.bmin[0], relief.width - 1); x <= xEnd; ++x) {
                const Vector2 middle{relief.bmin[0] + (static_cast<float>(x) + 0.5f) * cell,
                                     relief.bmin[2] + (static_cast<float>(z) + 0.5f) * cell};
                if (!IsInside(middle)) continue;
                // Solves the plane's equation for y. With a normal of (-1, 1, 0), a column 2 to
                // the right of the first point lies 2 higher.
                const float y = points[0].y -
                                (normal.x * (middle.x - points[0].x) + normal.z * (middle.y - points[0].z)) / normal.y;
                // The field begins one cell below the lowest point, so the lowest ground has its
                // top at 1 and fills the span from 0 to 1. The lower limit keeps rounding from
                // making top - 1 negative, which would wrap in the unsigned short.
                const int top = std::max(RoundToInt((y - relief.bmin[1]) / cellHeight), 1);
                rcAddSpan(&context, relief, x, z, static_cast<unsigned short>(top - 1),
                          static_cast<unsigned short>(top), RC_WALKABLE_AREA,
                          static_cast<int>(highestStep / cellHeight));
            }
        }
    }
    // Counts the edges crossed on the way towards positive x; an odd number means inside. This
    // also works for concave outlines.
    bool IsInside(Vector2 at) const {
        bool isInside = false;
        for (std::size_t i = 0, last = points.size() - 1; i < points.size(); last = i++) {
            const Vector3 &a = points[i], &b = points[last];
            // Exactly one end must lie above the line, so a corner shared by two edges isn't
            // counted twice, and the divisor can't be zero.
            if ((a.z > at.y) != (b.z > at.y) && at.x < (b.x - a.x) * (at.y - a.z) / (b.z - a.z) + a.x)
                isInside = !isInside;
        }
        return isInside;
    }
};

struct NavMesh::Link {
    Vector3 from, to;
    bool isBothWays;
    bool operator==(const Link&) const = default;
};

/// An obstacle's footprint, grown by the agent's radius.
struct NavMesh::Hole {
    const NavObstacle* obstacle;
    Vector3 center, size;
    Matrix4x4 place;
    Vector3 corners[4];
    float lowest, highest;  ///< of the ground that it blocks
    Area area;

    explicit Hole(const NavObstacle& of)
        : obstacle(&of), center(of.Center), size(of.Size), place(of.GetTransform().LocalToWorld()) {
        const Transform& transform = of.GetTransform();
        const Vector3 middle = place.Point(center), scale = transform.Scale() * size / 2;
        // A mirrored scale is negative and would shrink the footprint instead of growing it.
        const Vector3 half{std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)};
        const Vector3 ahead = transform.Forward();
        // Only the heading counts: a tilted obstacle is treated as an upright box.
        const Vector3 forward = Vector3{ahead.x, 0, ahead.z}.Normalized();
        // The radius is added here because holes are cut after the erosion. An unscaled box of
        // size 1 gets 0.5 + 0.8 to each side, a footprint of 2.6 by 2.6.
        const Vector3 along = forward * (half.z + Radius), across = Cross(Vector3::Up, forward) * (half.x + Radius);
        corners[0] = middle - along - across;
        corners[1] = middle - along + across;
        corners[2] = middle + along + across;
        corners[3] = middle + along - across;
        // Ground below the box is blocked too where the agent's head would hit it, while ground
        // level with the top stays open. A box from 0 to 2 blocks ground from -6 to 1.975.
        lowest = middle.y - half.y - Height;
        highest = middle.y + half.y - cellHeight;
        Vector3 min = corners[0], max = min;
        for (const Vector3& corner : corners) min = Min(min, corner), max = Max(max, corner);
        area = {{min.x, min.z}, {max.x, max.z}};
    }
    bool IsOf(const NavObstacle* now) const {
        return obstacle == now && center == now->Center && size == now->Size &&
               IsSame(place, now->GetTransform().LocalToWorld());
    }
    bool operator==(const Hole& other) const {
        return std::equal(corners, corners + 4, other.corners) && lowest == other.lowest && highest == other.highest;
    }
};

// Updating.

NavMesh::NavMesh() : _mesh(dtAllocNavMesh(), dtFreeNavMesh), _query(dtAllocNavMeshQuery(), dtFreeNavMeshQuery) {
    // The origin stays at zero, which TileAt and FindWalkableCells rely on when they convert
    // between tiles and coordinates.
    dtNavMeshParams params{};
    params.tileWidth = params.tileHeight = tileSize;
    params.maxTiles = mostTiles;
    params.maxPolys = mostPolygonsOfTile;
    _mesh->init(&params);
    // The number of search nodes. A search that runs out of them ends in a partial path, which
    // FindPath rejects.
    _query->init(_mesh.get(), 4096);
}
// Defined here because Piece, Link and Hole are incomplete in the header, where the vectors
// couldn't destroy them.
NavMesh::~NavMesh() = default;

NavMesh& NavMesh::Now() {
    NavMesh& mesh = Tracked();
    while (!mesh._outdated.empty()) mesh.BuildNext();
    return mesh;
}

// Without surfaces it returns before the comparison, so tiles of surfaces that have just gone wait
// for the next call of Now.
void NavMesh::BuildAhead() {
    if (WorkingList<NavSurface>::All().empty()) return;
    if (NavMesh& mesh = Tracked(); !mesh._outdated.empty()) mesh.BuildNext();
}

NavMesh& NavMesh::Tracked() {
    static StaticState<std::shared_ptr<NavMesh>> mesh;
    if (!*mesh) *mesh = std::make_shared<NavMesh>();
    std::vector<NavObstacle*> carving = WorkingList<NavObstacle>::All();
    // Switching Carves therefore looks to Update like an obstacle that was added or removed.
    std::erase_if(carving, [](const NavObstacle* obstacle) { return !obstacle->Carves; });
    (*mesh)->Update((*mesh)->_pieces, WorkingList<NavSurface>::All());
    (*mesh)->UpdateLinks();
    (*mesh)->Update((*mesh)->_holes, carving);
    return **mesh;
}

void NavMesh::MarkOutdated(Vector2 min, Vector2 max) {
    if (min.x > max.x) return;  // a surface without points
    // Each tile also voxelizes 1.4 units of its neighbours, so a change near an edge affects both
    // sides. A surface from x = 0 to 12 reaches from -1.4 to 13.4 and marks tiles -1 to 1.
    constexpr float border = borderCells * cell;
    for (int x = TileAt(min.x - border); x <= TileAt(max.x + border); ++x)
        for (int z = TileAt(min.y - border); z <= TileAt(max.y + border); ++z) _outdated.emplace(x, z);
}

/// Marks the tiles of the parts that are in only one of the lists.
template <class Part>
void NavMesh::MarkChanged(const std::vector<Part>& before, const std::vector<Part>& after) {
    // Looks in both directions, so a part that has moved marks the tiles it left as well as those
    // it entered.
    for (const auto& [parts, others] : {std::pair{&before, &after}, {&after, &before}})
        for (const Part& part : *parts)
            if (std::ranges::find(*others, part) == others->end()) MarkOutdated(part.area.min, part.area.max);
}

/// Replaces the parts when one of their sources has changed, and marks the tiles that they lie in.
template <class Part, class Source>
void NavMesh::Update(std::vector<Part>& parts, const std::vector<Source*>& sources) {
    // The usual case, which builds no parts. The order counts here, but a merely reordered list
    // marks no tiles, since MarkChanged searches the whole list.
    if (std::ranges::equal(parts, sources, [](const Part& part, const Source* now) { return part.IsOf(now); })) return;
    std::vector<Part> changed;
    for (const Source* source : sources) changed.emplace_back(*source);
    MarkChanged(parts, changed);
    parts = std::move(changed);
}

// Every tile is built with the full list of links. Comparing the pieces with an empty list makes
// each of them count as changed, which marks all tiles with ground.
void NavMesh::UpdateLinks() {
    std::vector<Link> links;
    for (const NavLink* link : WorkingList<NavLink>::All()) {
        const Transform& place = link->GetTransform();
        links.push_back({place.PointToWorld(link->From), place.PointToWorld(link->To), link->IsBothWays});
    }
    // Links seldom change, so a change rebuilds the whole mesh.
    if (std::exchange(_links, links) != links) MarkChanged(_pieces, {});
}

// Building.

void NavMesh::BuildNext() {
    ++_version;
    // The tile leaves the set before it is built, so the loop in Now ends even if Build gives up.
    Build(_outdated.extract(_outdated.begin()).value());
}

void NavMesh::Build(Tile tile) {
    // Must come first: Detour refuses a second tile at the same place, and a tile that has lost
    // its ground has to vanish although nothing is added below.
    _mesh->removeTile(_mesh->getTileRefAt(tile.first, tile.second, 0), nullptr, nullptr);
    const Freed<rcCompactHeightfield, rcFreeCompactHeightfield> cells(rcAllocCompactHeightfield());
    if (!FindWalkableCells(tile, *cells)) return;

    rcContext context(false);
    rcBuildDistanceField(&context, *cells);
    // The watershed needs the distance field from the line above. No region is dropped for being
    // small, but those below 400 cells, such as 20 by 20, are merged with a neighbour where
    // possible. The border gets no polygons.
    rcBuildRegions(&context, *cells, borderCells, 0, 400);
    const Freed<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    rcBuildContours(&context, *cells, 1, 0, *contours);
    const Freed<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
    rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons);
    if (polygons->npolys == 0) return;
    const Freed<rcPolyMeshDetail, rcFreePolyMeshDetail> details(rcAllocPolyMeshDetail());
    // Samples the height every 1.2 units and allows the detail to deviate by 0.05.
    rcBuildPolyMeshDetail(&context, *polygons, *cells, cell * 6, cellHeight * 2, *details);
    // Recast leaves the flags at zero, and the query filter would reject such polygons.
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));
    AddTile(tile, *polygons, *details);
}

bool NavMesh::FindWalkableCells(Tile tile, rcCompactHeightfield& cells) const {
    constexpr float border = borderCells * cell;
    const Vector2 corner{static_cast<float>(tile.first) * tileSize, static_cast<float>(tile.second) * tileSize};
    // Tile 0 covers -1.4 to 14.2, which is 78 cells of 0.2: 64 of its own and 7 on each side.
    const Area area{corner - Vector2::One * border, corner + Vector2::One * (tileSize + border)};
    std::vector<const Piece*> pieces;
    float lowest = 1e30f, highest = -1e30f;
    for (const Piece& piece : _pieces) {
        if (!piece.area.Meets(area)) continue;
        pieces.push_back(&piece);
        lowest = std::min(lowest, piece.lowest);
        highest = std::max(highest, piece.highest);
    }
    if (pieces.empty()) return false;

    const float min[] = {area.min.x, lowest - cellHeight, area.min.y},
                max[] = {area.max.x, highest + Height, area.max.y};
    constexpr int size = tileCells + 2 * borderCells;
    constexpr int height = static_cast<int>(Height / cellHeight), climb = static_cast<int>(highestStep / cellHeight);
    rcContext context(false);
    const Freed<rcHeightfield, rcFreeHeightField> relief(rcAllocHeightfield());
    if (!rcCreateHeightfield(&context, *relief, size, size, min, max, cell, cellHeight)) return false;
    for (const Piece* piece : pieces) piece->AddTo(context, *relief);
    // Lets the agent step onto low obstacles. The headroom filter has to follow, or this one could
    // reopen spans that are too low to stand in.
    rcFilterLowHangingWalkableObstacles(&context, climb, *relief);
    rcFilterWalkableLowHeightSpans(&context, height, *relief);

    rcBuildCompactHeightfield(&context, height, climb, *relief, cells);
    // Keeps the agent's centre a radius away from edges. The field's own rim erodes as well, but
    // only 4 of the 7 border cells. The holes come afterwards because they already include the
    // radius.
    rcErodeWalkableArea(&context, radiusCells, cells);
    for (const Hole& hole : _holes)
        if (hole.area.Meets(area))
            rcMarkConvexPolyArea(&context, &hole.corners[0].x, 4, hole.lowest, hole.highest, RC_NULL_AREA, cells);
    return true;
}

void NavMesh::AddTile(Tile tile, const rcPolyMesh& polygons, const rcPolyMeshDetail& details) {
    // How far from the mesh each end of a link may lie and still connect.
    std::vector<float> linkRadii(_links.size(), 2 * Radius);
    std::vector<unsigned short> linkFlags(_links.size(), 1);
    std::vector<unsigned char> linkAreas(_links.size(), RC_WALKABLE_AREA), linkWays;
    std::vector<unsigned> linkNumbers(_links.size());
    std::vector<Vector3> linkEnds;
    for (const Link& link : _links) {
        linkEnds.insert(linkEnds.end(), {link.from, link.to});
        linkWays.push_back(link.isBothWays ? DT_OFFMESH_CON_BIDIR : 0);
    }

    dtNavMeshCreateParams params{};
    params.verts = polygons.verts;
    params.vertCount = polygons.nverts;
    params.polys = polygons.polys;
    params.polyFlags = polygons.flags;
    params.polyAreas = polygons.areas;
    params.polyCount = polygons.npolys;
    params.nvp = polygons.nvp;
    params.detailMeshes = details.meshes;
    params.detailVerts = details.verts;
    params.detailVertsCount = details.nverts;
    params.detailTris = details.tris;
    params.detailTriCount = details.ntris;
    params.offMeshConVerts = linkEnds.empty() ? nullptr : &linkEnds[0].x;
    params.offMeshConRad = linkRadii.data();
    params.offMeshConFlags = linkFlags.data();
    params.offMeshConAreas = linkAreas.data();
    params.offMeshConDir = linkWays.data();
    params.offMeshConUserID = linkNumbers.data();
    // Detour stores a link in the tile that contains its start, so passing all links to each tile
    // makes no duplicates.
    params.offMeshConCount = static_cast<int>(_links.size());
    params.tileX = tile.first;
    params.tileY = tile.second;
    // Recast has already taken the border off these bounds, so they match the tile.
    std::copy_n(polygons.bmin, 3, params.bmin);
    std::copy_n(polygons.bmax, 3, params.bmax);
    params.walkableHeight = Height;
    params.walkableRadius = Radius;
    params.walkableClimb = highestStep;
    params.cs = cell;
    params.ch = cellHeight;
    params.buildBvTree = true;
    unsigned char* data = nullptr;
    int length = 0;
    if (!dtCreateNavMeshData(&params, &data, &length)) return;
    // With this flag the mesh owns the data and frees it along with the tile. If adding fails, for
    // instance because all 4096 tiles are taken, ownership stays here and the data must be freed.
    if (dtStatusFailed(_mesh->addTile(data, length, DT_TILE_FREE_DATA, 0, nullptr))) {
        Log::Error("The ground is too large to walk on all of it.");
        dtFree(data);
    }
}

// Queries.

NavMesh::Place NavMesh::Find(const Vector3& point) const {
    const float reach[] = {2 * Radius, Height, 2 * Radius};
    Place place;
    // Sets the polygon to 0 when none is in reach; the point is then meaningless, so callers check
    // the polygon first.
    _query->findNearestPoly(&point.x, reach, &Filter(), &place.polygon, &place.point.x);
    return place;
}

std::optional<Vector3> NavMesh::Nearest(const Vector3& point) const {
    const Place place = Find(point);
    if (!place.polygon) return {};
    return place.point;
}

NavPath NavMesh::FindPath(const Vector3& from, const Vector3& to) const {
    const Place start = Find(from), end = Find(to);
    if (!start.polygon || !end.polygon) return {};
    dtPolyRef polygons[mostPolygonsOfPath];
    int count = 0;
    _query->findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &Filter(), polygons, &count,
                     mostPolygonsOfPath);
    // When the goal is out of reach, Detour returns the way to the polygon nearest to it. Such a
    // path ends in another polygon and is dropped.
    if (count == 0 || polygons[count - 1] != end.polygon) return {};
    float points[3 * mostCorners];
    unsigned char kinds[mostCorners];
    int cornerCount = 0;
    // Pulls the path taut through the row of polygons, which leaves the start, the turns, the ends
    // of links and the goal.
    _query->findStraightPath(&start.point.x, &end.point.x, polygons, count, points, kinds, nullptr, &cornerCount,
                             mostCorners);
    NavPath path;
    for (int i = 0; i < cornerCount; ++i)
        path.Corners.push_back({{points[3 * i], points[3 * i + 1], points[3 * i + 2]},
                                (kinds[i] & DT_STRAIGHTPATH_OFFMESH_CONNECTION) != 0});
    return path;
}

Vector3 NavMesh::Slide(const Vector3& from, const Vector3& to) const {
    const Place start = Find(from);
    if (!start.polygon) return from;
    Vector3 end;
    dtPolyRef visited[16];
    int count = 0;
    _query->moveAlongSurface(start.polygon, &start.point.x, &to.x, &Filter(), &end.x, visited, &count, 16);
    // The movement works on the ground plane and doesn't follow the surface's height, so the
    // height is taken from the last polygon visited.
    if (count > 0) _query->getPolyHeight(visited[count - 1], &end.x, &end.y);
    return end;
}

bool NavMesh::IsStraightWay(const Vector3& from, const Vector3& to) const {
    const Place start = Find(from);
    if (!start.polygon) return false;
    float reached = 0;
    float wall[3];
    dtPolyRef passed[64];
    int count = 0;
    _query->raycast(start.polygon, &start.point.x, &to.x, &Filter(), &reached, wall, passed, &count, 64);
    // Detour reports the fraction of the way up to the wall, or a huge number if no wall was hit.
    return reached > 1;
}

NavTriangles NavMesh::Triangles() const {
    NavTriangles triangles;
    // The const reference selects Detour's public getTile; the overload for a mutable mesh is
    // private.
    const dtNavMesh& mesh = *_mesh;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile& tile = *mesh.getTile(i);
        if (!tile.header) continue;
        // Polygons count vertices from the start of their own tile, so their indices are shifted
        // by those already collected.
        const auto first = static_cast<int>(triangles.Vertices.size());
        for (int v = 0; v < tile.header->vertCount; ++v)
            triangles.Vertices.push_back({tile.verts[3 * v], tile.verts[3 * v + 1], tile.verts[3 * v + 2]});
        for (int p = 0; p < tile.header->polyCount; ++p) {
            const dtPoly& polygon = tile.polys[p];
            // Splits a polygon into a fan: four corners give 0, 1, 2 and 0, 2, 3. Links are
            // polygons with two corners and yield no triangles.
            for (int corner = 2; corner < polygon.vertCount; ++corner)
                for (int of : {0, corner - 1, corner}) triangles.Indices.push_back(first + polygon.verts[of]);
        }
    }
    return triangles;
}

NavTriangles NavTriangles::Now() { return NavMesh::Now().Triangles(); }

}  // namespace engine
