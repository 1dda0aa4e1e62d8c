/*
 * Measures how long uploading a save can hold up a single frame, with a local server in place of
 * the real one. The benchmark signs in, starts the cloud service and lets the first upload finish
 * before it times any. In each round it starts an upload and steps the engine until that is over,
 * and reports the longest step as the round's time. CloudSaveTime is the sign of success
 * throughout: it changes when a save has been uploaded.
 */
#include "FullSave.h"
#include "cloud/backend/NakamaService.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "engine/Engine.h"
#include "engine/services/SignIn.h"
#include "engine/services/desktop/FolderCloud.h"
#include "support/TempFolder.h"
#include "support/TestServer.h"
#include "support/Waiting.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

/// The longest frame of an upload and its purge; a save of 100 levels has 10 ms. The requests go over a socket,
/// and the stand-in answers them on the server's threads.
void UploadLongestFrame(benchmark::State& state) {
    // Declared before the server, whose handler keeps a reference to it, so the folder outlives
    // the server.
    const engine::TempFolder folder;
    engine::Engine::Start({.PersistentFolder = folder.Path, .IsDevelopmentBuild = true});
    const engine::TestServer server([&](const engine::TestServer::Request& request) {
        const engine::WebAnswer answer = engine::FolderCloud::Answer(
            folder.Path,
            {request.Method, request.Path, {{"Authorization", request.Headers.at("authorization")}}, request.Body});
        return engine::TestServer::Answer{.Status = answer.Status, .Body = std::string(answer.Text())};
    });
    game::GameSaveData::Open();
    game::GameSaveData& save = *game::GameSaveData::Instance();
    FillSave(save, static_cast<int>(state.range(0)));

    engine::SignIn::Current().Authenticate([](engine::SignInStatus) {});
    cloud::NakamaServiceConfig config;
    cloud::CloudSavesHelper::Configure(config);
    // Set after Configure has had the config in hand, so that these values are the ones Run
    // receives.
    config.ServerUrl = server.Address();
    config.ServerKey = "stand-in";
    config.Loggers.clear();
    cloud::NakamaService::Instance().Run(config);
    cloud::CloudSavesHelper::Run({});
    engine::StepUntil([&] { return save.CloudSaveTime != engine::DateTime(); });
    // The upload after the login has begun, and while it runs, no other one does.
    engine::StepUntil([&] {
        const engine::DateTime before = save.CloudSaveTime;
        const auto upload = cloud::CloudSavesHelper::UploadSaveAsync({});
        return engine::StepUntil([&] { return upload.IsOver(); }) && save.CloudSaveTime != before;
    });

    for (auto _ : state) {
        const engine::DateTime before = save.CloudSaveTime;
        std::chrono::duration<double> longest{};
        for (const auto upload = cloud::CloudSavesHelper::UploadSaveAsync({}); !upload.IsOver();) {
            // Gives the server's threads time to answer between frames. The clock starts after the
            // pause, so it isn't counted.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            const auto start = std::chrono::steady_clock::now();
            engine::Engine::Steps(1);
            longest = std::max<std::chrono::duration<double>>(longest, std::chrono::steady_clock::now() - start);
        }
        // With manual time the result is the mean of the longest frames of 20 uploads, not the
        // length of an upload.
        state.SetIterationTime(longest.count());
        // An upload that ended without a new time would otherwise pass for a very quick one.
        if (save.CloudSaveTime == before) state.SkipWithError("Nothing was uploaded.");
    }
    engine::Engine::Stop();
}
BENCHMARK(UploadLongestFrame)->Arg(10)->Arg(100)->Iterations(20)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
