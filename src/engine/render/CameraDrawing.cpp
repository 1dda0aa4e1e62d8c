/*
 * Draws the view of a camera with OpenGL ES 3 and keeps the result, so that a frame in which
 * little moves costs little. DrawCamera gathers the visible items and hands them to one shared
 * renderer, whose Draw updates the shadow map, finds the screen rectangles that are out of date,
 * and redraws those with occlusion, opaque and then transparent items. A cached frame lives in its
 * own colour target and is copied to the camera's target at the end. The steps share the view
 * values and the chosen set of targets, so Draw has to set both before its helpers run, and each
 * change to the values needs an upload before the next draw call.
 */
#include "engine/render/CameraDrawing.h"

#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "engine/gpu/GpuMesh.h"
#include "engine/gpu/GpuProgram.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Drawing.h"
#include "engine/render/FrameCache.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <optional>

namespace engine {

namespace {

/// As in content/shaders/engine/View.glsl.
struct ViewValues {
    // Made of four-float vectors and matrices only, so the struct can be copied to the uniform
    // buffer and hashed as plain bytes. Order and size must stay in step with the shader block.
    Matrix4x4 toScreen, toShadow;
    Vector4 eye, forward;
    // sunDirection points towards the sun; its w is the shadow strength, and 0 turns shadows off.
    Vector4 sunDirection, sunColor, skyLight, groundLight;
    // The w of fogColor is 1 with fog and 0 without. fogRange holds the start and 1 / length.
    Vector4 fogColor, fogRange;
    // viewport holds 1 / width, 1 / height, the time and whether there is occlusion; shadowTexel
    // holds a texel's size in the map and in world units.
    Vector4 viewport, shadowTexel, depthTerms, halfView;
};

// Squaring stands in for the conversion from gamma to linear light: 0.5 becomes 0.25. The factor
// applies after it, so it scales light linearly. w stays 0 and is free for callers to use.
Vector4 Linear(const Color& color, float factor) {
    return Vector4{color.r * color.r, color.g * color.g, color.b * color.b, 0} * factor;
}

// Null when no component of the type is working; callers then fall back to defaults or leave the
// values at zero.
template <class T>
const T* FirstWorking() {
    auto all = FindAll<T>();
    auto first = std::ranges::find_if(all, [](const T* component) { return component->IsWorking(); });
    return first == all.end() ? nullptr : *first;
}

Vector4 ToVector4(const Vector3& v, float w) { return {v.x, v.y, v.z, w}; }

/// The render targets of one camera, and the caches of what they show.
struct CameraTargets {
    std::optional<GpuTarget> Colors, ReducedColors;  ///< unless the camera draws right into its target
    // Tells which of the two colour targets got the last frame. The other one is stale, so a
    // switch forces a full redraw.
    bool WasReduced = false;
    std::optional<GpuDepthMap> ShadowMap, DepthMap;
    std::optional<GpuTarget> Occlusion, SmoothOcclusion;
    // Each cache describes what its textures hold at present. Whoever recreates a texture must
    // also see to it that everything is redrawn.
    FrameCache Shadows, View;
};

/// The GPU resources of one camera beyond meshes, textures and programs. They are kept between frames.
class CameraRenderer {
public:
    CameraRenderer();
    bool Exists() const { return static_cast<bool>(_view); }

    /// With `isCached`, the rendered frame is kept, and the next one redraws only the dirty rectangles.
    void Draw(const Camera& camera, const GpuTarget& target, const DrawList& seen, bool isCached);
    /// Draws canvas geometry on top, in units from the lower left corner.
    void DrawFlat(const GpuTarget& target, Vector2 size, std::span<const CanvasGeometry* const> geometries);
    // Draws with the view that was uploaded last, into whatever target is bound.
    void DrawFlat(const DrawItem& item);

private:
    void SetView(const ViewValues& values);
    /// Returns the screen region in which shadows have changed.
    DirtyRegion DrawShadows(const DrawList& seen, const Camera& camera, const Light& sun);
    /// Redraws what has changed in the shadow map, and returns the bounds of the changed casters; none when everything
    /// has changed.
    std::optional<std::vector<Bounds>> UpdateShadowMap(const DrawList& casters, const Matrix4x4& toMap, int resolution);
    /// The region of the cached frame that is out of date, through shadows or changed objects.
    DirtyRegion ChangedParts(const Camera& camera, const DrawList& seen, DirtyRegion shadows);
    /// Whether this frame is drawn at reduced quality. Full quality returns as soon as nothing moves.
    bool IsQualityReduced(const DirtyRegion& changed);
    const GpuTarget& ColorsOf(Vector2 size, bool isReduced, DirtyRegion& changed);
    void BindMaps();
    void DrawOcclusion(const DrawList& seen, Vector2 size, const DirtyRegion& parts);
    // `onlyShader` replaces the shader of every mesh, as the depth passes need; null leaves each
    // material its own.
    void DrawMeshes(std::span<const DrawItem> items, const Shader* onlyShader = nullptr);
    void DrawInstanced(std::span<const DrawItem> items, std::size_t firstInstance, const Shader* onlyShader);
    void RunFullScreenPass(const char* step, const GpuTarget& target, unsigned source);

