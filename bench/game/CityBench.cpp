/*
 * Runs the real game without drawing and times two moments in its city: an ordinary frame, and the
 * opening of the gallery. CityVisit prepares a save and a remote configuration, loads the main
 * scene and steps until the city's screen exists. The cases rely on that and fetch the screen
 * without asking whether it's there. Stopping the engine is left to its destructor.
 */
#include "engine/Engine.h"
#include "engine/assets/Content.h"
#include "engine/assets/Resources.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "meta/city/characters/SkinnedCustomerController.h"
#include "meta/city/screen/MainCityScreen.h"
#include "meta/city/traffic/Car.h"
#include "support/TempFolder.h"
#include "ui/screens/UIScreenLayout.h"

#include <benchmark/benchmark.h>

#include <stdexcept>
#include <string>

namespace city {

namespace {

constexpr float frame = 1.0f / 60;

/// The running game, in the city of a player who has completed that many rooms. Nothing is drawn.
class CityVisit {
public:
    explicit CityVisit(std::int64_t rooms) {
        std::string levels, completed;
        for (std::int64_t i = 0; i < rooms; ++i) {
            // Every id goes into both lists, so each level offered is also completed. Two rooms
            // give "room 0","room 1" as the completed ones; the comma is left out before the
            // first, and no rooms give two empty lists.
            const std::string id = "\"room " + std::to_string(i) + '"', comma = i ? "," : "";
            levels += comma + R"({"_id":)" + id + "}";
            completed += comma + id;
        }
        engine::StartOptions options;
        options.ContentFolder = "content";
        options.PersistentFolder = _folder.Path;
        options.Display = engine::Display::OffScreen;
        engine::Engine::Start(options);
        engine::Drawing::DrawOnDemand();
        // The levels and the save have to be in place before the scene "Main" is loaded, as the
        // game starts from them. Both come after Engine::Start, which is told the folder for saved
        // files.
        engine::DesktopPublisher::Current().RemoteConfigText = R"({"_mainLevels": [)" + levels + "]}";
        const std::string save = R"({"LevelNumber": 9, "_homeData": [{"_id": "home-02", "OpenedOnLevel": 1}],
            "_tutorials": {"TapToPin": false, "TapToHome": false}, "_completedLevels": [)" +
                                 completed + "]}";
        engine::Files::WriteAll("gamesave.json", engine::WriteBinaryJson(engine::ReadJson(save)));
        engine::Content::LoadScene("Main");
        // Steps of 0.1 s bring the game forward faster than real frames would. After 1,000 of
        // them, 100 s of game time, the benchmark gives up with an error instead of waiting
        // forever.
        for (int frames = 0; !ui::UIScreenLayout::FindScreen<MainCityScreen>(); engine::Engine::Step(0.1f))
            if (++frames > 1'000) throw std::runtime_error("the game doesn't reach the city");
        // Until the splash has gone and the people are out.
        for (int frames = 0; frames < 100; ++frames) engine::Engine::Step(0.1f);
    }
    ~CityVisit() { engine::Engine::Stop(); }
    CityVisit(const CityVisit&) = delete;
    CityVisit& operator=(const CityVisit&) = delete;

private:
    // A member, so it's there before the constructor's body runs and goes after the destructor's:
    // the engine has stopped by the time the folder is removed.
    const engine::TempFolder _folder;
};

/// All of a frame but drawing, with traffic and people: under 0.3 ms.
void CityFrame(benchmark::State& state) {
    const CityVisit visit(8);
    for (auto _ : state) engine::Engine::Step(frame);
    // Counted once after the loop, to show that the frames measured did have traffic and people in
    // them.
    state.counters["cars"] = static_cast<double>(engine::FindAll<Car>().size());
    state.counters["people"] = static_cast<double>(engine::FindAll<SkinnedCustomerController>().size());
}
BENCHMARK(CityFrame)->Unit(benchmark::kMillisecond);

/// Making the pages, showing the book and its first frame: under 20 ms for 500 rooms. Only the near pages get a photo.
void GalleryOpen(benchmark::State& state) {
    const CityVisit visit(state.range(0));
    MainCityScreen& screen = *ui::UIScreenLayout::FindScreen<MainCityScreen>();
    // Loaded before the loop, so that the time holds the cloning of the gallery but not the
    // loading of its template.
    const auto source = engine::Resources::Load<GalleryController>("city/Gallery");
    for (auto _ : state) {
        GalleryController& gallery = engine::Clone(*source, &screen.Owner());
        gallery.Initialize();
        gallery.Show();
        engine::Engine::Step(frame);

        state.PauseTiming();
        // One more frame, off the clock, before the photos are counted. Then the gallery is
        // destroyed at once, so the next round doesn't open a second one over it.
        engine::Engine::Step(frame);
        state.counters["photos"] = static_cast<double>(engine::FindAll<LevelPhoto>().size());
        engine::DestroyNow(&gallery.Owner());
        state.ResumeTiming();
    }
}
BENCHMARK(GalleryOpen)->Arg(10)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace city
