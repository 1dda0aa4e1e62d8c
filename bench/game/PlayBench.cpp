#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/data/Files.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "game/core/flow/GameManager.h"
#include "game/level/items/stuff/Stuff.h"
#include "support/TempFolder.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <stdexcept>
#include <string>

namespace game {
namespace {

/// A player who has just installed the game, and whose first room is a full one.
class NewPlayer {
public:
    explicit NewPlayer(std::int64_t items) {
        std::filesystem::copy("content", _folder / "content", std::filesystem::copy_options::recursive);
        std::string room = R"([{"use":"rooms/Level","children":[{"use":"rooms/Corner","name":"room","children":[)";
        constexpr const char* things[] = {"Mug", "Candle", "Book", "Plate", "Jar"};
        for (std::int64_t i = 0; i < items; ++i) {
            const auto column = static_cast<double>(i % 20), row = static_cast<double>(i / 20 % 20);
            room += (i ? "," : "") + std::string(R"({"use":"items/)") + things[i % 5] + R"(","name":"thing )" +
                    std::to_string(i) + R"(","at":[)" + std::to_string(0.4 * column - 3.8) + ",0.1," +
                    std::to_string(0.4 * row - 3.8) + "]}";
        }
        engine::Files::WriteText((_folder / "content/scenes/levels/TeaCorner_001_tutorial.json").string(),
                                 room + "]}]}]");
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

/// From the touch on the button to a room that can be played, apart from painting it: 200 ms for 300 items.
void PlayToRoom(benchmark::State& state) {
    const NewPlayer player(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        player.StartGame();
        state.ResumeTiming();
        NewPlayer::EnterLevel();
        state.PauseTiming();
        state.counters["items"] = static_cast<double>(engine::FindAll<Stuff>().size());
        engine::Engine::Stop();
        state.ResumeTiming();
    }
}
BENCHMARK(PlayToRoom)->Arg(10)->Arg(100)->Arg(300)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
