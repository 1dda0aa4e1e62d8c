/*
 * Measures opening the store screen, both repeatedly in one running game and as the first opening
 * after a start. Both cases start the game off screen, ask for the store and step frames until it
 * is found. Starting and closing happen outside the measured time.
 */
#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/core/Streaming.h"
#include "engine/render/Drawing.h"
#include "engine/ui/layout/Layout.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/store/StoreScreen.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <stdexcept>

namespace game {
namespace {

// Null while no store is open; the waiting loops rely on that.
StoreScreen* OpenedStore() { return ui::UIScreenLayout::FindScreen<StoreScreen>(); }

// Takes a plain function pointer, so the conditions can't capture anything. Gives up with an
// exception after 1,000 frames.
void StepUntil(bool (*isTrue)(), float frameSeconds) {
    for (int frames = 0; !isTrue(); engine::Engine::Step(frameSeconds))
        if (++frames > 1'000) throw std::runtime_error("the game doesn't get there");
}

void StartGame(const engine::TempFolder& device) {
    engine::StartOptions options;
    options.PersistentFolder = device.Path;
    options.Display = engine::Display::OffScreen;
    engine::Engine::Start(options);
    engine::Drawing::DrawOnDemand();
    engine::Streaming::TurnOn();  // as in a window
    engine::Content::LoadScene("Main");
    // The manager may not exist during the first frames, hence the test for null before IsInited.
    StepUntil([] { return GameManager::Instance() && GameManager::Instance()->IsInited(); }, 0.1f);
}

// Lays everything out before returning, so that the layout's cost falls into the measured time and
// not into a later frame.
void ShowStore() {
    GameManager::ShowStoreScreen();
    StepUntil([] { return OpenedStore() != nullptr; }, 1.0f / 60);
    engine::Layout::UpdateAll();
}

/// From the tap to the laid-out store, without drawing and fades: under 10 ms.
void OpenStore(benchmark::State& state) {
    // Declared before the start, so that the folder outlives the engine that uses it.
    const engine::TempFolder device;
    StartGame(device);
    for (auto _ : state) {
        ShowStore();

        state.PauseTiming();
        OpenedStore()->Close();
        // Without this wait, the next ShowStore could find the old screen and return at once.
        StepUntil([] { return OpenedStore() == nullptr; }, 0.1f);
        state.ResumeTiming();
    }
    engine::Engine::Stop();
}
BENCHMARK(OpenStore)->Iterations(50)->Unit(benchmark::kMillisecond);

/// The same for the first opening after a start, when none of the store's sprites is cached.
void OpenStoreFirstTime(benchmark::State& state) {
    const engine::TempFolder device;
    for (auto _ : state) {
        state.PauseTiming();
        StartGame(device);
        // Two seconds of game time let the start's remaining work pass before the clock runs.
        engine::Engine::Steps(20, 0.1f);
        state.ResumeTiming();

        ShowStore();
    }
    engine::Engine::Stop();
}
BENCHMARK(OpenStoreFirstTime)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
