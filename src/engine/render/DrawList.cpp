/*
 * Collects what one view can see and puts it in drawing order. The constructor culls renderers
 * against the frustum and lets the rest submit geometry through the Add overloads, which take the
 * shared fields from the current renderer and choose the opaque or the transparent list.
 * Afterwards opaque items are grouped into instanced batches, and transparent ones are sorted from
 * back to front within their sorting order and queue.
 */
#include "engine/render/DrawList.h"

#include "engine/render/Drawing.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {

/// Frustum culling, with the planes taken from the rows of the view-projection matrix.
class Frustum {
public:
    explicit Frustum(const Matrix4x4& toView) {
        Matrix4x4 rows = toView.Transposed();
        // Side 3, for example, is row 3 plus row 1, which means y >= -w in clip space; side 0
        // gives x <= w.
        for (int side = 0; side < 6; ++side)
            _planes[side] = rows.Columns[3] + rows.Columns[side / 2] * (side % 2 ? 1.0f : -1.0f);
    }
    bool Meets(const Bounds& box) const {
        Vector3 extents = box.Extents();
        // Tests the corner furthest along the plane's normal, so a box is rejected only when it
        // lies wholly outside one plane. The planes needn't be normalised, since only the sign
        // counts.
        return std::all_of(std::begin(_planes), std::end(_planes), [&](const Vector4& plane) {
            Vector3 normal = plane.XYZ();
            return Dot(normal, box.Center) + plane.w + Dot(Max(normal, -normal), extents) >= 0;
        });
    }

private:
    Vector4 _planes[6];
};

/// Sorts equal meshes and materials together, so that one instanced call draws them.
auto BatchKey(const DrawItem& item) {
    // The last part is 0 without overrides, so that items of different renderers can match, and
    // the renderer's id with them. Needs a material and a mesh.
    return std::tuple(item.Material->RenderQueue(), item.Material->Id(), item.Mesh->Id(), item.Submesh, item.IsMirrored,
                      item.Properties ? item.Source->Id() : 0);
}

bool IsDrawnBefore(const DrawItem& a, const DrawItem& b) {
    auto turn = [](const DrawItem& item) {
        // Canvases from the constructor have no material and take their turn as queue 3000. The
        // negated distance puts the farther item first: -9 comes before -4.
        return std::tuple(item.SortingOrder, item.Material ? item.Material->RenderQueue() : 3000, -item.Distance);
    };
    auto turnOfA = turn(a), turnOfB = turn(b);
    if (turnOfA != turnOfB) return turnOfA < turnOfB;
    return a.Source && b.Source && a.Source != b.Source && IsEarlier(*a.Source, *b.Source);
}

}  // namespace

const ShaderInput::Value* DrawItem::Find(ShaderProperty property) const {
    const ShaderInput::Value* value = Properties ? Properties->Find(property) : nullptr;
    if (!value && Material) value = Material->FindOwn(property);
    return value ? value : GlobalShaderValues().Find(property);
}

engine::Bounds DrawItem::Box() const {
    if (Geometry && !Geometry->Vertices.empty()) {
        engine::Bounds box{Geometry->Vertices.front().Position, {}};
        for (const CanvasVertex& vertex : Geometry->Vertices) box.Encapsulate(vertex.Position);
        return box;
    }
    if (Bones.empty()) return Bounds;
    // A skinned vertex lies within the union of its bones' bounds.
    engine::Bounds box = Mesh->Bones()[0].Around.Transformed(Bones[0]);
    for (std::size_t i = 1; i < Bones.size(); ++i)
        if (const engine::Bounds& part = Mesh->Bones()[i].Around; part.Size != Vector3::Zero)
            box.Encapsulate(part.Transformed(Bones[i]));
    return box;
}

DrawList::DrawList(const View& view, std::span<const CanvasGeometry* const> canvases) : _view(view) {
    Frustum frustum(view.ToView);
    for (Renderer* renderer : Renderer::All()) {
        if (!renderer->IsWorking() || !(view.Layers & Layer::Mask(renderer->Owner().Layer()))) continue;
        if (view.IsForShadows && !renderer->CastShadows) continue;
        // Add reads _bounds and _source, so both must be set before Draw, and submitting works
        // only during this loop.
        _bounds = renderer->Bounds();
        if (!frustum.Meets(_bounds)) continue;
        if (view.MarksVisible) renderer->MarkVisible();
        _source = renderer;
        renderer->Draw(*this);
    }
    _source = nullptr;
    // These skip Add, which needs a submitting renderer. Without a source, equal canvases keep
    // their given order through the stable sort.
    for (const CanvasGeometry* canvas : canvases) {
        DrawItem item;
        item.Geometry = canvas;
        item.SortingOrder = canvas->SortingOrder;
        item.Distance = canvas->Distance;
        _transparent.push_back(item);
    }
    SortOpaque();
    std::stable_sort(_transparent.begin(), _transparent.end(), IsDrawnBefore);
}

