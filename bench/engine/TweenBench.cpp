/*
 * Measures the cost of tweens against a plain loop that does the same sums. PlainLoop sets the
 * floor, RunningTweens steps tweens that go on throughout, and WholeSequences also counts making
 * and ending them. Tweens are stepped by hand with a fixed frame, so no engine has to be started.
 * All report items per second, which makes the results comparable.
 */
#include "engine/tween/Sequence.h"
#include "engine/tween/Tween.h"

#include <benchmark/benchmark.h>

#include <memory>
#include <vector>

namespace engine {
namespace {

constexpr float Frame = 1 / 60.0f;

class Lamp : public Object {
public:
    float Glow() const { return _glow; }
    void SetGlow(float glow) { _glow = glow; }

private:
    float _glow = 0;
};

/// What running tweens are measured against: a loop that writes eased numbers.
void PlainLoop(benchmark::State& state) {
    struct Change {
        Ease Ease;
        float Time, Duration, From, To;
    };
    std::vector<Change> changes(static_cast<std::size_t>(state.range(0)), {Ease::Default, 0, 1000, 0, 1});
    std::vector<float> values(changes.size());
    for (auto _ : state) {
        for (std::size_t i = 0; i < changes.size(); ++i) {
            Change& change = changes[i];
            change.Time += Frame;
            values[i] = LerpUnclamped(change.From, change.To, Eased(change.Ease, change.Time / change.Duration));
        }
        benchmark::ClobberMemory();
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void RunningTweens(benchmark::State& state) {
    // Held by pointer, so that the lamps keep their addresses when the vector grows: each tween is
    // tied to its own lamp.
    std::vector<std::unique_ptr<Lamp>> lamps;
    for (std::int64_t i = 0; i < state.range(0); ++i) {
        lamps.push_back(std::make_unique<Lamp>());
        // 1,000 seconds are 60,000 steps of 1/60, and the tween loops besides, so the number
        // running doesn't shrink while it's timed.
        Tweens::To<&Lamp::Glow, &Lamp::SetGlow>(*lamps.back(), 1, 1000).SetLoops(-1);
    }
    for (auto _ : state) Tweens::Step(Frame, Frame);
    state.SetItemsProcessed(state.iterations() * state.range(0));
    state.SetComplexityN(state.range(0));
    lamps.clear();
    // With the lamps gone, one more step gives Tweens the chance to drop what lost its target,
    // before another case uses the same shared state.
    Tweens::Step(Frame, Frame);
}

/// Two steps and a call each, made, played and ended.
void WholeSequences(benchmark::State& state) {
    Lamp lamp;
    int calls = 0;
    for (auto _ : state) {
        for (std::int64_t i = 0; i < state.range(0); ++i)
            Sequence::New()
                .Append(Tweens::To<&Lamp::Glow, &Lamp::SetGlow>(lamp, 1, 0.1f))
                .Append(Tweens::To<&Lamp::Glow, &Lamp::SetGlow>(lamp, 0, 0.1f))
                .Call([&calls] { ++calls; });
        // Two tweens of 0.1 s need 12 frames of 1/60. The thirteenth leaves room for rounding, so
        // each round finishes its own sequences.
        for (int frame = 0; frame < 13; ++frame) Tweens::Step(Frame, Frame);
    }
    // Counts the callbacks that ran, one at the end of each sequence, and not those that were
    // merely made.
    state.SetItemsProcessed(calls);
    state.SetComplexityN(state.range(0));
}

BENCHMARK(PlainLoop)->Arg(500)->Arg(5000);
BENCHMARK(RunningTweens)->Arg(500)->Arg(5000)->Arg(50000)->Complexity();
BENCHMARK(WholeSequences)->Arg(50)->Arg(500)->Arg(5000)->Complexity();

}  // namespace
}  // namespace engine