    // Reset at the start of Draw and of the canvas DrawFlat, then filled step by step. Shaders see
    // a change only after SetView.
    ViewValues _values;
    // _empty is a vertex array without attributes, for full-screen passes whose shader needs no
    // vertex data.
    GpuObject _view, _instances, _empty;
    std::shared_ptr<const Shader> _depthShader;
    // Two sets, so that a capture or a second camera doesn't overwrite the maps and colours that
    // the cached frame relies on.
    CameraTargets _cachedTargets, _scratchTargets;
    CameraTargets* _targets = nullptr;   ///< one of the two above
    int _restingFor = 0, _stillFor = 0;  ///< frames since the view last moved, and since anything did
};

CameraRenderer& SharedRenderer() {
    // Never freed: the driver releases it when the process ends.
    static auto& renderer = *new std::unique_ptr<CameraRenderer>;
    // Makes a new renderer when the old one's GPU objects are gone; its cached frame goes with it,
    // so the next Draw starts from nothing.
    if (!renderer || !renderer->Exists()) renderer = std::make_unique<CameraRenderer>();
    return *renderer;
}

CameraRenderer::CameraRenderer()
    : _view(GpuObject::Type::Buffer), _instances(GpuObject::Type::Buffer), _empty(GpuObject::Type::VertexArray) {
    // Binding point 0 refers to the buffer object, not to its contents, so later uploads to the
    // same object need no new binding.
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _view.Name());
    // Clockwise triangles are front faces. SetFaces and the index order in FillTexture depend on
    // this.
    glFrontFace(GL_CW);
    // Constant attributes for canvas triangles: they face the viewer and have no instance transform.
    glVertexAttrib3f(1, 0, 0, -1);
    glVertexAttrib4f(5, 1, 0, 0, 1);
    // Attributes 8 to 10 are the first three rows of an identity matrix. DrawInstanced feeds the
    // same slots from a buffer; these constants count wherever the bound vertex array has them
    // disabled.
    glVertexAttrib4f(8, 1, 0, 0, 0);
    glVertexAttrib4f(9, 0, 1, 0, 0);
    glVertexAttrib4f(10, 0, 0, 1, 0);
}

// Replaces the uniform data for all following draw calls. Draw calls issued earlier still see the
// old values, so one frame can use the sun's view first and the camera's view after it.
void CameraRenderer::SetView(const ViewValues& values) {
    glBindBuffer(GL_UNIFORM_BUFFER, _view.Name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof(values), &values, GL_DYNAMIC_DRAW);
}

// Leaves the depth mask alone, which the callers switch between opaque and transparent items.
void SetBlending(Blending blending) {
    if (blending == Blending::None) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    // The alpha channel has its own factors, so that coverage adds up: 0.5 over 0.5 gives 0.5 +
    // 0.5 * 0.5 = 0.75. Additive blending leaves the target's alpha as it is.
    if (blending == Blending::Alpha)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    else
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
}

void SetFaces(Faces faces, bool isMirrored) {
    if (faces == Faces::Both) return glDisable(GL_CULL_FACE);
    glEnable(GL_CULL_FACE);
    // Mirroring reverses the winding of the triangles, so the culled side swaps: front faces of a
    // normal object need GL_BACK culled, those of a mirrored one GL_FRONT.
    glCullFace((faces == Faces::Front) != isMirrored ? GL_BACK : GL_FRONT);
}

// Draws the items in the given order, joining neighbours that can share a draw call. With three
// equal meshes, a canvas and another mesh, `i` goes 0, 3, 4 and ends at 5.
void CameraRenderer::DrawMeshes(std::span<const DrawItem> items, const Shader* onlyShader) {
    // All instance transforms in one upload; each draw call starts at its own offset.
    std::vector<Vector4> rows;
    // Canvas items get rows too, although they don't use them. That way an item's index is also
    // its instance index.
    rows.reserve(items.size() * 3);
    for (const DrawItem& item : items) {
        // The columns of the transposed matrix are the rows of the original. The fourth row of a
        // placement is always 0, 0, 0, 1 and isn't sent.
        Matrix4x4 turned = item.Place.Transposed();
        rows.insert(rows.end(), turned.Columns, turned.Columns + 3);
    }
    glBindBuffer(GL_ARRAY_BUFFER, _instances.Name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(rows.size() * sizeof(Vector4)), rows.data(), GL_STREAM_DRAW);
    for (std::size_t i = 0; i < items.size();) {
        // The count must be at least 1, or the loop would never advance.
        std::size_t count = items[i].Mesh ? DrawList::CountInstances(items.subspan(i)) : 1;
        if (items[i].Mesh)
            DrawInstanced(items.subspan(i, count), i, onlyShader);
        else
            DrawFlat(items[i]);
        i += count;
    }
}

void CameraRenderer::DrawInstanced(std::span<const DrawItem> items, std::size_t firstInstance,
                                   const Shader* onlyShader) {
    // The first item speaks for the whole run: mesh, submesh, material, bones and mirroring are
    // read from it alone. The span must not be empty, and DrawMeshes must have uploaded the rows.
    const DrawItem& first = items.front();
    const GpuMesh& mesh = GpuMesh::Of(*first.Mesh);
    const Shader& shader = onlyShader ? *onlyShader : first.Material->UsedShader();
    const GpuProgram& program = GpuProgram::Of(shader, first);
    program.Use();
    program.SetValues(first);
    if (!first.Bones.empty()) program.SetBones(first.Bones);

    mesh.Bind();
    // Attribute pointers belong to the bound vertex array and remember the buffer bound at that
    // moment, so both have to be bound before the loop.
    glBindBuffer(GL_ARRAY_BUFFER, _instances.Name());
    for (GLuint row = 0; row < 3; ++row) {
        glEnableVertexAttribArray(8 + row);
        // Advances once per instance instead of once per vertex.
        glVertexAttribDivisor(8 + row, 1);
        // OpenGL ES 3.0 has no draw call with a first instance, so the offset goes into the
        // pointer. For instance 3 and row 1 it is (3 * 3 + 1) * 16 = 160 bytes, with 48 bytes from
        // one instance to the next.
        glVertexAttribPointer(8 + row, 4, GL_FLOAT, false, 3 * sizeof(Vector4),
                              reinterpret_cast<const void*>((firstInstance * 3 + row) * sizeof(Vector4)));
    }
    SetFaces(shader.Faces(), first.IsMirrored);
    SetBlending(shader.Blending());
    auto count = static_cast<int>(items.size());
    if (shader.IsLit() && shader.Blending() != Blending::None) {
        // A depth pre-pass, so that a transparent object hides its own back parts.
        glColorMask(false, false, false, false);
        glDepthMask(true);
        mesh.Draw(first.Submesh, count);
        glColorMask(true, true, true, true);
        // The colour draw that follows passes where its depth equals the one just written, thanks
        // to GL_LEQUAL. Writing goes off again for the transparent items after this one.
        glDepthMask(false);
    }
    mesh.Draw(first.Submesh, count);
}

void CameraRenderer::DrawFlat(const DrawItem& item) {
    const CanvasGeometry& geometry = *item.Geometry;
    if (geometry.Indices.empty()) return;
    // The GPU copy is kept in the geometry itself, so it is shared by later draws and goes away
    // with its last owner.
    if (!geometry.GpuCopy) geometry.GpuCopy = std::make_shared<GpuTriangles>();
    geometry.GpuCopy->Upload(geometry);
    static const std::string plain = "Canvas";
    // Batches overlap, so they have to be drawn in their stored order.
    for (const CanvasBatch& batch : geometry.Batches) {
        DrawItem values;
        values.Material = batch.Material.Get();
        values.Properties = item.Properties;
        // Holds a reference to the shader for the length of the draw. Without a material the plain
        // canvas shader is used, and if that can't be found, the batch is skipped.
        auto shader = values.Material ? values.Material->UsedShader().shared_from_this() : Shader::Find(plain);
        if (!shader) continue;
        const GpuProgram& program = GpuProgram::Of(*shader, values, batch.Texture.Get());
        program.Use();
        program.SetValues(values, batch.Texture.Get());
        SetFaces(shader->Faces(), false);
        SetBlending(shader->Blending());
        geometry.GpuCopy->Draw(batch);
    }
}

// Fills the target from one source texture. A scissor rectangle set by the caller stays in force
// and limits the pass to a changed part.
void CameraRenderer::RunFullScreenPass(const char* step, const GpuTarget& target, unsigned source) {
    target.Bind();
    // This takes the unit on which BindMaps puts the shadow map, so BindMaps has to run after
    // these passes.
    glActiveTexture(GL_TEXTURE0 + GpuProgram::DepthUnit);
    glBindTexture(GL_TEXTURE_2D, source);
    GpuProgram::Step(step).Use();
    glBindVertexArray(_empty.Name());
    glDisable(GL_DEPTH_TEST);
    // Culling and blending stay off afterwards, since each mesh or canvas draw sets them itself;
    // the depth test is turned back on below.
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    // A single triangle, whose corners the shader must derive from the vertex number, as no
    // attributes are bound.
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_DEPTH_TEST);
}

