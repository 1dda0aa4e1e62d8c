/*
 * Plays one story from start to end: a toggle is tapped, a button pressed and released, a counter
 * runs up, a spotlight frames the button and the screen darkens. All steps share one scene and one
 * running engine, so their order matters. Pictures are taken along the way, values are checked
 * between them, and logged complaints are checked at the end.
 */
#include "controls/ControlTest.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "play/Fingers.h"
#include "ui/animation/Confetti.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/controls/buttons/ZephraToggle.h"
#include "ui/controls/images/RectHoleImage.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/screens/HudManager.h"

#include <gmock/gmock.h>

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Fingers;

/// A gift is collected, as a player does it. The pictures show what moves.
TEST(MotionTest, AGiftIsCollected) {
    Engine::Start({.Display = engine::Display::OffScreen, .Width = 540, .Height = 960});
    std::vector<std::string> complaints;
    engine::Log::Message.Add([&](std::string_view text, std::string_view, engine::LogLevel level) {
        if (level != engine::LogLevel::Info) complaints.emplace_back(text);
    });
    // Twenty frames make a second, so 0.15 seconds are 3 steps. Rounding keeps a product just
    // under a whole number from losing a frame.
    auto wait = [](float seconds) { Engine::Steps(engine::RoundToInt(seconds * 20), 0.05f); };
    Senses player;
    engine::Scenes::Add("UiKit", *engine::ReadScene("UiKitMotion"));
    wait(0.4f);
    Fingers::Picture("Motion 1 opened");

    auto& toggle = *engine::FindFirst<ZephraToggle>();
    Fingers::Tap(toggle.Owner());
    EXPECT_FALSE(toggle.Value());

    auto& collect = *Fingers::Find("Screen/Collect")->Get<ZephraButton>();
    auto& gems = HudManager::Instance()->GetCurrencyControl(0);
    collect.Clicked.Add([&] {
        gems.SetValueTo(1250, 0.5f);
        engine::FindFirst<Confetti>()->Show();
    });
    const engine::Vector2 finger = Fingers::PlaceOf(collect.Owner());
    engine::DeviceInput::BeginTouch(0, finger);
    wait(0.1f);
    // TakeFelt returns all that was recorded since the services were built, so the tap on the
    // toggle would show up here too. The finger is still down, so Clicked has not run yet.
    EXPECT_THAT(player.TakeFelt(), testing::ElementsAre("sound", "press")) << "the toggle's first change was silent";
    Fingers::Picture("Motion 2 pressed");
    engine::DeviceInput::EndTouch(0, finger);
    wait(0.8f);
    Fingers::Picture("Motion 3 collected");
    EXPECT_EQ(gems.Owner().Below<engine::Text>()->Value(), "1250");

    auto& spotlight = *collect.Owner().Parent()->Below<RectHoleImage>(true);
    spotlight.Owner().SetActive(true);
    // The focus is given in the coordinates of the button's parent, under which the spotlight was
    // also found. Only x and y of the bounds are used.
    const engine::Bounds button = collect.Rect().BoundsInParent();
    spotlight.SetFocusedRect(engine::Rect::FromMinMax(button.Min().XY(), button.Max().XY()));
    wait(0.1f);
    Fingers::Picture("Motion 4 spotlight");

    HudManager::Instance()->ShowTransitShadow();
    wait(0.15f);
    Fingers::Picture("Motion 5 darkening");
    EXPECT_THAT(complaints, testing::IsEmpty());
    Engine::Stop();
}

}  // namespace
}  // namespace ui
