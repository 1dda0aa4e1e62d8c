/*
 * Measures a whole start of the application host, from starting the engine to stopping it again.
 * Services are registered on a builder, and the engine is stepped until the last registered action
 * reports that it has run.
 */
#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/scene/SceneObject.h"
#include "framework/config/RemoteConfig.h"
#include "framework/device/LocalNotificationsService.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/StorageService.h"
#include "game/core/data/GameSaveData.h"
#include "support/TempFolder.h"
#include "ui/services/ZephraTools.h"

#include <benchmark/benchmark.h>

namespace {

/// From nothing to the end of the host's run, without what the player waits for on purpose: 50 ms at most.
void StartGame(benchmark::State& state) {
    // Shared by all rounds, so later starts find what earlier ones stored.
    const engine::TempFolder folder;
    engine::StartOptions options;
    options.PersistentFolder = folder.Path;
    for (auto _ : state) {
        engine::Engine::Start(options);
        engine::Clone(*engine::Resources::Load<engine::SceneObject>("Sound"));
        framework::AppHostBuilder builder;
        bool isDone = false;
        framework::AddStorageService(builder, game::GameSaveData::Open);
        framework::AddRemoteConfig(builder, [] { return std::string(R"({"_startingMoney": 500})"); });
        ui::AddZephraTools(builder);
        framework::AddLocalNotifications(builder);
        framework::AddPlatformSignIn(builder);
        // The loop below ends only through this flag; a run that never reaches the action would
        // step forever.
        builder.AddRunAction("end", [&isDone] { isDone = true; }, framework::AppHostLayer::Application);
        builder.Run();
        while (!isDone) engine::Engine::Step(0.1f);
        // Stopping isn't excluded from the time, and lets the next round start from nothing.
        engine::Engine::Stop();
    }
}
BENCHMARK(StartGame)->Unit(benchmark::kMillisecond);

}  // namespace