/// The light-space box around all visible shadow receivers.
std::optional<Bounds> ShadowedArea(const DrawList& seen, const Camera& camera, const Matrix4x4& toSun) {
    // Both boxes are in the sun's space: one around the lit meshes, the other around the part of
    // the view that is near enough for shadows.
    std::optional<Bounds> receivers, view;
    auto add = [](std::optional<Bounds>& all, const Bounds& box) { all ? all->Encapsulate(box) : void(all = box); };
    auto addItems = [&](const std::vector<DrawItem>& items) {
        for (const DrawItem& item : items)
            if (item.Mesh && item.Material->UsedShader().IsLit()) add(receivers, item.Bounds.Transformed(toSun));
    };
    addItems(seen.Opaque());
    addItems(seen.Transparent());
    // Without a lit mesh nothing could show a shadow, so the caller skips the map.
    if (!receivers) return std::nullopt;

    Vector2 size = camera.PixelSize();
    float far = std::min(camera.FarClip, Quality().ShadowDistance);
    // The inner maximum keeps the far end from falling before the near plane when the shadow
    // distance is very short.
    for (float depth : {camera.NearClip, std::max(far, camera.NearClip)})
        for (Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}})
            add(view, {toSun.Point(camera.ScreenToWorld(size * corner, depth)), {}});
    // The overlap of both boxes, so that the map wastes no texels: receivers from -10 to 4 and a
    // view from -3 to 20 leave -3 to 4.
    Vector3 min = Max(receivers->Min(), view->Min()), max = Min(receivers->Max(), view->Max());
    if (min.x >= max.x || min.y >= max.y) return std::nullopt;
    return Bounds::FromMinMax(min, max);
}

