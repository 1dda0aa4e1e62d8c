#include "devconsole/core/DevConsole.h"
#include "devconsole/pages/FpsMeterOverlay.h"
#include "devconsole/pages/SystemInfoWindow.h"
#include "devconsole/pages/log/EngineLogConsolePage.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <memory>
#include <string>

namespace devconsole {
namespace {

/// Everything of a console that works in every frame: the default triggers, the meter and the log page.
class BenchConsole final : public DevConsole {
    void OnInitialize(IDevConsoleDesigner& designer) override {
        AddFpsMeterOverlay(designer);
        AddEngineLogPage(designer);
        AddSystemInfoWindow(AddPage(designer, "", true));
    }
};

/// A headless engine with an empty scene.
class Program {
public:
    explicit Program(bool withConsole) {
        engine::Engine::Start({.PersistentFolder = _folder.Path});
        if (!withConsole) return;
        std::make_shared<LogRecordsCache>()->TrySetAsCurrent();
        DevConsoleConfig config;
        Console.Init(config);
        engine::Engine::Steps(2);
    }
    ~Program() { engine::Engine::Stop(); }
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    BenchConsole Console;

private:
    engine::TempFolder _folder;
};

/// The difference between the two cases is what a closed console costs: under 0.01 ms.
void FrameWithClosedConsole(benchmark::State& state) {
    const Program program(state.range(0) != 0);
    for ([[maybe_unused]] auto frame : state) engine::Engine::Steps(1);
}
BENCHMARK(FrameWithClosedConsole)->ArgName("console")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

/// 100,000 errors onto the log page, in bursts of a given size with one frame after each.
void LogOf100000Messages(benchmark::State& state) {
    Program program(true);
    if (state.range(0) != 0) program.Console.Open();
    for ([[maybe_unused]] auto run : state) {
        for (int i = 1; i <= 100'000; ++i) {
            engine::Log::Message("Message " + std::to_string(i), "void Caller() (Caller.cpp:1)",
                                 engine::LogLevel::Error);
            if (i % state.range(1) == 0) engine::Engine::Steps(1);
        }
        while (LogRecordsCache::Current()->Count() > 0) engine::Engine::Steps(1);
    }
}
BENCHMARK(LogOf100000Messages)
    ->ArgNames({"open", "burst"})
    ->ArgsProduct({{0, 1}, {250, 100'000}})
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace devconsole
