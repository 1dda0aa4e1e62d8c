#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/data/Files.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/data/LevelData.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

namespace game {
namespace {

/// The demo level, which has every stage, with that many more items in boxes of twenty.
std::string LevelOf(std::int64_t items) {
    constexpr std::int64_t perBox = 20;
    constexpr const char* things[] = {"Mug", "Candle", "Book", "Plate", "Jar"};
    std::string boxes;
    for (std::int64_t first = 0; first < items; first += perBox) {
        const std::int64_t box = first / perBox;
        boxes += R"({"use":"stages/Box","name":"box )" + std::to_string(box) + R"(","at":[)" +
                 std::to_string(box % 4 * 2 - 3) + ",0," + std::to_string(box / 4 * 2 - 3) +
                 R"(],"children":[{"name":"Content","children":[)";
        for (std::int64_t i = first; i < std::min(items, first + perBox); ++i)
            boxes += (i > first ? "," : "") + std::string(R"({"use":"items/)") + things[i % 5] + R"(","name":"thing )" +
                     std::to_string(i) + R"("})";
        boxes += "]}]},";
    }
    std::ifstream file("content/scenes/showcase/DemoLevel.json");
    std::string level(std::istreambuf_iterator<char>(file), {});
    return level.insert(level.find(R"({ "use": "stages/PremiumBox")"), boxes);
}

/// A player who has just installed the game, and whose first room is a full one.
class NewPlayer {
public:
    explicit NewPlayer(std::int64_t items) {
        std::filesystem::copy("content", _folder / "content", std::filesystem::copy_options::recursive);
        engine::Files::WriteText((_folder / "content/scenes/levels/TeaCorner_001_tutorial.json").string(),
                                 LevelOf(items));
    }
    ~NewPlayer() { engine::Engine::Stop(); }
    NewPlayer(const NewPlayer&) = delete;
    NewPlayer& operator=(const NewPlayer&) = delete;

    /// To the home screen. Long frames pass over what the player waits for on purpose.
    void StartGame() const {
        std::filesystem::remove_all(_folder / "device");
        engine::StartOptions options;
        options.ContentFolder = _folder / "content";
        options.PersistentFolder = _folder / "device";
        options.Display = engine::Display::OffScreen;
        engine::Engine::Start(options);
        engine::Drawing::DrawOnDemand();
        engine::Content::LoadScene("Main");
        WaitUntil([] { return PlayButton() != nullptr; });
    }
    static void EnterLevel() {
        PlayButton()->Clicked();
        WaitUntil([] { return GameManager::Instance()->IsLevelRunning(); });
        engine::Engine::Steps(3);
    }

private:
    static void WaitUntil(bool (*isTrue)()) {
        for (int frames = 0; !isTrue(); engine::Engine::Step(0.1f))
            if (++frames > 1'000) throw std::runtime_error("the game doesn't get there");
    }
    static engine::Button* PlayButton() {
        for (engine::Button* button : engine::FindAll<engine::Button>())
            if (button->Owner().Name() == "Play") return button;
        return nullptr;
    }

    const engine::TempFolder _temporary;
    const std::filesystem::path _folder = _temporary.Path;
};

/// All that the first scene does until the home is there, apart from painting it: 300 ms at most.
void StartToHome(benchmark::State& state) {
    const NewPlayer player(0);
    for (auto _ : state) {
        player.StartGame();
        state.PauseTiming();
        engine::Engine::Stop();
        state.ResumeTiming();
    }
}
BENCHMARK(StartToHome)->Unit(benchmark::kMillisecond);

/// From the touch on the button to a room that can be played, apart from painting it: 50 ms for 300 items.
void PlayToRoom(benchmark::State& state) {
    const NewPlayer player(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        player.StartGame();
        state.ResumeTiming();
        NewPlayer::EnterLevel();
        state.PauseTiming();
        state.counters["items"] = static_cast<double>(Level::Current()->Owner().AllBelow<Stuff>(true).size());
        engine::Engine::Stop();
        state.ResumeTiming();
    }
}
BENCHMARK(PlayToRoom)->Arg(10)->Arg(100)->Arg(300)->Iterations(10)->Unit(benchmark::kMillisecond);

/// All of a frame but drawing, while the boxes wait to be unpacked: 0.2 ms for the largest level, of 100 items.
void LevelFrame(benchmark::State& state) {
    const NewPlayer player(state.range(0));
    player.StartGame();
    GameSettings::Instance().OnlyUnpackingMode = true;
    NewPlayer::EnterLevel();
    engine::Engine::Steps(60, 0.1f);  // the boxes land, and the stage's popup goes
    const float timeBefore = Level::Current()->SaveData()->PlayTime;
    for (auto _ : state) engine::Engine::Step(1 / 60.0f);
    // A paused game, or one in another stage, would be measured as very fast.
    const Level& level = *Level::Current();
    if (level.SaveData()->PlayTime - timeBefore < 1 || level.CurrentStage()->StageName() != "unpacking")
        state.SkipWithError("the unpacking stage wasn't running");
    state.counters["boxes"] = static_cast<double>(engine::FindAll<Box>().size());
    state.counters["items"] = static_cast<double>(level.Owner().AllBelow<Stuff>(true).size());
}
BENCHMARK(LevelFrame)->Arg(100)->Arg(300)->Iterations(3'000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
