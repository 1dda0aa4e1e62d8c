#include "engine/render/Drawing.h"

#include "engine/core/StaticState.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraDrawing.h"
#include "engine/render/Gpu.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Scene.h"

#include <algorithm>

namespace engine {

namespace {
StaticState<Ref<RenderTexture>> screenTexture;
StaticState<Drawing::FrameCost> cost;
StaticState<bool> isOnDemand;
}  // namespace

Drawing::FrameCost& Drawing::Cost() { return *cost; }

const RenderTexture& Drawing::ScreenTexture() {
    Ref<RenderTexture>& texture = *screenTexture;
    int samples = Quality().AntiAliasing;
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

void Drawing::DrawFrame() {
    *cost = {};
    Renderer::BeginFrame();
    auto cameras = FindAll<Camera>();
    std::erase_if(cameras, [](const Camera* camera) { return !camera->IsWorking(); });
    std::ranges::stable_sort(cameras, {}, &Camera::DrawOrder);
    for (const Ref<Camera>& camera : std::vector<Ref<Camera>>(cameras.begin(), cameras.end())) {
        if (!camera) continue;  // a render event of another one has ended it
        DrawCamera(*camera, true);
    }
    DrawOverlays(CanvasPictures(nullptr));
    if (Window::HasGraphics()) GpuTexture::TargetOf(ScreenTexture()).Resolve();
}

void Drawing::ShowFrame() {
    if (!Window::HasGraphics() || *isOnDemand) return;
    GpuTexture::TargetOf(ScreenTexture()).ShowInWindow(Screen::Width(), Screen::Height());
    Window::Show();
}

}  // namespace engine
