#include "engine/render/CameraDrawing.h"

#include "engine/core/StaticState.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/Drawing.h"
#include "engine/render/GpuMesh.h"
#include "engine/render/GpuProgram.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <optional>

namespace engine {

namespace {

/// As in content/shaders/engine/View.glsl.
struct ViewValues {
    Matrix4x4 toScreen, toShadow;
    Vector4 eye, forward;
    Vector4 sunDirection, sunColor, skyLight, groundLight;
    Vector4 fogColor, fogRange;
    Vector4 picture, shadowTexel, depthTerms, halfView;
};

Vector4 Linear(const Color& color, float factor) {
    return Vector4{color.r * color.r, color.g * color.g, color.b * color.b, 0} * factor;
}

template <class T>
const T* FirstWorking() {
    auto all = FindAll<T>();
    auto first = std::ranges::find_if(all, [](const T* component) { return component->IsWorking(); });
    return first == all.end() ? nullptr : *first;
}

Vector4 ToVector4(const Vector3& v, float w) { return {v.x, v.y, v.z, w}; }

/// What one camera needs of the graphics card beyond meshes, textures and programs. It is kept from picture to picture.
class CardDrawing {
public:
    CardDrawing();
    bool Exists() const { return static_cast<bool>(_view); }

    void Draw(const Camera& camera, const GpuTarget& target, const DrawList& seen);
    /// Flat pictures over all that is there, in units from the lower left corner.
    void DrawFlat(const GpuTarget& target, Vector2 size, std::span<const CanvasPicture* const> pictures);
    void DrawFlat(const DrawItem& item);

private:
    void SetView(const ViewValues& values);
    void DrawShadows(const DrawList& seen, const Camera& camera, const Light& sun);
    void DrawOcclusion(const DrawList& seen, Vector2 size);
    void DrawMeshes(std::span<const DrawItem> items, const Shader* onlyShader = nullptr);
    void DrawAlike(std::span<const DrawItem> items, std::size_t firstInstance, const Shader* onlyShader);
    void FillPicture(const char* step, const GpuTarget& target, unsigned source);

    ViewValues _values;
    GpuObject _view, _instances, _empty;
    std::shared_ptr<const Shader> _depthShader;
    std::optional<GpuDepthMap> _shadowMap, _depthMap;
    std::uint64_t _shadowLooks = 0;  ///< what the shadow map shows: a still room needs no new one
    std::optional<GpuTarget> _occlusion, _smoothOcclusion;
};

CardDrawing& Card() {
    // Never freed: when the process ends, the card forgets it by itself.
    static auto& card = *new std::unique_ptr<CardDrawing>;
    if (!card || !card->Exists()) card = std::make_unique<CardDrawing>();
    return *card;
}

CardDrawing::CardDrawing()
    : _view(GpuObject::Type::Buffer), _instances(GpuObject::Type::Buffer), _empty(GpuObject::Type::VertexArray) {
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, _view.Name());
    glFrontFace(GL_CW);
    // What flat triangles don't have: they face the viewer, and stand where they say.
    glVertexAttrib3f(1, 0, 0, -1);
    glVertexAttrib4f(5, 1, 0, 0, 1);
    glVertexAttrib4f(8, 1, 0, 0, 0);
    glVertexAttrib4f(9, 0, 1, 0, 0);
    glVertexAttrib4f(10, 0, 0, 1, 0);
}

void CardDrawing::SetView(const ViewValues& values) {
    glBindBuffer(GL_UNIFORM_BUFFER, _view.Name());
    glBufferData(GL_UNIFORM_BUFFER, sizeof(values), &values, GL_DYNAMIC_DRAW);
}

void SetBlending(Blending blending) {
    if (blending == Blending::None) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    if (blending == Blending::Alpha)
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    else
        glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
}

void SetFaces(Faces faces, bool isMirrored) {
    if (faces == Faces::Both) return glDisable(GL_CULL_FACE);
    glEnable(GL_CULL_FACE);
    glCullFace((faces == Faces::Front) != isMirrored ? GL_BACK : GL_FRONT);
}

void CardDrawing::DrawMeshes(std::span<const DrawItem> items, const Shader* onlyShader) {
    // The places of all of them in one go; each call then starts at its own.
    std::vector<Vector4> rows;
    rows.reserve(items.size() * 3);
    for (const DrawItem& item : items) {
        Matrix4x4 turned = item.Place.Transposed();
        rows.insert(rows.end(), turned.Columns, turned.Columns + 3);
    }
    glBindBuffer(GL_ARRAY_BUFFER, _instances.Name());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(rows.size() * sizeof(Vector4)), rows.data(), GL_STREAM_DRAW);
    for (std::size_t i = 0; i < items.size();) {
        std::size_t count = items[i].Mesh ? DrawList::CountAlike(items.subspan(i)) : 1;
        if (items[i].Mesh)
            DrawAlike(items.subspan(i, count), i, onlyShader);
        else
            DrawFlat(items[i]);
        i += count;
    }
}

