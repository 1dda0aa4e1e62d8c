#include "engine/Engine.h"
#include "framework/storage/FileStore.h"
#include "game/core/data/GameSaveData.h"
#include "game/level/stages/data/LevelData.h"
#include "meta/home/data/HomeData.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

/// What a player has after that many levels, with a home for every ten.
void Fill(game::GameSaveData& save, int levels) {
    auto fill = [](game::LevelData& level, const std::string& name) {
        level.LevelSceneName = name;
        for (int i = 0; i < 60; ++i) {
            std::string path =
                name + "/Room/Kitchen/Furniture/Shelf" + std::to_string(i / 10) + "/Mug" + std::to_string(i);
            level.Stuff[path] = {.parentID = path.substr(0, path.rfind('/')), .pos = {0.5f, 0.25f * i, 1}};
        }
    };
    for (int i = 0; i < levels; ++i) {
        std::string level = "Level_" + std::to_string(i);
        save.SaveCompletedLevel(level);
        save.SaveLevelStars(level, 3);
        save.AddCollectedStuff(engine::Guid::New());
    }
    fill(*save.CurrentLevel(), "Level_Now");
    for (int i = 0; i < levels / 10; ++i) {
        auto home = save.GetHomeData("home-" + std::to_string(i), true);
        fill(home->LevelContent, "Home_" + std::to_string(i));
    }
}

/// Phones save while they are being put to sleep, so a full record (100 levels, 10 homes) has 5 ms. The CPU column is
/// the game's part; the rest is the disk, which is waited for once.
void SaveGame(benchmark::State& state) {
    const engine::TempFolder folder;
    engine::StartOptions options;
    options.PersistentFolder = folder.Path;
    engine::Engine::Start(options);
    game::GameSaveData::Open();
    Fill(*game::GameSaveData::Instance(), static_cast<int>(state.range(0)));
    for (auto _ : state) framework::ZephraGameSaveData::Save();
    state.counters["bytes"] = static_cast<double>(std::filesystem::file_size(folder.Path + "/gamesave.json"));
    state.SetComplexityN(state.range(0));
    engine::Engine::Stop();
}
BENCHMARK(SaveGame)->RangeMultiplier(10)->Range(10, 1000)->Unit(benchmark::kMillisecond)->Complexity();

}  // namespace
