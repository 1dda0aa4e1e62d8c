#include "FullSave.h"
#include "cloud/backend/NakamaService.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "engine/Engine.h"
#include "engine/services/SignIn.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace {

/// The longest frame of an upload and its purge; a save of 100 levels has 10 ms. The stand-in server works inside these
/// frames too, on its whole database, so a real server's frames are shorter.
void UploadLongestFrame(benchmark::State& state) {
    const engine::TempFolder folder;
    engine::Engine::Start({.PersistentFolder = folder.Path, .IsDevelopmentBuild = true});
    game::GameSaveData::Open();
    game::GameSaveData& save = *game::GameSaveData::Instance();
    FillSave(save, static_cast<int>(state.range(0)));

    engine::SignIn::Current().Authenticate([](engine::SignInStatus) {});
    cloud::NakamaServiceConfig config;
    cloud::CloudSavesHelper::Configure(config);
    config.ServerUrl = "folder://" + folder.Path + "/cloud";
    config.ServerKey = "stand-in";
    config.Loggers.clear();
    cloud::NakamaService::Instance().Run(config);
    cloud::CloudSavesHelper::Run({});
    engine::Engine::Steps(60);

    for (auto _ : state) {
        const engine::DateTime before = save.CloudSaveTime;
        std::chrono::duration<double> longest{};
        for (const auto upload = cloud::CloudSavesHelper::UploadSaveAsync({}); !upload.IsOver();) {
            const auto start = std::chrono::steady_clock::now();
            engine::Engine::Steps(1);
            longest = std::max<std::chrono::duration<double>>(longest, std::chrono::steady_clock::now() - start);
        }
        state.SetIterationTime(longest.count());
        if (save.CloudSaveTime == before) state.SkipWithError("Nothing was uploaded.");
    }
    engine::Engine::Stop();
}
BENCHMARK(UploadLongestFrame)->Arg(10)->Arg(100)->Iterations(20)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
