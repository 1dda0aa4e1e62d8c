/*
 * Times single questions to the physics world, such as rays and overlaps, in a small and a large
 * room of equal density. Room lays the items out on a grid and picks random places and items, so
 * that the questions are spread over the whole floor. Comparing the runs with 100 and 10,000 items
 * shows how the cost grows with their number.
 */
#include "engine/Engine.h"
#include "engine/maths/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

#include <array>
#include <cmath>

namespace engine {
namespace {

/// A floor full of small things, as dense whatever their number: what a question costs may hardly grow with it.
class Room {
public:
    // The side is the root of the count, 10 for 100 items and 100 for 10,000, which leaves one
    // item per square unit in both.
    explicit Room(std::int64_t count) : _side(static_cast<int>(std::sqrt(static_cast<double>(count)))) {
        Engine::Start({});
        SceneObject& room = SceneObject::New("room");
        for (int i = 0; i < count; ++i) {
            SceneObject& item = SceneObject::New("item", room);
            item.GetTransform().SetPosition({static_cast<float>(i % _side), 0, static_cast<float>(i / _side)});
            // Turns differ from item to item but stay below 90 degrees: item 13 gets 91 % 90 = 1.
            item.GetTransform().SetRotation(Quaternion::Euler(0, static_cast<float>(i * 7 % 90), 0));
            item.Add<BoxCollider>();
            _items.push_back(&item.GetTransform());
        }
    }
    ~Room() { Engine::Stop(); }
    Room(const Room&) = delete;
    Room& operator=(const Room&) = delete;

    Vector3 AnyPlace() {
        const float x = _random.Float(0, static_cast<float>(_side));
        return {x, 0, _random.Float(0, static_cast<float>(_side))};
    }
    Transform& AnyItem() { return *_items[static_cast<std::size_t>(_random.Int(0, static_cast<int>(_items.size())))]; }

private:
    int _side;
    std::vector<Transform*> _items;
    RandomSource _random;
};

void RayFromAbove(benchmark::State& state) {
    Room room(state.range(0));
    for (auto _ : state) {
        // Starts 10 up and 10 to the left and falls at 45 degrees, so it meets the floor's plane y
        // = 0 just at the chosen place, after passing over others.
        const Ray ray{room.AnyPlace() + Vector3{-10, 10, 0}, {1, -1, 0}};
        benchmark::DoNotOptimize(Physics::Raycast(ray));
    }
}
BENCHMARK(RayFromAbove)->Arg(100)->Arg(10'000);

void OverlapTurnedBox(benchmark::State& state) {
    Room room(state.range(0));
    std::array<Collider*, 128> found;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Physics::OverlapBox(found, room.AnyPlace(), Vector3::One / 2, Quaternion::Euler(0, 30, 0)));
}
BENCHMARK(OverlapTurnedBox)->Arg(100)->Arg(10'000);

void MoveAndAsk(benchmark::State& state) {
    Room room(state.range(0));
    std::array<Collider*, 128> found;
    for (auto _ : state) {
        Transform& item = room.AnyItem();
        // A new place before each question means that the physics world has to take in a moved
        // collider every round. Items leave the grid over time, but their number and the floor
        // stay the same, and so does the average density.
        item.SetPosition(room.AnyPlace());
        benchmark::DoNotOptimize(Physics::OverlapSphere(found, item.Position(), 0.2f));
    }
}
BENCHMARK(MoveAndAsk)->Arg(100)->Arg(10'000);

}  // namespace
}  // namespace engine
