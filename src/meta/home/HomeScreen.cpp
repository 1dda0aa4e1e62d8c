/*
 * Decides whether the player is sent home, and runs the screen of the last home in the settings.
 * That home's first load stores the current level, from which ShouldGoToHome counts. Pressing play
 * locks the screen at once, while closing is left to the callback of the transit shadow.
 */
#include "meta/home/HomeScreen.h"

#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/LanguageSelectionController.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "meta/home/HomeData.h"
#include "ui/screens/HudManager.h"

namespace home {

static const HomeSettings* CurrentHome() {
    const auto& homes = game::GameSettings::Instance().HomeSettings;
    return homes.empty() ? nullptr : homes.back().get();
}

bool HomeScreen::ShouldGoToHome() {
    const HomeSettings* home = CurrentHome();
    if (!home) return false;
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const std::shared_ptr<HomeData> data = save.GetHomeData(home->Id);
    if (!data || !data->OpenedOnLevel) return true;
    // With a home opened on level 10 and OpenCityAfterLevel at 3, levels 10 to 12 lead home and
    // level 13 doesn't.
    return save.LevelNumber - *data->OpenedOnLevel < game::GameSettings::Instance().OpenCityAfterLevel;
}

void HomeScreen::ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown) {
    Show({.Closed = std::move(closed), .Shown = std::move(shown), .SceneName = CurrentHome()->SceneName});
}

void HomeScreen::OnLoaded() {
    UIScreen::OnLoaded();
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const std::shared_ptr<HomeData> data = save.GetHomeData(CurrentHome()->Id, true);
    // Written once; overwriting it on later visits would restart the count each time.
    if (!data->OpenedOnLevel) data->OpenedOnLevel = save.LevelNumber;
    _languages->Initialize(game::GameManager::Instance()->Languages());
    game::FeedbacksLibrary::Instance().PlayHomeMusicList();
    _playButton->Clicked.Add(this, &HomeScreen::OnPlay);
}

void HomeScreen::OnPlay() {
    SetInteractable(false);
    ui::HudManager::Instance()->ShowTransitShadow([this] { Close(); });
}

REGISTER_TYPE(HomeScreen)

}  // namespace home
