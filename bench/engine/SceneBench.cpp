#include "engine/Engine.h"
#include "engine/assets/SceneFile.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

struct Shelf : Component {
    float Width = 1;
    Vector3 Offset;
    std::vector<int> Sizes;
    Ref<SceneObject> Next;
    FIELDS(Shelf, Width, Offset, Sizes, Next)
};
REGISTER_TYPE(Shelf)

/// Rooms of 50 shelves, each with a place, some fields and a neighbour.
std::string SceneOf(std::int64_t count) {
    std::string scene;
    for (std::int64_t i = 0; i < count; ++i) {
        scene += i == 0 ? "[" : i % 50 == 0 ? "]}," : ",";
        if (i % 50 == 0) scene += R"({"name":"Room)" + std::to_string(i / 50) + R"(","children":[)";
        scene += R"({"name":"Shelf)" + std::to_string(i % 50) +
                 R"(","at":[1,2,3],"Shelf":{"Width":2,"Offset":{"y":1},"Sizes":[1,2,3],"Next":"Shelf7"}})";
    }
    return scene + "]}]";
}

/// From the file's text to the last Awake, and its end. What one object costs must not grow with their number.
void LoadScene(benchmark::State& state) {
    Engine::Start({});
    const std::string text = SceneOf(state.range(0));
    for (auto _ : state) {
        Scene* scene = nullptr;
        Scenes::Add("Loaded", MakeObjects(ReadJson(text), "scene"), [&](Scene& loaded) { scene = &loaded; });
        Engine::Step(0);
        state.PauseTiming();
        Scenes::Unload(*scene);
        Engine::Steps(2);
        state.ResumeTiming();
    }
    Engine::Stop();
    state.counters["per object"] =
        benchmark::Counter(static_cast<double>(state.range(0)),
                           benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(LoadScene)->Arg(1'000)->Arg(5'000)->Arg(20'000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