/// How far an object's shadow can reach along the light before it leaves the scene's bounds.
float ShadowLength(const Bounds& caster, const Bounds& all, const Vector3& light) {
    // Also the result when the direction is zero on every axis.
    float length = 1e6f;
    for (int axis = 0; axis < 3; ++axis) {
        if (light[axis] == 0) continue;
        // Measured from the caster's rear side, so that all of it has left the bounds. With
        // light.y = -0.8, a caster whose top is at 3 and bounds that start at 0, the way is -3 and
        // the length 3.75. The shortest axis wins.
        const float way = light[axis] > 0 ? all.Max()[axis] - caster.Min()[axis] : all.Min()[axis] - caster.Max()[axis];
        // A caster that is already past the bounds on this side would give a negative length; it
        // counts as 0.
        length = std::min(length, std::max(way / light[axis], 0.0f));
    }
    return length;
}

void Clear(const Camera& camera) {
    const Color& background = camera.Background;
    glClearColor(background.r, background.g, background.b, background.a);
    // glClear skips depth while the depth mask is off, and the transparent items of the previous
    // rectangle left it off. Opaque items need it on as well, even when nothing is cleared.
    glDepthMask(true);
    if (camera.ClearMode != ClearMode::Nothing)
        glClear(GL_DEPTH_BUFFER_BIT | (camera.ClearMode == ClearMode::SolidColor ? GL_COLOR_BUFFER_BIT : 0));
}

// Must follow DrawOcclusion, which creates the smooth map and binds other textures to the same
// unit.
void CameraRenderer::BindMaps() {
    if (_targets->ShadowMap) {
        glActiveTexture(GL_TEXTURE0 + GpuProgram::DepthUnit);
        glBindTexture(GL_TEXTURE_2D, _targets->ShadowMap->Texture());
    }
    if (_targets->SmoothOcclusion) {
        glActiveTexture(GL_TEXTURE0 + GpuProgram::OcclusionUnit);
        glBindTexture(GL_TEXTURE_2D, _targets->SmoothOcclusion->ColorTexture());
    }
}

/// Sets the scissor rectangle.
void SetScissor(const DirtyRect& area, int width, int height) {
    // Areas run from -1 to 1, so one area fits targets of any size. Edges round outwards to
    // include partly covered pixels: at width 800, x from -0.5 to 0.251 becomes 200 to 500.4,
    // hence 301 pixels from 200.
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    const Vector2 min = (area.Min + Vector2::One) / 2 * size, max = (area.Max + Vector2::One) / 2 * size;
    const int left = FloorToInt(min.x), bottom = FloorToInt(min.y);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, CeilToInt(max.x) - left, CeilToInt(max.y) - bottom);
}

/// The items that overlap the rectangle, in the same order.
std::vector<DrawItem> Within(const DirtyRect& area, const Matrix4x4& toView, std::span<const DrawItem> items) {
    // A whole area needs no tests, which also spares transforming each box.
    if (area.IsWhole()) return {items.begin(), items.end()};
    std::vector<DrawItem> within;
    std::ranges::copy_if(items, std::back_inserter(within),
                         [&](const DrawItem& item) { return area.Meets(item.Box().Transformed(toView)); });
    return within;
}

/// The square that the shadow map covers, in the plane that the sun looks at.
struct ShadowSquare {
    float X, Y, Size;  ///< from its lower left corner
    float Step;        ///< what its place is rounded to

    /// Snapped to steps of many texels. Otherwise shadow edges would shimmer while the camera moves, and a dragged item
    /// would invalidate the map in every frame.
    explicit ShadowSquare(const Bounds& area) {
        // The margin of 5 percent makes room for the rounding of the position below.
        Size = std::max(area.Size.x, area.Size.y) * 1.05f;
        // Rounds up to a power of 1.1, so that small changes of the area keep the same size. An
        // area 10 wide gives 10.5 and then 1.1^25, about 10.83.
        Size = std::pow(1.1f, std::ceil(std::log(Size) / std::log(1.1f)));
        // At a resolution of 512, one step is exactly 8 texels, so a move by a step keeps the
        // texel grid in place.
        Step = Size / 64;
        // Rounding down shifts the square by less than 1/64 of its size, about 1.6 percent. The
        // margin is at least 2.3 percent on each side, so the area stays covered.
        X = Floor((area.Center.x - Size / 2) / Step) * Step;
        Y = Floor((area.Center.y - Size / 2) / Step) * Step;
    }
    Matrix4x4 Projection(float near, float far) const {
        return Matrix4x4::Orthographic(X, X + Size, Y, Y + Size, near, far);
    }
};

