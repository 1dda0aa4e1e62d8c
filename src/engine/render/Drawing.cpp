/*
 * Runs the drawing of a frame and keeps the state that belongs to it: the screen texture, the cost
 * counters and the time at which the picture began. DrawFrame resets the counters, draws the
 * cameras and overlays and resolves the texture; ShowFrame then presents it and passes the time
 * taken to the adaptive quality. ShowFrame relies on the start time and cost that DrawFrame has
 * set.
 */
#include "engine/render/Drawing.h"

#include "engine/core/StaticState.h"
#include "engine/gpu/Gpu.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"

#include <algorithm>
#include <chrono>

namespace engine {

namespace {
StaticState<Ref<RenderTexture>> screenTexture;
StaticState<Drawing::FrameCost> cost;
StaticState<bool> isOnDemand;

/// Quality is reduced sooner for a moving view, since it is restored as soon as the view rests.
struct QualityByRedraw {
    AdaptiveQuality everything{1 / 30.0f}, part{1 / 25.0f};
};
StaticState<QualityByRedraw> adaptive;
StaticState<std::chrono::steady_clock::time_point> pictureBegan;
}  // namespace

Drawing::FrameCost& Drawing::Cost() { return *cost; }
bool Drawing::IsQualityReduced(Redrawn redrawn) {
    // Nothing is answered like Part.
    return (redrawn == Redrawn::Everything ? adaptive->everything : adaptive->part).IsNeeded();
}

const RenderTexture& Drawing::ScreenTexture() {
    Ref<RenderTexture>& texture = *screenTexture;
    int samples = Quality().AntiAliasing;
    // A change of window size or anti-aliasing replaces the texture, so callers should ask again
    // in each frame rather than keep the reference.
    bool fits = texture && texture->Width() == Screen::Width() && texture->Height() == Screen::Height() &&
                texture->Samples() == samples;
    if (!fits) {
        Destroy(texture.Get());
        texture = &RenderTexture::New(Screen::Width(), Screen::Height(), 24, samples, "Screen");
    }
    return *texture;
}

void Drawing::DrawOnDemand() { *isOnDemand = true; }
bool Drawing::IsOnDemand() { return *isOnDemand; }

void Drawing::Prepare() {
    if (!Window::HasGraphics() || *isOnDemand) return;
    constexpr int unusedLayer = 31;
    SceneObject& stage = SceneObject::New("Preparation");
    std::vector<AssetObject*> made;
    // Two kinds of mesh, rigid and skinned, times two texture sizes make four triangles.
    for (const bool isMoving : {false, true})
        for (const int size : {1, 2}) {  // texture sizes: untextured materials have a program of their own
            Mesh& triangle = Mesh::New();
            triangle.SetVertices({{0, 0, 1}, {0, 1, 1}, {1, 1, 1}});
            triangle.SetTriangles({0, 1, 2});
            if (isMoving) triangle.SetBones({{"Bone", Matrix4x4::Identity}}, {3, {.Weights = {255}}});
            Texture& texture = Texture::New(size, size);
            Material& material = Material::New("Lit");
            material.SetMainTexture(&texture);
            SceneObject& object = SceneObject::New("Thing", stage);
            ShowMesh(object, triangle, &material);
            object.SetLayer(unusedLayer);
            made.insert(made.end(), {&triangle, &material, &texture});
        }
    Camera& camera = stage.Add<Camera>();
    camera.IsOrthographic = true;
    // The camera sees just the layer of these triangles, so nothing else from the scene gets into
    // the warm-up.
    camera.CullingMask = Layer::Mask(unusedLayer);
    DrawCamera(camera, true);
    // Destroying the stage takes its objects and the camera along, but the assets aren't part of
    // it and are destroyed one by one, after the renderers that used them.
    DestroyNow(&stage);
    for (AssetObject* asset : made) Destroy(asset);
}

void Drawing::DrawFrame() {
    *cost = {};
    *pictureBegan = std::chrono::steady_clock::now();
    Renderer::BeginFrame();
    auto cameras = FindAll<Camera>();
    std::erase_if(cameras, [](const Camera* camera) { return !camera->IsWorking(); });
    // Cameras with the same DrawOrder stay in the order in which they were found.
    std::ranges::stable_sort(cameras, {}, &Camera::DrawOrder);
    // The references are made before the first camera draws, because a plain pointer wouldn't show
    // that its camera has been destroyed meanwhile.
    for (const Ref<Camera>& camera : std::vector<Ref<Camera>>(cameras.begin(), cameras.end())) {
        if (!camera) continue;  // destroyed by another camera's render event
        DrawCamera(*camera, true);
    }
    DrawOverlays(CanvasGeometries(nullptr));
    if (Window::HasGraphics()) GpuTexture::TargetOf(ScreenTexture()).Resolve();
}

void Drawing::ShowFrame() {
    if (!Window::HasGraphics() || *isOnDemand || Engine::Options().Display != Display::Window) return;
    GpuTexture::TargetOf(ScreenTexture()).ShowInWindow(Screen::Width(), Screen::Height());
    Window::Finish();
    // Measured before Window::Show, so the time spent in there doesn't count against the quality.
    const std::chrono::duration<float> taken = std::chrono::steady_clock::now() - *pictureBegan;
    // A frame that redrew nothing is reported to neither, as it says nothing about the cost of
    // drawing.
    if (cost->Redrawn == Redrawn::Part) adaptive->part.Took(taken.count());
    if (cost->Redrawn == Redrawn::Everything) adaptive->everything.Took(taken.count());
    Window::Show();
}

}  // namespace engine
