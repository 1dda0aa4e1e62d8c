#include "engine/Engine.h"
#include "engine/assets/SceneFile.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

/// All that happens in a frame of a furnished room, except drawing. It has to stay under a millisecond.
void ShowroomFrame(benchmark::State& state) {
    Engine::Start({});
    Scenes::Add("Showroom", ReadScene("Showroom").value());
    Engine::Steps(10);
    for (auto _ : state) Engine::Step(1.0f / 60);
    Engine::Stop();
}
BENCHMARK(ShowroomFrame)->Unit(benchmark::kMicrosecond);

/// Items that fell into a box and came to rest: a still room costs nothing but its empty frame.
void StillItemsFrame(benchmark::State& state) {
    Engine::Start({});
    SceneObject& floor = SceneObject::New("floor");
    floor.Add<BoxCollider>().SetSize({1000, 1, 1000});
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& item = SceneObject::New("item");
        item.GetTransform().SetPosition({static_cast<float>(i % 20) * 2, 1.1f, static_cast<float>(i / 20) * 2});
        item.Add<BoxCollider>();
        item.Add<RigidBody>();
    }
    Engine::Steps(120);
    for (auto _ : state) Engine::Step(1.0f / 60);
    Engine::Stop();
}
BENCHMARK(StillItemsFrame)->Arg(0)->Arg(300)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