/// Where the screen shows shadows of changed casters: from each caster to the end of its shadow.
DirtyRegion ChangedShadows(std::span<const Bounds> casters, const DrawList& seen, const Vector3& light,
                           float softness) {
    Bounds all;
    for (const std::vector<DrawItem>* items : {&seen.Opaque(), &seen.Transparent()})
        for (const DrawItem& item : *items)
            if (item.Mesh) all.Join(item.Bounds);
    DirtyRegion changed;
    for (const Bounds& caster : casters) {
        const Bounds soft{caster.Center, caster.Size + Vector3::One * softness};
        // The same box, moved along the light to where its shadow leaves the visible scene. One
        // rectangle around both ends covers everything between them in an orthographic view.
        const Bounds end{soft.Center + light * ShadowLength(soft, all, light), soft.Size};
        DirtyRect shadow;
        shadow.Add(soft.Transformed(seen.From().ToView));
        shadow.Add(end.Transformed(seen.From().ToView));
        changed.Add(shadow.Grown({}));
    }
    return changed;
}

DirtyRegion CameraRenderer::DrawShadows(const DrawList& seen, const Camera& camera, const Light& sun) {
    // Shadows stay off unless the code below gets as far as setting the strength, so each early
    // return means a frame without them.
    _values.sunDirection.w = 0;
    if (!sun.CastsShadows || Quality().Shadows == ShadowKind::None) return {};
    // Only the rotation counts, since sunlight has the same direction everywhere.
    const Matrix4x4 toSun = Matrix4x4::Place({}, sun.GetTransform().Rotation()).Inverse();
    const auto area = ShadowedArea(seen, camera, toSun);
    if (!area) return {};
    const ShadowSquare square(*area);

    DrawList::View from;
    from.IsForShadows = true;
    from.Layers = camera.CullingMask;
    constexpr float endless = 1e6f;
    // The depth range is practically unlimited, because a caster outside the camera's view can
    // still throw a shadow into it.
    from.ToView = square.Projection(-endless, endless) * toSun;
    const DrawList casters(from, {});
    if (casters.Opaque().empty()) return {};
    float near = area->Min().z, far = area->Max().z;
    // Moves the near plane towards the sun to take in the nearest caster.
    for (const DrawItem& item : casters.Opaque()) near = std::min(near, item.Bounds.Transformed(toSun).Min().z);
    // The matrix is part of the map's hash, so both planes are rounded too, with at least one unit
    // of 8 steps to spare. With a step of 0.5 the unit is 4: near 10.3 becomes 4 and far 21
    // becomes 28.
    near = (Floor(near / square.Step / 8) - 1) * square.Step * 8;
    far = (Floor(far / square.Step / 8) + 2) * square.Step * 8;
    const Matrix4x4 toMap = square.Projection(near, far) * toSun;

    const int resolution = 512 << static_cast<int>(Quality().ShadowResolution);
    const float texel = square.Size / static_cast<float>(resolution);
    // From -1..1 to the 0..1 of a texture.
    _values.toShadow = Matrix4x4::Place(Vector3::One * 0.5f, Quaternion::Identity, Vector3::One * 0.5f) * toMap;
    _values.sunDirection.w = sun.ShadowStrength;
    _values.shadowTexel = {1 / static_cast<float>(resolution), texel, 0, 0};

    // Overwrites _values.toScreen when it redraws; Draw sets the camera's matrix afterwards.
    const auto changes = UpdateShadowMap(casters, toMap, resolution);
    if (!changes) return DirtyRect::Whole();
    // The softness of 12 texels widens the region, as filtered shadow edges reach beyond the
    // caster's outline.
    return ChangedShadows(*changes, seen, sun.GetTransform().Forward(), 12 * texel);
}

std::optional<std::vector<Bounds>> CameraRenderer::UpdateShadowMap(const DrawList& casters, const Matrix4x4& toMap,
                                                                   int resolution) {
    auto& map = _targets->ShadowMap;
    if (!map || map->Width() != resolution) {
        map.emplace(resolution, resolution, true);
        // The new map is empty, so the cache must not claim that any caster is already in it.
        _targets->Shadows.Forget();
    }
    RenderStateHash hash;
    // Any change of the matrix moves every caster on the map, so it makes the whole map out of
    // date.
    hash.Add(toMap);
    auto changes = _targets->Shadows.Update(hash.Sum(), FrameCache::EntriesOf(casters.Opaque(), false));
    DirtyRegion changed;
    if (!changes) changed = DirtyRect::Whole();
    for (const Bounds& box : changes.value_or(std::vector<Bounds>())) {
        DirtyRect onMap;
        onMap.Add(box.Transformed(toMap));
        // The map is 2 units wide here, so 4 / resolution is a margin of two texels.
        changed.Add(onMap.Grown(Vector2::One * (4 / static_cast<float>(resolution))));
    }
    // The map still holds what the last update drew, so nothing is uploaded or drawn.
    if (changed.IsEmpty()) return changes;

    // The depth shader projects with the same field as the camera's passes, so it holds the sun's
    // matrix for now.
    _values.toScreen = toMap;
    SetView(_values);
    map->Bind();
    glDepthMask(true);
    // Slope-scaled depth bias against shadow acne.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2.5f, 4);
    for (const DirtyRect& part : changed) {
        SetScissor(part, resolution, resolution);
        // A part is emptied first, so all casters that touch it are drawn again, not only the
        // changed ones.
        glClear(GL_DEPTH_BUFFER_BIT);
        DrawMeshes(Within(part, toMap, casters.Opaque()), _depthShader.get());
    }
    // Left on, the bias would also shift the depth of the camera's own meshes.
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDisable(GL_SCISSOR_TEST);
    return changes;
}