void CardDrawing::DrawAlike(std::span<const DrawItem> items, std::size_t firstInstance, const Shader* onlyShader) {
    const DrawItem& first = items.front();
    const GpuMesh& mesh = GpuMesh::Of(*first.Mesh);
    const Shader& shader = onlyShader ? *onlyShader : first.Material->UsedShader();
    const GpuProgram& program = GpuProgram::Of(shader, !first.Bones.empty());
    program.Use();
    program.SetValues(first);
    if (!first.Bones.empty()) program.SetBones(first.Bones);

    mesh.Bind();
    glBindBuffer(GL_ARRAY_BUFFER, _instances.Name());
    for (GLuint row = 0; row < 3; ++row) {
        glEnableVertexAttribArray(8 + row);
        glVertexAttribDivisor(8 + row, 1);
        glVertexAttribPointer(8 + row, 4, GL_FLOAT, false, 3 * sizeof(Vector4),
                              reinterpret_cast<const void*>((firstInstance * 3 + row) * sizeof(Vector4)));
    }
    SetFaces(shader.Faces(), first.IsMirrored);
    SetBlending(shader.Blending());
    auto count = static_cast<int>(items.size());
    if (shader.IsLit() && shader.Blending() != Blending::None) {
        // A thing that one can see through still hides its own inside.
        glColorMask(false, false, false, false);
        glDepthMask(true);
        mesh.Draw(first.Submesh, count);
        glColorMask(true, true, true, true);
        glDepthMask(false);
    }
    mesh.Draw(first.Submesh, count);
}

void CardDrawing::DrawFlat(const DrawItem& item) {
    const CanvasPicture& picture = *item.Picture;
    if (picture.Indices.empty()) return;
    if (!picture.OnCard) picture.OnCard = std::make_shared<GpuTriangles>();
    picture.OnCard->Upload(picture);
    static const std::string plain = "Canvas";
    for (const CanvasBatch& batch : picture.Batches) {
        DrawItem values;
        values.Material = batch.Material.Get();
        values.Properties = item.Properties;
        auto shader = values.Material ? values.Material->UsedShader().shared_from_this() : Shader::Find(plain);
        if (!shader) continue;
        const GpuProgram& program = GpuProgram::Of(*shader, false);
        program.Use();
        program.SetValues(values, batch.Texture.Get());
        SetFaces(shader->Faces(), false);
        SetBlending(shader->Blending());
        picture.OnCard->Draw(batch);
    }
}

void CardDrawing::FillPicture(const char* step, const GpuTarget& target, unsigned source) {
    target.Bind();
    glActiveTexture(GL_TEXTURE0 + GpuProgram::DepthUnit);
    glBindTexture(GL_TEXTURE_2D, source);
    GpuProgram::Step(step).Use();
    glBindVertexArray(_empty.Name());
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_DEPTH_TEST);
}

