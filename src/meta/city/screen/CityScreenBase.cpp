/*
 * Carries a city screen from loading to leaving. OnLoaded sets up the canvas, shadows, music and
 * banner, while the tutorials gathered by AddPossibleTutorial wait for ShowTutorialIfNeeded.
 * CloseAndStartLevel and ReloadLocation both go through Leave, which blocks input, queues the
 * shadow restore and the caller's next step on ScreenClosed, and closes once the transit shadow
 * calls back. The held quality is static, so a screen replaced without passing through Leave
 * doesn't lose the values to put back.
 */
#include "meta/city/screen/CityScreenBase.h"

#include "engine/core/StaticState.h"
#include "engine/render/Quality.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/device/AdsService.h"
#include "framework/device/SoundBriselger.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "meta/events/SpecialEventsController.h"
#include "ui/screens/UIScreenLayout.h"

#include <algorithm>
#include <optional>

namespace city {

using game::GameManager;

/// The quality found by the first city screen since the last level. Later screens would find the city's own values.
static engine::StaticState<std::optional<engine::RenderQuality>> levelQuality;

static void UseCityShadows() {
    if (!*levelQuality) *levelQuality = engine::Quality();
    engine::Quality().ShadowDistance = 60;
    engine::Quality().ShadowResolution = engine::ShadowResolution::Medium;
}

static void RestoreShadows() {
    // Taking the value out empties the holder, so a second call changes nothing and the next city
    // screen captures afresh. If a level had a distance of 40, the city's 60 goes back to 40 here.
    const std::optional<engine::RenderQuality> found = std::exchange(*levelQuality, std::nullopt);
    if (!found) return;
    engine::Quality().ShadowDistance = found->ShadowDistance;
    engine::Quality().ShadowResolution = found->ShadowResolution;
}

void LocationSelector::LoadLocation(const std::string& locationName, std::function<void(CityScreenBase&)> shown,
                                    std::function<void()> failed) {
    CityScreenBase::Show({.Shown = std::move(shown), .Failed = std::move(failed), .SceneName = locationName});
}

void CityScreenBase::OnLoaded() {
    Canvas().SetPlaneDistance(1000);
    ui::UIScreenLayout::SendToBack(*this);
    UseCityShadows();
    if (auto* sounds = framework::SoundBriselger::Instance())
        sounds->PlayMusic(game::FeedbacksLibrary::Instance().CityMusic.Get());
    if (auto* ads = framework::AdsService::Instance()) ads->ShowBanner();
    UIScreen::OnLoaded();
}

void CityScreenBase::LiftButtonsAboveBanner() {
    // The shift is relative to the current position, so this belongs once in a screen's setup: a
    // root at y 20 moves to 150, and a second call would take it to 280.
    if (game::GameSettings::Instance().EnableBanner)
        _buttonsRoot->SetAnchoredPosition(_buttonsRoot->AnchoredPosition() + engine::Vector2{0, 130});
}

// Leaving the screen.

void CityScreenBase::SetCurrentLevel(const std::shared_ptr<game::LevelSettings>& level, bool replay) {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const game::GameSettings& settings = game::GameSettings::Instance();
    // The progress of a replay that was left must not count for an order of the same room.
    if (save.LevelReplay) save.ClearCurrentLevel(save.LevelName);
    // A replay needs a level, because its id is read unchecked. Without a replay, null is
    // accepted.
    if (replay) {
        save.ClearCurrentLevel(level->Id);
        save.ClearSpecialEventData(level->Id);
    } else if (level && settings.EnableQualityStars && save.ReusedLevels().contains(level->Id)) {
        save.SaveLevelStars(level->Id, 0);
    }
    GameManager::Instance()->SetCurrentLevel(level);
    // Written only now, because the check at the top needs the flag of the previous level.
    save.LevelReplay = replay;
    save.LevelAdditionalReward = replay ? settings.LevelReplayAdditionalReward : game::LevelReward{};
}

void CityScreenBase::CloseAndStartLevel(const std::shared_ptr<game::LevelSettings>& level, StartSource source,
                                        bool replay) {
    // Leave has the same guard, but by then SetCurrentLevel would already have changed the save
    // for a second tap.
    if (_isLeaving) return;
    SetCurrentLevel(level, replay);
    Leave([level, source] {
        game::AnalyticsHelper::TrackStartPlay(static_cast<int>(source), GameManager::GetLevelTrackingName(*level));
        GameManager::Instance()->SwitchToLevel();
    });
}

void CityScreenBase::Leave(std::function<void()> next) {
    // Sets the flag and tests its old value in one step, so the `next` of a later call is dropped.
    if (std::exchange(_isLeaving, true)) return;
    SetInteractable(false);
    // This doesn't go through DismissTutorial, the place where a tutorial's flag is cleared.
    game::TutorialController::Current().HideAll();
    // Added ahead of `next`, which may open another city screen that captures the quality anew.
    ScreenClosed.Add(RestoreShadows);
    ScreenClosed.Add(std::move(next));
    // A save from the cloud may take the screen away meanwhile.
    GameManager::Instance()->HudManager().ShowTransitShadow([self = engine::Ref(this)] {
        if (self) self->Close();
    });
}

void CityScreenBase::ReloadLocation() {
    Leave([] { GameManager::Instance()->LoadLocation(false); });
}

// Tutorials.

bool CityScreenBase::AddPossibleTutorial(std::shared_ptr<CityTutorialBase> tutorial) {
    if (!tutorial->IsPending()) return false;
    _possibleTutorialTypes.push_back(std::move(tutorial));
    return true;
}

void CityScreenBase::ShowTutorialIfNeeded() {
    if (_isLocked || _isLeaving || _possibleTutorialTypes.empty()) return;
    // The gift screen is about to open, and a tutorial's shade would make it impossible to close.
    if (GameManager::Instance()->SpecialEventsController().NextOwedReward()) return;
    // Among equal orders the first one added wins. With candidates of 0, 10 and 100, the last is
    // shown.
    _activeTutorial = *std::ranges::max_element(_possibleTutorialTypes, {}, &CityTutorialBase::Order);
    _activeTutorial->ShowTutorial();
}

void CityScreenBase::DismissTutorialIfNeeded() {
    if (_activeTutorial) _activeTutorial->DismissTutorial();
}

void CityScreenBase::LockTutorial() {
    _isLocked = true;
    DismissTutorialIfNeeded();
}

void CityScreenBase::UnlockTutorial() {
    // Does nothing without an earlier LockTutorial, so an unpaired call can't bring up a tutorial.
    if (std::exchange(_isLocked, false)) ShowTutorialIfNeeded();
}

}  // namespace city