void CameraRenderer::DrawOcclusion(const DrawList& seen, Vector2 size, const DirtyRegion& parts) {
    // Half the resolution in each direction, a quarter of the pixels; at least 1, as a texture
    // can't be empty.
    int width = std::max(ToInt(size.x / 2), 1), height = std::max(ToInt(size.y / 2), 1);
    auto& depths = _targets->DepthMap;
    // The three maps are made together, so the size of one stands for all.
    if (!depths || depths->Width() != width || depths->Height() != height) {
        depths.emplace(width, height, false);
        _targets->Occlusion.emplace(width, height, 0, 0);
        _targets->SmoothOcclusion.emplace(width, height, 0, 0);
    }
    depths->Bind();
    glDepthMask(true);
    for (const DirtyRect& part : parts) {
        SetScissor(part, width, height);
        glClear(GL_DEPTH_BUFFER_BIT);
        DrawMeshes(Within(part, _values.toScreen, seen.Opaque()), _depthShader.get());
    }
    // Each stage finishes all parts before the next begins, since the blur also reads pixels next
    // to a part, which may belong to another part.
    for (const DirtyRect& part : parts) {
        SetScissor(part, width, height);
        RunFullScreenPass("Occlusion", *_targets->Occlusion, depths->Texture());
    }
    for (const DirtyRect& part : parts) {
        SetScissor(part, width, height);
        RunFullScreenPass("OcclusionBlur", *_targets->SmoothOcclusion, _targets->Occlusion->ColorTexture());
    }
}

void CameraRenderer::Draw(const Camera& camera, const GpuTarget& target, const DrawList& seen, bool isCached) {
    _targets = isCached ? &_cachedTargets : &_scratchTargets;
    _depthShader = Shader::Find("engine/Depth");
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);

    Vector2 size = camera.PixelSize();
    Matrix4x4 projection = camera.Projection();
    const Transform& place = camera.GetTransform();
    _values = {};
    // w tells the shaders whether the camera is orthographic, in which case all view rays are
    // parallel.
    _values.eye = ToVector4(place.Position(), camera.IsOrthographic ? 1 : 0);
    _values.forward = ToVector4(place.Forward(), 0);
    // The two terms that turn a distance along the view into clip depth.
    _values.depthTerms = {projection.Columns[2].z, projection.Columns[3].z, 0, 0};
    // Half the view's width and height: an orthographic size of 5 gives 5 for y, and a vertical
    // angle of 60 degrees gives tan 30, about 0.577 per unit of distance.
    _values.halfView = {1 / projection.Columns[0].x, 1 / projection.Columns[1].y, 0, 0};

    static const Surroundings usual;
    auto* found = FirstWorking<Surroundings>();
    const Surroundings& around = found ? *found : usual;
    _values.skyLight = Linear(around.SkyLight, around.LightIntensity);
    _values.groundLight = Linear(around.GroundLight, around.LightIntensity);
    _values.fogColor = Linear(around.FogColor, 1);
    // Models on a screen stand hundreds of canvas units from their camera, and are no part of the landscape.
    const bool seesOnlyUi = camera.CullingMask == 1u << Layer::UI;
    _values.fogColor.w = Quality().Fog && !seesOnlyUi ? 1 : 0;
    // Dividing once here spares the shader a division: 20 to 70 gives 1 / 50 = 0.02. The minimum
    // prevents a division by zero when start and end are equal.
    _values.fogRange = {around.FogStart, 1 / std::max(around.FogEnd - around.FogStart, 0.001f), 0, 0};
    DirtyRegion changed;
    if (const Light* sun = FirstWorking<Light>()) {
        _values.sunDirection = ToVector4(-sun->GetTransform().Forward(), 0);
        _values.sunColor = Linear(sun->Color, sun->Intensity);
        changed = DrawShadows(seen, camera, *sun);
    }
    // Has to come after DrawShadows, which leaves the sun's matrix here.
    _values.toScreen = seen.From().ToView;
    // Its radius is made for rooms. On a screen's models, only its noise would show.
    const bool hasOcclusion = Quality().AmbientOcclusion && !seesOnlyUi && camera.ClearMode == ClearMode::SolidColor &&
                              !seen.Opaque().empty();
    _values.viewport = {1 / size.x, 1 / size.y, 0, hasOcclusion ? 1.0f : 0.0f};

    // Compares the values while the time in viewport.z is still 0. An uncached camera has no
    // earlier frame to build on and draws everything.
    changed = isCached ? ChangedParts(camera, seen, changed) : DirtyRect::Whole();
    const bool isReduced = isCached && IsQualityReduced(changed);
    // May widen `changed` to the whole screen, so it must run before anything is drawn.
    const GpuTarget& colors = isCached ? ColorsOf(size, isReduced, changed) : target;
    const ScopeExit restoreShadows([shadows = Quality().Shadows] { Quality().Shadows = shadows; });
    // Lowered only after the setting went into the frame's hash, so that reduced quality doesn't
    // itself count as a change. None stays None, and the old value returns when Draw ends.
    if (isReduced) Quality().Shadows = std::min(Quality().Shadows, ShadowKind::Hard);
    // Only now: with the time among the compared values, every frame would count as changed.
    _values.viewport.z = Time::Now();
    SetView(_values);
    // With no change, all drawing is skipped and the kept colours are simply copied again.
    if (!changed.IsEmpty()) {
        if (hasOcclusion) DrawOcclusion(seen, size, changed);
        colors.Bind();
        BindMaps();
        for (const DirtyRect& part : changed) {
            SetScissor(part, colors.Width(), colors.Height());
            Clear(camera);
            DrawMeshes(Within(part, _values.toScreen, seen.Opaque()));
            // Transparent items test against the opaque depth but don't write their own, so they
            // don't hide each other. Clear turns writing on again for the next part.
            glDepthMask(false);
            DrawMeshes(Within(part, _values.toScreen, seen.Transparent()));
        }
        for (const DirtyRect& part : changed) {
            if (!isCached) break;
            SetScissor(part, colors.Width(), colors.Height());
            // The scissor rectangle also limits framebuffer blits, so each changed part is
            // resolved on its own. For an uncached camera DrawCamera does this later.
            colors.Resolve();
        }
        glDisable(GL_SCISSOR_TEST);
    }
    // Copies the full frame, not just the changed parts, so the scissor test has to be off by now.
    if (isCached) RunFullScreenPass("Copy", target, colors.ColorTexture());
}