/// A number that changes when things look different from there: other meshes, or the same at other places.
std::uint64_t Fingerprint(const Matrix4x4& view, std::span<const DrawItem> items) {
    std::uint64_t sum = 14695981039346656037u;
    auto add = [&sum](std::uint32_t number) { sum = (sum ^ number) * 1099511628211u; };
    auto addPlace = [&add](const Matrix4x4& place) {
        for (int i = 0; i < 16; ++i) add(std::bit_cast<std::uint32_t>(place.Data()[i]));
    };
    addPlace(view);
    for (const DrawItem& item : items) {
        add(static_cast<std::uint32_t>(item.Mesh->Id()));
        add(item.Mesh->Version() * 256 + static_cast<std::uint32_t>(item.Submesh));
        if (item.Bones.empty()) addPlace(item.Place);
        for (const Matrix4x4& bone : item.Bones) addPlace(bone);
    }
    return sum;
}

/// The box around everything in view on which shadows can fall, as the sun sees it.
std::optional<Bounds> ShadowedArea(const DrawList& seen, const Camera& camera, const Matrix4x4& toSun) {
    std::optional<Bounds> things, view;
    auto add = [](std::optional<Bounds>& all, const Bounds& box) { all ? all->Encapsulate(box) : void(all = box); };
    auto addItems = [&](const std::vector<DrawItem>& items) {
        for (const DrawItem& item : items)
            if (item.Mesh && item.Material->UsedShader().IsLit()) add(things, item.Bounds.Transformed(toSun));
    };
    addItems(seen.Opaque());
    addItems(seen.Transparent());
    if (!things) return std::nullopt;

    Vector2 size = camera.PixelSize();
    float far = std::min(camera.FarClip, Quality().ShadowDistance);
    for (float depth : {camera.NearClip, std::max(far, camera.NearClip)})
        for (Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{0, 1}, Vector2{1, 1}})
            add(view, {toSun.Point(camera.ScreenToWorld(size * corner, depth)), {}});
    Vector3 min = Max(things->Min(), view->Min()), max = Min(things->Max(), view->Max());
    if (min.x >= max.x || min.y >= max.y) return std::nullopt;
    return Bounds::FromMinMax(min, max);
}