void DrawList::SortOpaque() {
    std::sort(_opaque.begin(), _opaque.end(),
              [](const DrawItem& a, const DrawItem& b) { return BatchKey(a) < BatchKey(b); });
    // Batches are drawn front to back, for early depth rejection.
    std::vector<std::pair<float, std::span<const DrawItem>>> kinds;
    // Equal keys are neighbours by now. CountInstances returns at least 1, so the loop always
    // advances.
    for (std::span<const DrawItem> left = _opaque; !left.empty(); left = left.subspan(kinds.back().second.size())) {
        std::size_t count = CountInstances(left);
        float sum = 0;
        for (const DrawItem& item : left.first(count)) sum += item.Distance;
        // A batch stands at its mean distance: items at 4 and 6 count as 5.
        kinds.emplace_back(sum / static_cast<float>(count), left.first(count));
    }
    std::ranges::stable_sort(
        kinds, {}, [](const auto& kind) { return std::pair(kind.second.front().Material->RenderQueue(), kind.first); });
    // The batches are spans into _opaque, so their items are copied out before it is replaced.
    std::vector<DrawItem> sorted;
    sorted.reserve(_opaque.size());
    for (const auto& [distance, items] : kinds) sorted.insert(sorted.end(), items.begin(), items.end());
    _opaque = std::move(sorted);
}

// Needs at least one item, and equal batch keys next to each other, since counting stops at the
// first that differs.
std::size_t DrawList::CountInstances(std::span<const DrawItem> items) {
    const DrawItem& first = items.front();
    if (!first.Mesh || !first.Bones.empty() || first.Properties) return 1;
    auto other = std::find_if(items.begin() + 1, items.end(), [&](const DrawItem& item) {
        return !item.Mesh || !item.Bones.empty() || BatchKey(item) != BatchKey(first);
    });
    return static_cast<std::size_t>(other - items.begin());
}

void DrawList::Add(DrawItem item) {
    if (!item.Material) return;
    item.Bounds = _bounds;
    item.Source = _source;
    item.SortingOrder = _source->SortingOrder;
    // Depth along the viewing direction, not the straight distance: a centre 4 ahead and 3 to the
    // side counts as 4, not 5.
    item.Distance = Dot(_bounds.Center - _view.Eye, _view.Rotation * Vector3::Forward);
    if (!_source->Properties.IsEmpty()) item.Properties = &_source->Properties;
    bool isTransparent = item.Geometry || item.Material->IsTransparent();
    if (!isTransparent)
        _opaque.push_back(item);
    else if (!_view.IsForShadows)
        _transparent.push_back(item);
}

void DrawList::Add(const Mesh& mesh, int submesh, const Material* material, const Matrix4x4& place) {
    DrawItem item;
    item.Material = material;
    item.Mesh = &mesh;
    item.Submesh = submesh;
    item.Place = place;
    item.IsMirrored = Mirrors(place);
    Add(item);
}

void DrawList::Add(const Mesh& mesh, int submesh, const Material* material, std::vector<Matrix4x4> bones) {
    DrawItem item;
    item.Material = material;
    item.Mesh = &mesh;
    item.Submesh = submesh;
    // A deque leaves its elements in place when it grows at the end, so the spans of earlier items
    // stay valid.
    item.Bones = _bones.emplace_back(std::move(bones));
    Add(item);
}

void DrawList::Add(CanvasGeometry geometry) {
    if (_view.IsForShadows || geometry.Indices.empty()) return;
    DrawItem item;
    // Read before the geometry is moved away. The first batch's material stands for the whole
    // geometry; without one, Add drops the item.
    item.Material = geometry.Batches.front().Material.Get();
    item.Geometry = &_geometries.emplace_back(std::move(geometry));
    Add(item);
}

}  // namespace engine
