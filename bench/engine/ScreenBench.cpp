/*
 * Times frames of a user interface: at rest, after small changes, while it fades or scrolls, and
 * when it is filled from a template. ListScreen starts the engine, builds a list of rows and runs
 * one frame, so the first layout and meshes are done before a case starts its loop. Frame is the
 * unit most cases repeat: an engine step followed by a request for the canvases' geometry. The
 * cases for touches and icons call their functions directly instead.
 */
#include "engine/Engine.h"
#include "engine/assets/Resources.h"
#include "engine/input/EventSystem.h"
#include "engine/render/CanvasPainter.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <benchmark/benchmark.h>

namespace engine {
namespace {

/// A list of rows with a picture and a label each, among ten other canvases.
class ListScreen {
public:
    explicit ListScreen(std::int64_t rows) {
        Engine::Start({});
        // Each pass overwrites List, so it ends up pointing at the last canvas's screen, and the
        // rows go there. The other canvases stay empty.
        for (int i = 0; i < 10; ++i) List = &NewCanvas();
        List->Owner().Add<CanvasRaycaster>();
        List->Owner().Add<CanvasGroup>();
        List->Owner().Add<VerticalLayout>();
        const auto font = Resources::Load<Font>("Main");
        const auto sprite = Resources::Load<Sprite>("icons/Gem");
        for (int i = 0; i < rows; ++i) {
            RectTransform& row = RectTransform::New("row", List->Owner());
            row.Owner().Add<Image>().SetSprite(sprite.Get());
            Labels.push_back(&RectTransform::New("label", row.Owner()).Owner().Add<Text>());
            Labels.back()->SetFont(font.Get());
            Labels.back()->SetValue("1,250");
        }
        Frame();
    }
    ~ListScreen() { Engine::Stop(); }
    ListScreen(const ListScreen&) = delete;
    ListScreen& operator=(const ListScreen&) = delete;

    static void Frame() {
        Engine::Step(0.016f);
        // Asking for the geometry here makes its rebuilding part of the frame. Without it, a
        // change to a label could go by without its mesh being timed.
        benchmark::DoNotOptimize(CanvasGeometries(nullptr));
    }

    RectTransform* List = nullptr;
    std::vector<Text*> Labels;

private:
    // Returns the child called "screen", not the canvas itself. The layout, the group and the
    // raycaster are therefore added one level below the Canvas, and scrolling moves this child
    // while the canvas stays in place.
    static RectTransform& NewCanvas() {
        SceneObject& object = SceneObject::New("canvas");
        auto& canvas = object.Add<RectTransform>();
        object.Add<Canvas>().SetMode(CanvasMode::Overlay);
        return RectTransform::New("screen", canvas.Owner());
    }
};

/// What a frame costs when nothing changes; the same for any number of rows.
void StillScreen(benchmark::State& state) {
    ListScreen screen(state.range(0));
    // Both counters run on across the whole program, so the work of the constructor's frame is
    // taken off. What is reported is the sum over the rounds of the loop; zero means that nothing
    // was placed or built again.
    const auto placed = Layout::PlaceCount(), meshes = CanvasContent::WorkDone().Meshes;
    for (auto _ : state) ListScreen::Frame();
    state.counters["placed"] = static_cast<double>(Layout::PlaceCount() - placed);
    state.counters["meshes"] = static_cast<double>(CanvasContent::WorkDone().Meshes - meshes);
}
BENCHMARK(StillScreen)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

void ChangeOneLabel(benchmark::State& state) {
    ListScreen screen(state.range(0));
    int number = 0;
    for (auto _ : state) {
        // A new number each time, so the text really changes. The index needs at least four rows.
        screen.Labels[3]->SetValue(std::to_string(++number));
        ListScreen::Frame();
    }
}
BENCHMARK(ChangeOneLabel)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

void ScrollRows(benchmark::State& state) {
    ListScreen screen(state.range(0));
    const auto placed = Layout::PlaceCount();
    for (auto _ : state) {
        // Moves the parent of the rows by one unit each round; the counter below tells whether any
        // layout had to be done again for that.
        screen.List->SetAnchoredPosition(screen.List->AnchoredPosition() + Vector2{0, 1});
        ListScreen::Frame();
    }
    state.counters["placed"] = static_cast<double>(Layout::PlaceCount() - placed);
}
BENCHMARK(ScrollRows)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

void FadeScreen(benchmark::State& state) {
    ListScreen screen(state.range(0));
    auto& group = *screen.List->Get<CanvasGroup>();
    float alpha = 1;
    for (auto _ : state) {
        // Falls from 1 by 0.01 a round to about 0.5 and then jumps back to 1, so the value differs
        // from the last one in every round and the screen stays visible.
        group.SetAlpha(alpha = alpha > 0.5f ? alpha - 0.01f : 1);
        ListScreen::Frame();
    }
}
BENCHMARK(FadeScreen)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

void FindTouched(benchmark::State& state) {
    ListScreen screen(state.range(0));
    // No frame runs between the questions: this is the search alone, on a screen that doesn't
    // change.
    for (auto _ : state) benchmark::DoNotOptimize(EventSystem::HitAt({500, 900}));
}
BENCHMARK(FindTouched)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

/// From a template to a painted screen.
void OpenScreen(benchmark::State& state) {
    ListScreen screen(0);
    const auto button = Resources::Load<SceneObject>("ui/Button");
    for (auto _ : state) {
        SceneObject& parent = screen.List->Owner();
        std::vector<SceneObject*> buttons;
        // The clones become children of the vertical layout, so the frame that follows has to
        // place them as well as build their meshes.
        for (int i = 0; i < state.range(0); ++i) buttons.push_back(&Clone(*button, &parent));
        ListScreen::Frame();
        state.PauseTiming();
        // Taken away while the clock stands, so that every round starts with an empty list and the
        // time covers opening only.
        for (SceneObject* made : buttons) DestroyNow(made);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenScreen)->Arg(10)->Arg(100)->Unit(benchmark::kMicrosecond);

void DrawIcon(benchmark::State& state) {
    ListScreen screen(0);
    for (auto _ : state) {
        const auto sprite = Resources::Load<Sprite>("icons/Gift");
        // Given back at once; otherwise later rounds could be served with the sprite from the
        // first.
        Resources::Release(sprite.Get());
    }
}
BENCHMARK(DrawIcon)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
