/*
 * Times whole frames with their drawing, rendered off screen. Program starts the engine for one
 * case and stops it when the case returns. Each case builds a scene, steps it before the timing so
 * that the first frame stays out of it, and then changes something, steps and reads back a pixel
 * in every round. Without the read-back the time could end before the picture is finished.
 */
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
#include <cmath>

namespace engine {
namespace {

// Ties the engine's run to a scope. Objects made in a case are reached through plain references,
// so Program has to be declared before them and outlive their use. It can't be copied, since a
// second destructor would stop the engine again.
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

/// Waits until the picture is complete.
void TakePixel() { Drawing::ScreenTexture().ReadBack(0, 0, 1, 1); }

/// Small things of 30 kinds: the number of calls follows the kinds, not the things.
void DrawItems(benchmark::State& state) {
    constexpr std::array models{"items/Mug",
                                "items/Plate",
                                "items/Bowl",
                                "items/Teapot",
                                "items/Bottle",
                                "items/Jar",
                                "items/Pan",
                                "items/Book",
                                "items/Books",
                                "items/Plant",
                                "items/Cactus",
                                "items/Vase",
                                "showcase/items/TallVase",
                                "items/Candle",
                                "items/Clock",
                                "items/Frame",
                                "items/Radio",
                                "showcase/items/Shoes",
                                "items/Hat",
                                "items/Teddy",
                                "items/ToyCar",
                                "showcase/items/Shirt",
                                "items/ToyBall",
                                "items/Blocks",
                                "items/Basket",
                                "showcase/furniture/Chair",
                                "outdoors/Grass",
                                "boxes/GiftBox",
                                "showcase/items/Sweater",
                                "items/TableLamp"};
    Program program(Display::OffScreen);
    auto& camera = SceneObject::New("Camera").Add<Camera>();
    camera.IsOrthographic = true;
    camera.OrthographicSize = 12;
    // The camera stays where it was made while the rows run from z = -12 to 12. A negative near
    // plane takes in what lies behind the camera too.
    camera.NearClip = -50;
    camera.GetTransform().SetEulerAngles({30, 0, 0});
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& item = SceneObject::New("Item");
        // Models are handed out in turn: with 30 items each appears once, with 300 ten times, so
        // the second run has more things but no new kinds.
        ShowMesh(item, *Resources::Load<Mesh>(models[static_cast<std::size_t>(i) % models.size()]));
        // Twelve to a row, by whole-number division: item 0 goes to (-6, 0, -12), and item 299 to
        // (5, 0, 12), since 299 % 12 is 11 and 299 / 12 is 24.
        item.GetTransform().SetPosition({static_cast<float>(i % 12 - 6), 0, static_cast<float>(i / 12 - 12)});
    }
    Engine::Step(0.01f);
    for (auto _ : state) {
        camera.OrthographicSize += 0.001f;  // or nothing had to be drawn
        Engine::Step(0.01f);
        TakePixel();
    }
    state.counters["calls"] = Drawing::Cost().DrawCalls;
    state.counters["uploads"] = Drawing::Cost().MeshUploads;
}
// CPU time is taken for the whole process, so work on threads other than this one counts as well.
BENCHMARK(DrawItems)->Arg(30)->Arg(300)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// The order matters: ShowroomPicture moves the view for everything from ViewMoves on, and the
// benchmark runs through the whole range from first to last. A new case that keeps the view still
// belongs before ViewMoves.
enum { OnlyPeople, ThingMoves, ViewMoves, ViewMovesAtReducedQuality };

/// A picture of a furnished room. What stays as it is isn't drawn again; somebody always breathes. The time is that of
/// all processors.
void ShowroomPicture(benchmark::State& state) {
    const Program program(Display::OffScreen);
    Scenes::Add("Showroom", ReadScene("Showroom").value());
    // Set before the first steps, so that what the reduced quality needs is built before timing
    // starts.
    if (state.range(0) == ViewMovesAtReducedQuality) {
        Quality().AntiAliasing = 0;
        Quality().Shadows = ShadowKind::Hard;
    }
    SceneObject& mug = SceneObject::New("Mug");
    ShowMesh(mug, *Resources::Load<Mesh>("items/Mug"));
    Engine::Steps(3, 0.01f);
    float moved = 0;
    for (auto _ : state) {
        moved += 0.01f;
        // The sine keeps the mug between x = -1 and 1 however many rounds are run, so it can't
        // wander off.
        if (state.range(0) == ThingMoves) mug.GetTransform().SetPosition({std::sin(moved), 3, 0});
        if (state.range(0) >= ViewMoves) Camera::Main()->OrthographicSize += 0.001f;
        Engine::Step(0.01f);
        TakePixel();
    }
}
BENCHMARK(ShowroomPicture)
    ->ArgName("moves")
    ->DenseRange(OnlyPeople, ViewMovesAtReducedQuality)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