// Also records the cost and counts frames, so it may run only once per cached frame. After a full
// redraw, _restingFor goes 0, 1, 2 and the first condition holds until it reaches 3; the second
// holds until 30 frames in a row had no change.
bool CameraRenderer::IsQualityReduced(const DirtyRegion& changed) {
    using enum Drawing::Redrawn;
    Drawing::Cost().Redrawn = changed.IsWhole() ? Everything : changed.IsEmpty() ? Nothing : Part;
    _restingFor = changed.IsWhole() ? 0 : _restingFor + 1;
    _stillFor = changed.IsEmpty() ? _stillFor + 1 : 0;
    // Waits a few frames, since a finger that stops often moves again.
    return (_restingFor < 3 && Drawing::IsQualityReduced(Everything)) ||
           (_stillFor < 30 && Drawing::IsQualityReduced(Part));
}

const GpuTarget& CameraRenderer::ColorsOf(Vector2 size, bool isReduced, DirtyRegion& changed) {
    const int width = ToInt(size.x), height = ToInt(size.y), samples = isReduced ? 0 : Quality().AntiAliasing;
    auto& colors = isReduced ? _targets->ReducedColors : _targets->Colors;
    // A change of the anti-aliasing setting also needs a new target, since the sample count is
    // fixed when it is made.
    const bool fits = colors && colors->Width() == width && colors->Height() == height && colors->Samples() == samples;
    if (!fits) colors.emplace(width, height, 24, samples);
    // A new target is empty and the other one holds an older frame; neither can be patched.
    if (!fits || _targets->WasReduced != isReduced) changed = DirtyRect::Whole();
    _targets->WasReduced = isReduced;
    return *colors;
}

DirtyRegion CameraRenderer::ChangedParts(const Camera& camera, const DrawList& seen, DirtyRegion shadows) {
    RenderStateHash hash;
    // Covers the view, sun, fog and shadow values at once: a change in any of them affects the
    // whole screen.
    hash.Add(&_values, sizeof(_values));
    hash.Add(&camera.Background, sizeof(Color));
    hash.Add(static_cast<std::uint32_t>(Quality().Shadows));
    auto entries = FrameCache::EntriesOf(seen.Opaque(), true);
    std::ranges::move(FrameCache::EntriesOf(seen.Transparent(), true), std::back_inserter(entries));
    auto changes = _targets->View.Update(hash.Sum(), std::move(entries));
    // The cache is updated before this check, so it stays current for perspective cameras too,
    // which always redraw everything.
    if (!changes || !camera.IsOrthographic) return DirtyRect::Whole();

    // The radius of the ambient occlusion in world units, and of its blur in pixels.
    constexpr float reach = 0.95f, blur = 12;
    for (const Bounds& box : *changes) {
        DirtyRect area;
        // The reach is added on both sides, so a box 1 wide becomes 2.9 wide.
        area.Add(Bounds{box.Center, box.Size + Vector3::One * (2 * reach)}.Transformed(_values.toScreen));
        // The screen is 2 units wide, so a pixel is 2 / width: 12 pixels at a width of 1200 are
        // 0.02.
        shadows.Add(area.Grown(2 * blur * Vector2{_values.viewport.x, _values.viewport.y}));
    }
    return shadows;
}

