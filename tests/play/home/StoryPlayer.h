#pragma once

#include "engine/Engine.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/level/stages/packing/RemovableFurniture.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/actions/MapActionScriptsController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZoneRemoveOldStuffStep.h"
#include "meta/home/map/buttons/MapObjectButtonAnchor.h"
#include "meta/home/map/objects/MapObject.h"
#include "meta/home/screen/HomeScreen.h"
#include "play/PlayTest.h"
#include "support/HomeSaves.h"
#include "ui/localization/LocalizedTextModule.h"

#include <functional>
#include <string>

namespace home {

/// Plays the shipped home with fingers, as a player would who always does the next thing on offer.
class StoryPlayer : public game::PlayTest {
protected:
    using Fingers = engine::Fingers;

    /// Keeps the player at home between levels, with enough to buy everything, and without offers.
    static constexpr const char* Rich = R"({"_openCityAfterLevel": 99, "_startingMoney": 5000, "_startingStars": 100,
                                            "_vipStoreScreenLevels": [], "_noAdsScreenLevels": []})";

    /// Starts the game with the main steps before that object or script done, and waits until nothing plays.
    void StartBefore(const std::string& step, const char* remoteConfig = Rich) {
        StartGame(remoteConfig, SaveBefore(step).c_str());
        ASSERT_TRUE(WaitUntil(IsSettled));
        Wait(1);
    }
    /// The phone pauses the game, which saves, and then ends it.
    void KillAndRestart(const char* remoteConfig = Rich) {
        engine::Engine::Pause(true);
        Restart();
        StartGame(remoteConfig);
    }

    static HomeMap& Map() { return HomeScreen::Find()->GetHomeMap(); }
    static MapCharactersController& People() { return Map().Characters(); }
    static HomeData& Data() { return *HomeUtils::GetCurrentHomeData(); }
    /// The object of the current main step, or else its script; empty after the last step.
    static std::string CurrentStep() {
        const auto& steps = HomeUtils::GetCurrentHomeSettings()->Progression;
        const auto index = static_cast<std::size_t>(Data().ProgressionStepIndex);
        if (index >= steps.size()) return {};
        return steps[index].ObjectId.empty() ? steps[index].ActionId : steps[index].ObjectId;
    }
    /// The home is open and no script plays.
    static bool IsSettled() {
        const auto* queue = engine::FindFirst<MapActionScriptsController>();
        return queue && !queue->IsPlaying();
    }
    /// The key of the line in the speech bubble; empty without one.
    static std::string Line() {
        const engine::SceneObject* words = Fingers::Find("Bubble/Fitter/Box/Words");
        return words ? words->Get<ui::LocalizedTextModule>()->Key() : "";
    }

    // Long frames, since most of the story is watching people walk.
    static void Wait(float seconds) {
        (void)WaitUntil([] { return false; }, seconds);
    }
    [[nodiscard]] static bool WaitUntil(const std::function<bool()>& isTrue, float seconds = 60) {
        for (float passed = 0; passed < seconds && !isTrue(); passed += LongFrame) engine::Engine::Step(LongFrame);
        return isTrue();
    }
    /// Plays on until the condition holds; it is asked after every frame or tap.
    [[nodiscard]] bool PlayUntil(const std::function<bool()>& isTrue, float seconds = 200) {
        for (float passed = 0; passed < seconds && !isTrue(); passed += LongFrame)
            if (!DoNextThing()) engine::Engine::Step(LongFrame);
        return isTrue();
    }
    [[nodiscard]] bool PlayUntilStep(const std::string& step, float seconds = 200) {
        return PlayUntil([&] { return IsSettled() && CurrentStep() == step; }, seconds);
    }

    static void TapPin(const std::string& objectId) {
        const MapObjectButtonAnchor& anchor = *Map().GetObject(objectId)->ButtonAnchor();
        ASSERT_TRUE(anchor.ButtonTransform() && anchor.ButtonTransform()->Owner().IsActive()) << objectId;
        Fingers::Tap(anchor.ButtonTransform()->Owner());
    }
    static void Picture(const std::string& name) { Fingers::Picture("home/" + name); }

    /// Is told what the player is about to tap, when that has settled: a line's key, "shop", "pin" and so on.
    std::function<void(const std::string&)> beforeTap = [](const std::string&) {};

private:
    static constexpr float LongFrame = 0.1f;

    bool DoNextThing() {
        if (game::GameManager::Instance()->IsLevelRunning()) return SkipLevel();
        if (const std::string line = Line(); !line.empty()) return TapIfThere("Conversations/Touch", line);
        if (TapIfThere("ChoosePartner/Choose", "choose partner") || TapIfThere("StarsTutorial/Close", "stars") ||
            TapIfThere("Item-0/Face/Buy", "shop") || TapIfThere("RepairPanel/Safe/Window/Buy", "repair"))
            return true;
        if (!HomeScreen::Find()) return false;
        if (ClearOldStuff()) return true;
        if (!IsSettled()) return HomeScreen::Find()->PlayButtonTutorialShown() && TapIfThere("Home/Play", "play");
        if (TapIfThere("PartnerPin/Content", "partner pin") || TapIfThere("CatPin/Content", "cat pin")) return true;
        const MapObject* next = Map().GetNextAvailableObject(true);
        if (!next || !next->ButtonAnchor() || !Map().Interactable()) return false;
        Wait(1);
        beforeTap("pin");
        TapPin(next->Id());
        return true;
    }
    bool TapIfThere(const char* path, const std::string& what) {
        if (!Fingers::Find(path)) return false;
        Wait(0.8f);
        if (!Fingers::Find(path)) return true;
        beforeTap(what);
        Fingers::Tap(*Fingers::Find(path));
        return true;
    }
    /// Packing has a test of its own: here it is skipped, and the old furniture is tapped away.
    bool ClearOldStuff() {
        if (MapZoneRemoveOldStuffStep::CanSkipStep()) {
            Wait(1.5f);
            beforeTap("clearing");
            MapZoneRemoveOldStuffStep::SkipRunningStep();
            return true;
        }
        for (game::RemovableFurniture* furniture : Map().Owner().AllBelow<game::RemovableFurniture>()) {
            if (!furniture->CanBeTapped()) continue;
            furniture->OnTap({});
            Wait(1);
            return true;
        }
        return false;
    }
    /// Levels have tests of their own: this one counts as played, and the player goes back home.
    static bool SkipLevel() {
        // Two are enough for the tutorials, and leave levels to go to however often the home is left.
        if (Save().CompletedLevelsCount() < 2)
            Save().SaveCompletedLevel(game::GameManager::Instance()->CurrentLevelScene());
        ++Save().LevelNumber;
        game::GameManager::Instance()->SetCurrentLevel(nullptr);
        game::GameManager::Instance()->LoadLocation(true);
        return true;
    }
};

}  // namespace home