void CardDrawing::DrawShadows(const DrawList& seen, const Camera& camera, const Light& sun) {
    _values.sunDirection.w = 0;
    if (!sun.CastsShadows || Quality().Shadows == ShadowKind::None) return;
    Quaternion rotation = sun.GetTransform().Rotation();
    Matrix4x4 toSun = Matrix4x4::Place({}, rotation).Inverse();
    auto area = ShadowedArea(seen, camera, toSun);
    if (!area) return;

    int resolution = 512 << static_cast<int>(Quality().ShadowResolution);
    if (!_shadowMap || _shadowMap->Width() != resolution) {
        _shadowMap.emplace(resolution, resolution, true);
        _shadowLooks = 0;
    }
    // The map grows in steps and moves by whole texels, or the edges of the shadows would crawl while the camera moves.
    float size = std::max(area->Size.x, area->Size.y) * 1.05f;
    size = std::pow(1.1f, std::ceil(std::log(size) / std::log(1.1f)));
    float texel = size / static_cast<float>(resolution);
    float x = Floor((area->Center.x - size / 2) / texel) * texel,
          y = Floor((area->Center.y - size / 2) / texel) * texel;

    DrawList::View from;
    from.IsForShadows = true;
    from.Layers = camera.CullingMask;
    constexpr float endless = 1e6f;
    from.ToView = Matrix4x4::Orthographic(x, x + size, y, y + size, -endless, endless) * toSun;
    DrawList casters(from, {});
    if (casters.Opaque().empty()) return;
    float near = area->Min().z, far = area->Max().z;
    for (const DrawItem& item : casters.Opaque()) near = std::min(near, item.Bounds.Transformed(toSun).Min().z);

    Matrix4x4 toMap = Matrix4x4::Orthographic(x, x + size, y, y + size, near - 0.1f, far + 0.1f) * toSun;
    if (std::uint64_t looks = Fingerprint(toMap, casters.Opaque()); looks != _shadowLooks) {
        _shadowLooks = looks;
        _values.toScreen = toMap;
        SetView(_values);
        _shadowMap->Bind();
        glDepthMask(true);
        glClear(GL_DEPTH_BUFFER_BIT);
        // A surface must not shade itself where the light only brushes it.
        glEnable(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(2.5f, 4);
        DrawMeshes(casters.Opaque(), _depthShader.get());
        glDisable(GL_POLYGON_OFFSET_FILL);
    }

    // From -1..1 to the 0..1 of a texture.
    _values.toShadow = Matrix4x4::Place(Vector3::One * 0.5f, Quaternion::Identity, Vector3::One * 0.5f) * toMap;
    _values.sunDirection.w = sun.ShadowStrength;
    _values.shadowTexel = {1 / static_cast<float>(resolution), texel, 0, 0};
}

void CardDrawing::DrawOcclusion(const DrawList& seen, Vector2 size) {
    int width = std::max(ToInt(size.x / 2), 1), height = std::max(ToInt(size.y / 2), 1);
    if (!_depthMap || _depthMap->Width() != width || _depthMap->Height() != height) {
        _depthMap.emplace(width, height, false);
        _occlusion.emplace(width, height, 0, 0);
        _smoothOcclusion.emplace(width, height, 0, 0);
    }
    _depthMap->Bind();
    glDepthMask(true);
    glClear(GL_DEPTH_BUFFER_BIT);
    DrawMeshes(seen.Opaque(), _depthShader.get());
    FillPicture("Occlusion", *_occlusion, _depthMap->Texture());
    FillPicture("OcclusionBlur", *_smoothOcclusion, _occlusion->ColorTexture());
}

void CardDrawing::Draw(const Camera& camera, const GpuTarget& target, const DrawList& seen) {
    _depthShader = Shader::Find("engine/Depth");
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);

    Vector2 size = camera.PixelSize();
    Matrix4x4 projection = camera.Projection();
    const Transform& place = camera.GetTransform();
    _values = {};
    _values.eye = ToVector4(place.Position(), camera.IsOrthographic ? 1 : 0);
    _values.forward = ToVector4(place.Forward(), 0);
    _values.picture = {1 / size.x, 1 / size.y, Time::Now(), 0};
    _values.depthTerms = {projection.Columns[2].z, projection.Columns[3].z, 0, 0};
    _values.halfView = {1 / projection.Columns[0].x, 1 / projection.Columns[1].y, 0, 0};

    static const Surroundings usual;
    auto* found = FirstWorking<Surroundings>();
    const Surroundings& around = found ? *found : usual;
    _values.skyLight = Linear(around.SkyLight, around.LightIntensity);
    _values.groundLight = Linear(around.GroundLight, around.LightIntensity);
    _values.fogColor = Linear(around.FogColor, 1);
    _values.fogColor.w = Quality().Fog ? 1 : 0;
    _values.fogRange = {around.FogStart, 1 / std::max(around.FogEnd - around.FogStart, 0.001f), 0, 0};
    if (const Light* sun = FirstWorking<Light>()) {
        _values.sunDirection = ToVector4(-sun->GetTransform().Forward(), 0);
        _values.sunColor = Linear(sun->Color, sun->Intensity);
        DrawShadows(seen, camera, *sun);
    }
    _values.toScreen = seen.From().ToView;
    SetView(_values);
    if (Quality().AmbientOcclusion && camera.ClearMode == ClearMode::SolidColor && !seen.Opaque().empty()) {
        DrawOcclusion(seen, size);
        _values.picture.w = 1;
        SetView(_values);
    }

    target.Bind();
    const Color& background = camera.Background;
    glClearColor(background.r, background.g, background.b, background.a);
    glDepthMask(true);
    if (camera.ClearMode != ClearMode::Nothing)
        glClear(GL_DEPTH_BUFFER_BIT | (camera.ClearMode == ClearMode::SolidColor ? GL_COLOR_BUFFER_BIT : 0));
    if (_shadowMap) {
        glActiveTexture(GL_TEXTURE0 + GpuProgram::DepthUnit);
        glBindTexture(GL_TEXTURE_2D, _shadowMap->Texture());
    }
    if (_smoothOcclusion) {
        glActiveTexture(GL_TEXTURE0 + GpuProgram::OcclusionUnit);
        glBindTexture(GL_TEXTURE_2D, _smoothOcclusion->ColorTexture());
    }
    DrawMeshes(seen.Opaque());
    glDepthMask(false);
    DrawMeshes(seen.Transparent());
}