void CameraRenderer::DrawFlat(const GpuTarget& target, Vector2 size,
                              std::span<const CanvasGeometry* const> geometries) {
    constexpr float endless = 1e6f;
    _values = {};
    // Maps the given size onto the full target; with the size in pixels, one unit is one pixel.
    _values.toScreen = Matrix4x4::Orthographic(0, size.x, 0, size.y, -endless, endless);
    _values.viewport = {1 / size.x, 1 / size.y, Time::Now(), 0};
    SetView(_values);
    target.Bind();
    // The order of the canvases alone decides what is on top. Draw turns the test on again for
    // itself.
    glDisable(GL_DEPTH_TEST);
    for (const CanvasGeometry* geometry : geometries) {
        DrawItem item;
        item.Geometry = geometry;
        DrawFlat(item);
    }
}

}  // namespace

/// The first camera of a frame can be cached, unless a later camera needs its depth buffer.
static bool CanBeCached(const Camera& camera, const DrawList& seen) {
    // A cached camera keeps its depth in its own target and passes on only colours, which a later
    // screen camera that clears nothing could not build on. It must also clear to a colour, so
    // that its frame doesn't depend on earlier contents.
    return !camera.Target && camera.ClearMode == ClearMode::SolidColor && !seen.Opaque().empty() &&
           std::ranges::none_of(FindAll<Camera>(), [](const Camera* other) {
               return other->IsWorking() && !other->Target && other->ClearMode == ClearMode::Nothing;
           });
}

void DrawCamera(Camera& camera, bool isFrame) {
    // Raised before any setting is read, so that listeners can still change the camera for this
    // frame.
    camera.BeforeRender(camera);
    auto canvases = CanvasGeometries(&camera);
    std::erase_if(canvases,
                  [&](const CanvasGeometry* canvas) { return !(camera.CullingMask & Layer::Mask(canvas->Layer)); });
    const Transform& place = camera.GetTransform();
    DrawList seen({.ToView = camera.Projection() * camera.WorldToCamera(),
                   .Eye = place.Position(),
                   .Rotation = place.Rotation(),
                   .IsOrthographic = camera.IsOrthographic,
                   .Layers = camera.CullingMask,
                   .MarksVisible = isFrame},
                  canvases);
    const RenderTexture& texture = camera.Target ? *camera.Target : Drawing::ScreenTexture();
    if (camera.ClearMode == ClearMode::SolidColor) texture.SetPlainColor(camera.Background);
    // Without graphics the visible items are still gathered and both events still raised; only the
    // drawing is left out.
    if (!Window::HasGraphics()) return camera.AfterRender(camera);

    GpuTarget& target = GpuTexture::TargetOf(texture);
    SharedRenderer().Draw(camera, target, seen, isFrame && CanBeCached(camera, seen));
    // Raised while the target is still bound and before it is resolved, so that triangles from
    // DrawNow end up in the result.
    camera.AfterRender(camera);
    // During a frame the screen is left unresolved, as later cameras and overlays may still draw
    // on it.
    if (camera.Target || !isFrame) target.Resolve();
}

void DrawOverlays(std::span<const CanvasGeometry* const> canvases) {
    if (!Window::HasGraphics()) return;
    Vector2 size{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    SharedRenderer().DrawFlat(GpuTexture::TargetOf(Drawing::ScreenTexture()), size, canvases);
}

void FillTexture(RenderTexture& texture, Material& material) {
    if (!Window::HasGraphics()) return;
    CanvasGeometry geometry;
    for (Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}})
        geometry.Vertices.push_back({{corner.x, corner.y, 0}, {}, corner});
    // Two clockwise triangles, (0,0) (0,1) (1,1) and (0,0) (1,1) (1,0), so they count as front
    // faces.
    geometry.Indices = {0, 1, 2, 0, 2, 3};
    geometry.Batches = {{&material, nullptr, 0, 6}};
    const CanvasGeometry* geometries[] = {&geometry};
    const GpuTarget& target = GpuTexture::TargetOf(texture);
    // With a size of 1 by 1, the unit square covers the whole texture whatever its resolution.
    SharedRenderer().DrawFlat(target, Vector2::One, geometries);
    target.Resolve();
}

// Sets neither target nor view, but relies on those that the camera's Draw has just left behind.
// Called elsewhere, it would draw with whatever was set last.
void DrawNow(const CanvasGeometry& geometry) {
    if (!Window::HasGraphics()) return;
    DrawItem item;
    item.Geometry = &geometry;
    glDisable(GL_DEPTH_TEST);
    SharedRenderer().DrawFlat(item);
}

}  // namespace engine
