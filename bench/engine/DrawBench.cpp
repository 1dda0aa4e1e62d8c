#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/assets/SceneFile.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

#include <array>

namespace engine {
namespace {

class Program {
public:
    explicit Program(Display display) {
        StartOptions options;
        options.Display = display;
        Engine::Start(options);
    }
    ~Program() { Engine::Stop(); }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;
};

/// Small things of 30 kinds: the number of calls follows the kinds, not the things.
void DrawItems(benchmark::State& state) {
    constexpr std::array models{"Mug",    "Plate", "Bowl",   "Teapot",  "Bottle",   "Jar",      "Pan",     "Book",
                                "Books",  "Plant", "Cactus", "Vase",    "TallVase", "Candle",   "Clock",   "Frame",
                                "Radio",  "Shoes", "Hat",    "Teddy",   "ToyCar",   "Shirt",    "ToyBall", "Blocks",
                                "Basket", "Chair", "Grass",  "GiftBox", "Sweater",  "TableLamp"};
    Program program(Display::OffScreen);
    auto& camera = SceneObject::New("Camera").Add<Camera>();
    camera.IsOrthographic = true;
    camera.OrthographicSize = 12;
    camera.NearClip = -50;
    camera.GetTransform().SetEulerAngles({30, 0, 0});
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& item = SceneObject::New("Item");
        ShowMesh(item, *Resources::Load<Mesh>(models[static_cast<std::size_t>(i) % models.size()]));
        item.GetTransform().SetPosition({static_cast<float>(i % 12 - 6), 0, static_cast<float>(i / 12 - 12)});
    }
    Engine::Step(0.01f);
    for (auto _ : state) Engine::Step(0.01f);
    state.counters["calls"] = Drawing::Cost().DrawCalls;
    state.counters["uploads"] = Drawing::Cost().MeshUploads;
}
BENCHMARK(DrawItems)->Arg(30)->Arg(300)->Unit(benchmark::kMillisecond);

/// A frame of a furnished room: its logic alone, and drawn with and without the costly parts.
void ShowroomFrame(benchmark::State& state) {
    Program program(state.range(0) ? Display::OffScreen : Display::Headless);
    Scenes::Add("Showroom", ReadScene("Showroom").value());
    Quality().AmbientOcclusion = state.range(0) > 1;
    Quality().AntiAliasing = state.range(0) > 1 ? 4 : 0;
    Engine::Step(0.01f);
    for (auto _ : state) Engine::Step(0.01f);
}
BENCHMARK(ShowroomFrame)->ArgName("quality")->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
