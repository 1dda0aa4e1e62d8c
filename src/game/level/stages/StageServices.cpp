/*
 * Gives stages short calls to the HUD, adverts, haptics, effects and sounds, looking up the
 * service anew each time. The HUD is required, so `Progress` and `HideCompleteButtons` throw
 * without it, as `Hud` does. The only count, that of snaps, belongs to the caller.
 */
#include "game/level/stages/StageServices.h"

#include "engine/core/Errors.h"
#include "framework/device/AdsService.h"
#include "framework/host/AppHost.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"

namespace game::StageServices {

// Without an app host the adverts service isn't even asked for, and callers get null.
static framework::IAdsService* Ads() {
    return framework::AppHost::Instance() ? framework::AdsService::Instance() : nullptr;
}

GameHudManager& Hud() {
    if (GameHudManager* hud = GameHudManager::Instance()) return *hud;
    throw engine::InvalidOperation("A stage needs the game's HUD");
}

RoomProgressPanel& Progress() { return Hud().Progress(); }

void HideCompleteButtons() {
    Hud().HideCompleteButton();
    Hud().HideNextButton();
}

std::string LevelName() {
    const GameManager* game = GameManager::Instance();
    return game ? game->CurrentLevelScene() : std::string();
}

void ShowInterstitial(const std::string& placement) {
    if (framework::IAdsService* ads = Ads()) ads->ShowInterstitial(placement);
}

// With a minimum of 5, four calls only count; the fifth sets `snaps` back to 0 and asks for the
// advert. The count restarts even if there is no adverts service.
void CountSnapForAds(int& snaps, const std::string& placement) {
    if (++snaps < GameSettings::Instance().MinimumSnapsBeforeAds) return;
    snaps = 0;
    ShowInterstitial(placement);
}

void ShowBanner() {
    if (framework::IAdsService* ads = Ads()) ads->ShowBanner();
}

void PlayHaptic(framework::HapticFeedbackType type) {
    if (framework::AppHost::Instance()) framework::HapticService::Instance().DoFeedback(type);
}

void PlayEffect(const engine::Vector3& position, FXType type, float delay) {
    if (const GameManager* game = GameManager::Instance()) game->FXManager().PlayEffect(position, type, delay);
}

void PlaySnapFeedback() {
    if (const Feedback* snap = FeedbacksLibrary::Instance().StuffSnaps()) snap->Play();
}

}  // namespace game::StageServices
