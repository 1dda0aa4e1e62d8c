#include "FullSave.h"
#include "engine/Engine.h"
#include "framework/storage/FileStore.h"
#include "game/core/data/GameSaveData.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

/// Phones save while they are being put to sleep, so a full record (100 levels, 10 homes) has 5 ms. The CPU column is
/// the game's part; the rest is the disk, which is waited for once.
void SaveGame(benchmark::State& state) {
    const engine::TempFolder folder;
    engine::StartOptions options;
    options.PersistentFolder = folder.Path;
    engine::Engine::Start(options);
    game::GameSaveData::Open();
    FillSave(*game::GameSaveData::Instance(), static_cast<int>(state.range(0)));
    for (auto _ : state) framework::ZephraGameSaveData::Save();
    state.counters["bytes"] = static_cast<double>(std::filesystem::file_size(folder.Path + "/gamesave.json"));
    state.SetComplexityN(state.range(0));
    engine::Engine::Stop();
}
BENCHMARK(SaveGame)->RangeMultiplier(10)->Range(10, 1000)->Unit(benchmark::kMillisecond)->Complexity();

}  // namespace
