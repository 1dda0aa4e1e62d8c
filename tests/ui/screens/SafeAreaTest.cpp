/*
 * Checks that a SafeArea draws its rect in from the covered screen edges, measured in canvas
 * units, and that _expandArea gives part of that back.
 */
#include "engine/Engine.h"
#include "engine/render/Screen.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace ui {
namespace {

using engine::Vector2;
using testing::Contains;

TEST(SafeAreaTest, KeepsClearOfWhatCoversTheScreen) {
    engine::Engine::Start({});
    const engine::SceneObject& canvas =
        engine::MakeDescribed(R"({"rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasScaler": {}, "children": [
            {"name": "Safe", "rect": {}, "SafeArea": {}},
            {"name": "Wider", "rect": {}, "SafeArea": {"_expandArea": {"Top": 30, "Bottom": 30}}}]})");
    const auto& safe = engine::Find<engine::RectTransform>(canvas, "Safe");
    const auto& wider = engine::Find<engine::RectTransform>(canvas, "Wider");
    EXPECT_EQ(safe.Size(), (Vector2{1080, 1920}));

    // The free area starts at 20 and is 1880 high, so 2000 - 20 - 1880 = 100 are covered at the
    // top. The wider one gets 30 back on both sides: 70 remain at the top, and the bottom stops at
    // 0 instead of -10.
    engine::Screen::SetSize(1080, 2000, {0, 20, 1080, 1880});
    engine::Engine::Step(0.1f);
    EXPECT_EQ(safe.OffsetMin(), (Vector2{0, 20}));
    EXPECT_EQ(safe.OffsetMax(), (Vector2{0, -100}));
    EXPECT_EQ(wider.OffsetMin(), (Vector2{0, 0}));
    EXPECT_EQ(wider.OffsetMax(), (Vector2{0, -70}));

    // At the top 1200 - 20 - 1130 = 50 pixels are covered, which makes 100 units.
    engine::Screen::SetSize(540, 1200, {0, 20, 540, 1130});
    engine::Engine::Step(0.1f);
    EXPECT_EQ(safe.OffsetMin(), (Vector2{0, 40})) << "one pixel is two canvas units here";
    EXPECT_EQ(safe.OffsetMax(), (Vector2{0, -100}));
    engine::Engine::Stop();
}

}  // namespace
}  // namespace ui