void CardDrawing::DrawFlat(const GpuTarget& target, Vector2 size, std::span<const CanvasPicture* const> pictures) {
    constexpr float endless = 1e6f;
    _values = {};
    _values.toScreen = Matrix4x4::Orthographic(0, size.x, 0, size.y, -endless, endless);
    _values.picture = {1 / size.x, 1 / size.y, Time::Now(), 0};
    SetView(_values);
    target.Bind();
    glDisable(GL_DEPTH_TEST);
    for (const CanvasPicture* picture : pictures) {
        DrawItem item;
        item.Picture = picture;
        DrawFlat(item);
    }
}

}  // namespace

void DrawCamera(Camera& camera, bool isFrame) {
    camera.BeforeRender(camera);
    auto canvases = CanvasPictures(&camera);
    std::erase_if(canvases,
                  [&](const CanvasPicture* canvas) { return !(camera.CullingMask & Layer::Mask(canvas->Layer)); });
    const Transform& place = camera.GetTransform();
    DrawList seen({.ToView = camera.Projection() * camera.WorldToCamera(),
                   .Eye = place.Position(),
                   .Rotation = place.Rotation(),
                   .IsOrthographic = camera.IsOrthographic,
                   .Layers = camera.CullingMask,
                   .MarksVisible = isFrame},
                  canvases);
    const RenderTexture& picture = camera.Target ? *camera.Target : Drawing::ScreenTexture();
    if (camera.ClearMode == ClearMode::SolidColor) picture.SetPlainColor(camera.Background);
    if (!Window::HasGraphics()) return camera.AfterRender(camera);

    GpuTarget& target = GpuTexture::TargetOf(picture);
    Card().Draw(camera, target, seen);
    camera.AfterRender(camera);
    if (camera.Target || !isFrame) target.Resolve();
}

void DrawOverlays(std::span<const CanvasPicture* const> canvases) {
    if (!Window::HasGraphics()) return;
    Vector2 size{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    Card().DrawFlat(GpuTexture::TargetOf(Drawing::ScreenTexture()), size, canvases);
}

void FillTexture(RenderTexture& texture, Material& material) {
    if (!Window::HasGraphics()) return;
    CanvasPicture picture;
    for (Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}})
        picture.Vertices.push_back({{corner.x, corner.y, 0}, {}, corner});
    picture.Indices = {0, 1, 2, 0, 2, 3};
    picture.Batches = {{&material, nullptr, 0, 6}};
    const CanvasPicture* pictures[] = {&picture};
    const GpuTarget& target = GpuTexture::TargetOf(texture);
    Card().DrawFlat(target, Vector2::One, pictures);
    target.Resolve();
}

void DrawNow(const CanvasPicture& picture) {
    if (!Window::HasGraphics()) return;
    DrawItem item;
    item.Picture = &picture;
    Card().DrawFlat(item);
}

}  // namespace engine
