/*
 * Times path finding and walking on a square surface from which houses are carved. District builds
 * the surface, the houses and one character that is both agent and obstacle, and stops the engine
 * at its end. The cases differ in what changes between questions: the character's own hole,
 * nothing at all, or the character's place.
 */
#include "engine/Engine.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

/// A district of houses, as many as the argument says, with a character that stands in its own hole.
class District {
public:
    // The argument counts the houses along one side: 4 gives 16 houses on 40 by 40 units, 16 gives
    // 256 on 160 by 160. Each house stands in the middle of a 10 by 10 plot; with 4 to a side,
    // house 5 is at (15, 0, 15).
    explicit District(std::int64_t houses) {
        Engine::Start({});
        const auto side = static_cast<float>(10 * houses);
        SceneObject::New("ground").Add<NavSurface>().Outline = {{0, 0, 0}, {0, 0, side}, {side, 0, side}, {side, 0, 0}};
        for (int i = 0; i < houses * houses; ++i) {
            SceneObject& house = SceneObject::New("house");
            house.GetTransform().SetPosition(
                {static_cast<float>(i % houses) * 10 + 5, 0, static_cast<float>(i / houses) * 10 + 5});
            NavObstacle& obstacle = house.Add<NavObstacle>();
            obstacle.Size = {5, 5, 5};
            obstacle.Carves = true;
        }
        SceneObject& object = SceneObject::New("character");
        Walker = &object.Add<NavAgent>();
        Walker->Warp({0.9f, 0, 10});
        Own = &object.Add<NavObstacle>();
        Own->Carves = true;
        // Near the corner across from the start: (39, 0, 30) for a side of 40.
        Far = {side - 1, 0, side - 10};
    }
    ~District() { Engine::Stop(); }
    District(const District&) = delete;
    District& operator=(const District&) = delete;

    NavAgent* Walker;
    NavObstacle* Own;
    Vector3 Far;
};

void SetOut(benchmark::State& state) {
    District district(state.range(0));
    for (auto _ : state) {
        // Each round changes the carving twice and asks after each change, so no answer can rest
        // on an unchanged surface. It ends with the obstacle on, as it began.
        district.Own->SetEnabled(false);
        benchmark::DoNotOptimize(district.Walker->FindPath({8, 0, 1}));
        district.Own->SetEnabled(true);
        benchmark::DoNotOptimize(district.Walker->FindPath({8, 0, 1}));
    }
}
BENCHMARK(SetOut)->Arg(4)->Arg(16)->Unit(benchmark::kMicrosecond);

void FindLongWay(benchmark::State& state) {
    District district(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(district.Walker->FindPath(district.Far));
}
BENCHMARK(FindLongWay)->Arg(4)->Arg(16)->Unit(benchmark::kMicrosecond);

void WalkOneFrame(benchmark::State& state) {
    District district(state.range(0));
    // Otherwise a hole would travel along with the walker, and the cost of carving would mix with
    // that of walking.
    district.Own->SetEnabled(false);
    for (auto _ : state) {
        // Holds when the walker has no way to go, as after an arrival. It's then put back to the
        // start, so the loop can run for any number of rounds; that frame also bears the new
        // search.
        if (!district.Walker->HasPath()) {
            district.Walker->Warp({0.9f, 0, 10});
            district.Walker->SetDestination(district.Far);
        }
        NavAgent::StepAll(1.0f / 60);
    }
}
BENCHMARK(WalkOneFrame)->Arg(4)->Arg(16)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
