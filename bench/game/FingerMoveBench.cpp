/*
 * Measures how long dragging a book takes in a room full of shelved things, for several room
 * sizes. FullRoom writes the room as JSON, turns it into a scene, snaps the things onto shelves
 * and picks up the book, so it must be complete before the first move. Each round then sets a
 * finger position, times the drag update alone and steps the engine outside the timed part. The
 * engine runs as long as the FullRoom object lives.
 */
#include "engine/Engine.h"
#include "engine/assets/SceneFile.h"
#include "engine/data/Json.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <numbers>

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;

/// Bookcases of four boards with five things on each, which fill the screen, and a book in the player's hand.
class FullRoom {
public:
    // Twenty things fill one bookcase, so sizes are best given as multiples of 20. 100 items make
    // 5 cases in lround(sqrt(2.5)) = 2 columns, 1,200 make 60 cases in 5 columns.
    explicit FullRoom(std::int64_t items) {
        engine::Engine::Start({});
        const auto cases = static_cast<int>(items / 20);
        const int columns = std::max(1, static_cast<int>(std::lround(std::sqrt(cases / 2.0))));
        // View size and floor grow with the columns, so that a larger room still fits the screen:
        // two columns give an OrthographicSize of 7.6.
        std::string room = R"([{"name":"View","Camera":{"IsMain":true,"IsOrthographic":true,"OrthographicSize":)" +
                           std::to_string(3.8 * columns) + R"(,"NearClip":-99,"FarClip":99},"turn":[32,0,0]},
            {"name":"floor","model":"surfaces/Floor","scale":[)" +
                           std::to_string(columns) + ",1," + std::to_string(columns) +
                           R"(],"BoxCollider":{},"GridShelf":{}})";
        for (int i = 0; i < cases; ++i) {
            // Centres the columns around zero: two columns stand at x = -2.1 and 2.1. The row
            // below is an integer division, so 5 cases in 2 columns get z = -6, 0 and 6.
            const float x = 4.2f * (static_cast<float>(i % columns) - static_cast<float>(columns - 1) / 2);
            const float z = 6 * (static_cast<float>(i / columns) - static_cast<float>(cases / columns) / 2);
            room += "," + Bookcase(i, x, z);
        }
        room += R"(,{"use":"items/Book","name":"book"}])";
        engine::Scenes::Add("Room", engine::MakeObjects(engine::ReadJson(room), "room"));
        engine::Engine::Step(0);
        // Only the loose book bears the name "book"; the shelved things are called "thing 0" to
        // "thing 19" in each case. The book is kept out of the snapping, and is dragged only after
        // the shelves are filled.
        for (Stuff* stuff : engine::FindAll<Stuff>()) {
            if (stuff->Name() == "book")
                _book = stuff;
            else if (stuff->SnapToClosestPossibleShelf())
                ++_placed;
        }
        _book->StartDrag({540, 960}, _fingerOffset, *engine::Camera::Main());
    }
    ~FullRoom() { engine::Engine::Stop(); }
    FullRoom(const FullRoom&) = delete;
    FullRoom& operator=(const FullRoom&) = delete;

    int Placed() const { return _placed; }
    /// The finger wanders over the whole screen.
    void MoveFinger() {
        // The two sines repeat after 317 and 211 moves. These share no factor, so the path closes
        // only after 66,887 moves, far more than a run makes. x stays within 40 to 1040 and y
        // within 60 to 1860.
        const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(++_move);
        _finger = {540 + 500 * std::sin(turn / 317), 960 + 900 * std::sin(turn / 211)};
    }
    // The timed part. It uses the position that MoveFinger set last, and returns whether the
    // book's view is in its Normal state after the update.
    bool CarryBook() {
        _book->DragUpdate(_finger, _fingerOffset, *engine::Camera::Main());
        return _book->CurrentView().CurrentViewState() == StuffView::ViewState::Normal;
    }

private:
    // Returns one JSON object whose children are four boards followed by twenty things. The things
    // are siblings of the boards, not their children, so their positions are relative to the case.
    static std::string Bookcase(int number, float x, float z) {
        const std::string at = std::to_string(x) + ",0," + std::to_string(z);
        std::string text = R"({"name":"case )" + std::to_string(number) + R"(","at":[)" + at + R"(],"layer":"Furniture",
            "BoxCollider":[{"Center":[0,3,0.56],"Size":[3.8,6,0.06]},{"Center":[0,1.73,0],"Size":[3.8,0.12,1.12]},
                           {"Center":[0,3.1,0],"Size":[3.8,0.12,1.12]},{"Center":[0,4.47,0],"Size":[3.8,0.12,1.12]}],
            "children":[)";
        std::string things;
        for (int board = 0; board < 4; ++board) {
            // Boards lie at 0.43, 1.80, 3.17 and 4.54. The upper three are 0.01 above the tops of
            // the case's horizontal colliders, such as 1.73 + 0.06 = 1.79.
            const float y = 0.43f + 1.37f * static_cast<float>(board);
            text +=
                (board ? "," : "") + std::string(R"({"name":"board )") + std::to_string(board) +
                R"(","model":"showcase/surfaces/Board","BoxCollider":{},"GridShelf":{"SideOrientation":"Auto","MaxHeight":1.24},"at":[0,)" +
                std::to_string(y) + ",-0.04]}";
            // Every thing begins with a comma, because the boards always come before it in the
            // list. Five things stand at x = -1.5 to 0.5, just above their board, with candles and
            // mugs taking turns.
            for (int i = 0; i < 5; ++i)
                things += R"(,{"use":"items/)" + std::string(i % 2 ? "Mug" : "Candle") + R"(","name":"thing )" +
                          std::to_string(board * 5 + i) + R"(","at":[)" +
                          std::to_string(0.5f * static_cast<float>(i) - 1.5f) + "," + std::to_string(y + 0.01f) +
                          ",0]}";
        }
        return text + things + "]}";
    }

    // StartDrag and every DragUpdate get the same offset.
    const Vector3 _fingerOffset{0, 1, 0};
    engine::Ref<Stuff> _book;
    Vector2 _finger;
    int _move = 0;
    // Counts successful snaps, without the book.
    int _placed = 0;
};

/// What a player feels as lag: rays into the room, the places they meet, the search of their grids, the preview. It may
/// take a thousandth of a second, and grow more slowly than the number of things.
void CarryAnItem(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    // Building the room happens before the loop and isn't measured.
    FullRoom room(state.range(0));
    std::vector<double> times;
    int found = 0;
    for (auto _ : state) {
        room.MoveFinger();
        const auto start = Clock::now();
        found += room.CarryBook();
        times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
        // Only this time counts for the result, as the benchmark is registered with UseManualTime.
        // The engine step below stays out of it.
        state.SetIterationTime(times.back());
        engine::Engine::Step(1 / 60.0f);
    }
    std::sort(times.begin(), times.end());
    // Sorted times give the percentiles by index: of 5,000 times, number 2,500 is the median and
    // number 4,950 has 99 % of the times before it.
    state.counters["median ms"] = times[times.size() / 2] * 1000;
    state.counters["99 % below ms"] = times[times.size() * 99 / 100] * 1000;
    // Should be close to the number of items; a lower value means that the measured room was
    // emptier than its size says.
    state.counters["placed"] = room.Placed();
    state.counters["over a place"] = static_cast<double>(found) / static_cast<double>(times.size());
}
BENCHMARK(CarryAnItem)
    ->Arg(100)
    ->Arg(300)
    ->Arg(1'200)
    ->UseManualTime()
    ->Iterations(5'000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
