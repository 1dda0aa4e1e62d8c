/*
 * Compares the engine's own way of saving and loading records, as text and as binary, with what
 * nlohmann::json needs for the same text. Each case builds its input from SaveOf, so for one
 * argument they work on equal data. The engine's path goes from struct to record to text or bytes,
 * and back again through LoadRecord. Every case reports its argument as N, from which the library
 * fits how the time grows.
 */
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/maths/Vector.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

namespace engine {
namespace {

/// As long as the longest records of the game.
struct Item {
    int Id = 1, Kind = 2, Level = 3, Count = 4, Price = 5, Room = 6, Shelf = 7, Row = 8, Cell = 9, Turn = 10;
    float Width = 0.1f, Height = 1.25f, Depth = 3, Weight = 4.75f, Gloss = 0.3f, Age = 12.5f, Delay = 0.25f;
    bool IsOpen = true, IsNew = false, IsLocked = false, WasMoved = true, IsPacked = false, IsBroken = false;
    // Tag, like Colors and Offset, gets no value of its own here, so the records contain empty
    // fields next to filled ones.
    std::string Name = "Teapot", Place = "Home/Kitchen/Shelf/Second row", Skin = "Blue", Tag, Note = "From grandmother";
    std::int64_t BoughtAt = 1'700'000'000'000, MovedAt = 1'700'000'000'001;
    double Seconds = 1234.5678;
    Vector3 Position{1.5f, 2.25f, 3}, Offset;
    std::vector<int> Neighbours{1, 2, 3}, Colors;
    int A = 1, B = 2, C = 3, D = 4, E = 5, F = 6, G = 7, H = 8, I = 9, J = 10, K = 11, L = 12, M = 13, N = 14;
    FIELDS(Item, Id, Kind, Level, Count, Price, Room, Shelf, Row, Cell, Turn, Width, Height, Depth, Weight, Gloss, Age,
           Delay, IsOpen, IsNew, IsLocked, WasMoved, IsPacked, IsBroken, Name, Place, Skin, Tag, Note, BoughtAt,
           MovedAt, Seconds, Position, Offset, Neighbours, Colors, A, B, C, D, E, F, G, H, I, J, K, L, M, N)
};
struct Save {
    std::vector<Item> Items;
    FIELDS(Save, Items)
};
REGISTER_TYPE(Save)

Save SaveOf(std::int64_t items) {
    Save save;
    // The new elements take the default values written in Item, so every record is the same and
    // the length of a document depends on the number of items alone.
    save.Items.resize(static_cast<std::size_t>(items));
    return save;
}

void SaveAsText(benchmark::State& state) {
    Save save = SaveOf(state.range(0));
    std::size_t length = 0;
    for (auto _ : state) length = WriteJson(WriteRecord(save)).size();
    // The size of one document, not a sum: each round overwrites length with the same number.
    state.counters["bytes"] = static_cast<double>(length);
    state.SetComplexityN(state.range(0));
}
void SaveAsBinary(benchmark::State& state) {
    Save save = SaveOf(state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(WriteBinaryJson(WriteRecord(save)));
    state.SetComplexityN(state.range(0));
}
void LoadText(benchmark::State& state) {
    // Written once, outside the loop, so that the time below is that of reading and filling in.
    std::string text = WriteJson(WriteRecord(SaveOf(state.range(0))));
    for (auto _ : state) {
        // Each round fills a fresh Save, so no vector or string from the round before can lend its
        // memory. Making and freeing it is part of the time.
        Save save;
        LoadRecord(save, ReadJson(text));
        benchmark::DoNotOptimize(save);
    }
    state.SetComplexityN(state.range(0));
}
void LoadBinary(benchmark::State& state) {
    auto bytes = WriteBinaryJson(WriteRecord(SaveOf(state.range(0))));
    for (auto _ : state) {
        Save save;
        LoadRecord(save, ReadBinaryJson(bytes));
        benchmark::DoNotOptimize(save);
    }
    state.SetComplexityN(state.range(0));
}
/// What the library alone needs for the same text, the measure for the two above: at most twice that.
void LibraryWritesText(benchmark::State& state) {
    // The engine's text is parsed back by the library, and ordered_json keeps the keys in the
    // order of that text. So dump() has the same fields to write as SaveAsText, without the step
    // from struct to record.
    auto document = nlohmann::ordered_json::parse(WriteJson(WriteRecord(SaveOf(state.range(0)))));
    for (auto _ : state) benchmark::DoNotOptimize(document.dump());
    state.SetComplexityN(state.range(0));
}
void LibraryReadsText(benchmark::State& state) {
    std::string text = WriteJson(WriteRecord(SaveOf(state.range(0))));
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(text));
    state.SetComplexityN(state.range(0));
}

// 100 records are a usual save, 3,200 are 2 MB.
#define DOCUMENTS(Case) BENCHMARK(Case)->Arg(100)->Arg(800)->Arg(3200)->Unit(benchmark::kMillisecond)->Complexity()
// Each engine case for text is followed by its counterpart from the library, which puts the two
// results to compare next to each other.
DOCUMENTS(SaveAsText);
DOCUMENTS(LibraryWritesText);
DOCUMENTS(LoadText);
DOCUMENTS(LibraryReadsText);
DOCUMENTS(SaveAsBinary);
DOCUMENTS(LoadBinary);

}  // namespace
}  // namespace engine
