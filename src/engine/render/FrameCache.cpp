/*
 * Finds out which parts of a cached frame are out of date. EntriesOf reduces each draw item to a
 * hash of its state and a world box, and Update compares these with the previous frame's entries
 * and returns the boxes of the differences. DirtyRect and DirtyRegion hold such areas in clip
 * space, merging them where that saves drawing.
 */
#include "engine/render/FrameCache.h"

#include "engine/core/Hash.h"
#include "engine/gpu/Gpu.h"
#include "engine/materials/Shader.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

/// A render texture may change in any frame, so it always changes the hash.
void AddTexture(RenderStateHash& hash, const Texture* texture) {
    if (!texture) return;
    hash.Add(static_cast<std::uint32_t>(texture->Id()));
    // The id stays the same when pixels are changed, so the version has to be hashed too.
    hash.Add(GpuTexture::VersionOf(*texture));
    if (dynamic_cast<const RenderTexture*>(texture)) hash.Add(static_cast<std::uint32_t>(Time::Frame()));
}

void AddValue(RenderStateHash& hash, const ShaderInput::Value& value) {
    // The type goes first, since an int 0 and a float 0 have the same bits.
    hash.Add(static_cast<std::uint32_t>(value.index()));
    if (auto* texture = std::get_if<Asset<Texture>>(&value)) return AddTexture(hash, texture->Get());
    if (auto* number = std::get_if<float>(&value)) return hash.Add(number, sizeof(*number));
    if (auto* whole = std::get_if<int>(&value)) return hash.Add(whole, sizeof(*whole));
    if (auto* vector = std::get_if<Vector4>(&value)) return hash.Add(vector, sizeof(*vector));
    // Only the list of vectors is left here. A further type in the variant needs its own branch
    // above, or std::get throws.
    const auto& vectors = std::get<std::vector<Vector4>>(value);
    hash.Add(vectors.data(), vectors.size() * sizeof(Vector4));
}

}  // namespace

void RenderStateHash::Add(const void* data, std::size_t bytes) {
    // Takes whole groups of four bytes, so sizes should be multiples of four: of 10 bytes, the
    // last two wouldn't count. The copy through memcpy works at any alignment.
    for (std::size_t i = 0; i + sizeof(std::uint32_t) <= bytes; i += sizeof(std::uint32_t)) {
        std::uint32_t number = 0;
        std::memcpy(&number, static_cast<const char*>(data) + i, sizeof(number));
        Add(number);
    }
}

void RenderStateHash::AddSurface(const DrawItem& item) {
    if (!item.Material) return;
    const Shader& shader = item.Material->UsedShader();
    Add(static_cast<std::uint32_t>(StableHash(shader.Name())));
    Add(static_cast<std::uint32_t>(item.Material->RenderQueue()));
    // The frame number makes the hash differ in every frame, so an animated surface is always
    // redrawn.
    if (shader.IsAnimated()) Add(static_cast<std::uint32_t>(Time::Frame()));
    for (const Shader::Value& value : shader.Values())
        if (const ShaderInput::Value* given = item.Find(value.Property)) AddValue(*this, *given);
}

void DirtyRect::Add(const Bounds& box) {
    // The empty start of 2 and -2 gives way to the first box on screen: one from 0 to 0.5 yields
    // just that.
    Min = engine::Min(Min, box.Min().XY());
    Max = engine::Max(Max, box.Max().XY());
}

DirtyRect DirtyRect::Grown(Vector2 by) const {
    // Without this check, growing by 2.5 would turn the empty 2 and -2 into -0.5 and 0.5, a real
    // area.
    if (IsEmpty()) return *this;
    return {engine::Max(Min - by, -Vector2::One), engine::Min(Max + by, Vector2::One)};
}

bool DirtyRect::Meets(const Bounds& box) const {
    // Touching edges count as meeting, and depth is ignored.
    return box.Min().x <= Max.x && box.Min().y <= Max.y && box.Max().x >= Min.x && box.Max().y >= Min.y;
}

DirtyRect DirtyRect::With(const DirtyRect& other) const {
    return {engine::Min(Min, other.Min), engine::Max(Max, other.Max)};
}

void DirtyRegion::Add(DirtyRect area) {
    constexpr std::size_t most = 8;
    if (area.IsEmpty()) return;
    // The area drawn needlessly if the two are merged; negative when they overlap.
    auto waste = [&area](const DirtyRect& other) { return area.With(other).Size() - area.Size() - other.Size(); };
    // Repeats because a merged area may now reach others. Areas 0.1 wide at both ends of a strip
    // of size 1 by 1 would waste 0.8 and stay apart, unless eight are stored already; then the
    // cheapest merge is made anyway.
    while (!_areas.empty()) {
        auto nearest = std::ranges::min_element(_areas, {}, waste);
        if (waste(*nearest) > 0 && _areas.size() < most) break;
        area = area.With(*nearest);
        _areas.erase(nearest);
    }
    _areas.push_back(area);
}

std::vector<FrameCache::Entry> FrameCache::EntriesOf(std::span<const DrawItem> items, bool withSurfaces) {
    std::vector<Entry> entries;
    entries.reserve(items.size());
    for (const DrawItem& item : items) {
        RenderStateHash hash;
        if (item.Mesh) {
            hash.Add(static_cast<std::uint32_t>(item.Mesh->Id()));
            // Leaves room for 256 submeshes in each version: version 3 with submesh 2 gives 770.
            hash.Add(item.Mesh->Version() * 256 + static_cast<std::uint32_t>(item.Submesh));
            if (item.Bones.empty()) hash.Add(item.Place);
            for (const Matrix4x4& bone : item.Bones) hash.Add(bone);
        }
        if (withSurfaces) hash.AddSurface(item);
        hash.Add(static_cast<std::uint32_t>(item.SortingOrder));
        if (item.Geometry) {
            const auto& vertices = item.Geometry->Vertices;
            hash.Add(vertices.data(), vertices.size() * sizeof(CanvasVertex));
            hash.Add(item.Geometry->Indices.data(), item.Geometry->Indices.size() * sizeof(std::uint32_t));
            for (const CanvasBatch& batch : item.Geometry->Batches) {
                // Carries the batch's material alone, so its values come from the material and the
                // globals, without overrides.
                DrawItem part;
                part.Material = batch.Material.Get();
                hash.AddSurface(part);
                AddTexture(hash, batch.Texture.Get());
            }
        }
        entries.push_back({hash.Sum(), item.Box()});
    }
    return entries;
}

std::optional<std::vector<Bounds>> FrameCache::Update(std::uint64_t view, std::vector<Entry> entries) {
    // The set difference needs both lists sorted by hash; _entries was sorted by the previous
    // call. A moved item appears in it twice, with its old and its new box, so both places are
    // redrawn.
    std::ranges::sort(entries, {}, &Entry::Hash);
    std::vector<Entry> different;
    std::ranges::set_symmetric_difference(_entries, entries, std::back_inserter(different), {}, &Entry::Hash,
                                          &Entry::Hash);
    // Stored even if the view has changed, so that the next call compares with this frame.
    _entries = std::move(entries);
    // An empty _view differs from any hash, so the first call and the one after Forget ask for
    // everything.
    if (std::exchange(_view, view) != view) return std::nullopt;
    std::vector<Bounds> boxes;
    for (const Entry& entry : different) boxes.push_back(entry.Box);
    return boxes;
}

}  // namespace engine
