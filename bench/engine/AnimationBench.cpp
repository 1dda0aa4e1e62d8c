/*
 * Times one animation step, 1/60 of a second, for a group of figures that share a clip, once while
 * it loops and once after it has ended.
 */
#include "engine/Engine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

/// Figures with 14 bones each. What a clip holds at its end should cost next to nothing.
void AnimateFigures(benchmark::State& state, bool loops) {
    Engine::Start({});
    std::vector<AnimationClip::Track> tracks;
    const Curve swing({{0, -20, 0, 0}, {0.5f, 20, 0, 0}, {1, -20, 0, 0}});
    // Tracks and the child objects made below carry the same names, bone0 to bone13.
    for (int bone = 0; bone < 14; ++bone)
        tracks.push_back({"bone" + std::to_string(bone), AnimationClip::Property::Rotation, {swing, swing, swing}});
    auto* clip = new AnimationClip(1, loops, std::move(tracks), {});
    for (int figure = 0; figure < state.range(0); ++figure) {
        SceneObject& object = SceneObject::New("figure");
        for (int bone = 0; bone < 14; ++bone) SceneObject::New("bone" + std::to_string(bone), object);
        object.Add<ClipPlayer>().Play(clip);
    }
    // 100 steps of 1/60 s make about 1.67 s, more than the clip's 1 s: without looping it has
    // ended before timing begins.
    for (int i = 0; i < 100; ++i) ClipPlayer::StepAll(1.0f / 60);
    for (auto _ : state) ClipPlayer::StepAll(1.0f / 60);
    Engine::Stop();
}
BENCHMARK_CAPTURE(AnimateFigures, Walking, true)->Arg(10)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(AnimateFigures, AtTheEnd, false)->Arg(10)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
