#pragma once

#include "engine/assets/Content.h"
#include "engine/input/EventSystem.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Control.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"
#include "meta/city/screen/CityScreenBase.h"
#include "meta/home/screen/HomeScreen.h"
#include "play/Fingers.h"
#include "support/Waiting.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

namespace game {

/// Until the player sees where he is. The splash takes real time, and on a busy machine a lot of it, so the only limit
/// is that of the whole test.
[[nodiscard]] inline bool WaitForStart() {
    const auto isOver = [] {
        engine::Engine::Step(1.0f / 60);
        return !engine::Fingers::Find("AppSplash");
    };
    return engine::Fingers::Sees("AppSplash") && engine::StepUntil(isOver, std::chrono::minutes(30));
}

/// Waits for an object, by the end of its path, lets entrance animations end, and taps it.
inline void Tap(std::string_view path) {
    ASSERT_TRUE(engine::Fingers::Sees(path)) << path;
    engine::Fingers::Wait(1.5f);
    ASSERT_TRUE(engine::Fingers::Find(path)) << path;
    engine::Fingers::Tap(*engine::Fingers::Find(path));
}

[[nodiscard]] inline bool SeesHome() { return engine::Fingers::Sees("Home/Play"); }
/// Taps the play button. While a scene or a tutorial keeps the player from it, closes the home as the settings do.
inline void PlayFromHome() {
    ASSERT_TRUE(SeesHome());
    engine::Fingers::Wait(1.5f);
    const engine::SceneObject& play = *engine::Fingers::Find("Home/Play");
    const engine::SceneObject* hit = engine::EventSystem::HitAt(engine::Fingers::PlaceOf(play)).Object;
    if (hit && hit->InParents<engine::Button>() == play.Get<engine::Button>())
        engine::Fingers::Tap(play);
    else
        home::HomeScreen::Find()->ForceClose();
}

[[nodiscard]] inline bool SeesCity() { return engine::Fingers::Sees("City/Safe/Pins"); }
/// Starts an order of the main queue. A tutorial that is in the way counts as seen, and an event's offer is declined.
inline void PlayFromCity() {
    ASSERT_TRUE(SeesCity());
    if (engine::Fingers::Sees("EventOffer/Card", 0.3f)) {
        engine::Fingers::Wait(1);
        Tap("EventOffer/Card/Close");
    }
    ui::UIScreenLayout::FindScreen<city::CityScreenBase>()->LockTutorial();
    Tap(engine::Fingers::Find("Buttons/Play") ? "Buttons/Play" : "Pins/OrderPin");
    Tap("Default/Start");
}

/// Waits until a button is there, stands still and reacts, and taps it.
inline void TapWhenReady(std::string_view path) {
    engine::Vector2 place;
    int readyFrames = 0;
    const auto isReady = [&] {
        const engine::SceneObject* button = engine::Fingers::Find(path);
        if (!button || engine::CanvasRaycaster::IgnoresTouchesOn(*button)) return false;
        const engine::Vector2 before = std::exchange(place, engine::Fingers::PlaceOf(*button));
        const bool isStill = Distance(before, place) < 0.5f && button->GetTransform().Scale().x > 0.9f;
        readyFrames = isStill && button->Get<engine::Control>()->IsInteractableInHierarchy() ? readyFrames + 1 : 0;
        return readyFrames > 3;
    };
    ASSERT_TRUE(engine::Fingers::WaitUntil(isReady, 30)) << path;
    engine::Fingers::Tap(place);
}
[[nodiscard]] inline bool SeesNoMore(std::string_view path) {
    const bool isGone = engine::Fingers::WaitUntil([path] { return !engine::Fingers::Find(path); }, 30);
    engine::Fingers::Wait(0.05f);  // a screen reports its result a frame later
    return isGone;
}

/// Takes the plain reward on the result screen, or a subscriber's, and waits for the screen to go.
inline void TakeReward() {
    ASSERT_TRUE(engine::Fingers::Sees("Result/Panel"));
    TapWhenReady(engine::Fingers::Find("Result/Panel/Next")       ? "Result/Panel/Next"
                 : engine::Fingers::Find("Result/Panel/Continue") ? "Result/Panel/Continue"
                                                                  : "Multiply/Vip");
    ASSERT_TRUE(SeesNoMore("Result/Panel"));
}

/// Opens the gift boxes that cost nothing, and leaves the gift screen.
inline void OpenGifts() {
    ASSERT_TRUE(engine::Fingers::Sees("Gifts/Stage"));
    ASSERT_TRUE(engine::Fingers::WaitUntil(
        [] {
            for (const char* path : {"Gifts/Open", "Gifts/Pay/Vip", "Gifts/Close"})
                if (const engine::SceneObject* button = engine::Fingers::Find(path)) engine::Fingers::Tap(*button);
            engine::Fingers::Wait(0.3f);
            return !engine::Fingers::Find("Gifts/Stage");
        },
        3));
}

/// Takes the reward on the result screen, opens the gifts if any follow, and goes on.
inline void CloseResult() {
    TakeReward();
    if (engine::Fingers::Sees("Gifts/Stage", 0.3f)) OpenGifts();
}

/// Lets every stage complete itself, and presses the complete button wherever it is asked for.
inline void FinishLevel() {
    using engine::Fingers;
    ASSERT_TRUE(Fingers::WaitUntil([] { return Level::Current() && Level::Current()->CurrentStage(); }, 20));
    const engine::Ref<Level> level = Level::Current();
    // The level switches its input off when the last stage is done.
    for (int round = 0; level && level->IsUserInputEnable(); ++round) {
        ASSERT_LT(round, 60) << "the stage " << level->CurrentStage()->StageName() << " doesn't end";
        if (!Fingers::Find("Level/Complete")) level->CurrentStage()->ForDebugConsole_TryToAutoComplete(0, false);
        Fingers::Wait(0.6f);
        if (const engine::SceneObject* complete = Fingers::Find("Level/Complete")) Fingers::Tap(*complete);
    }
}

}  // namespace game
