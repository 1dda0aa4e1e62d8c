#include "meta/home/screen/HomeScreen.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "ui/screens/HudManager.h"

namespace home {

bool HomeScreen::ShouldGoToHome() {
    if (!HomeUtils::HasCurrentHomeSettings()) return false;
    const std::shared_ptr<HomeData> data = HomeUtils::GetCurrentHomeData();
    if (!data || !data->OpenedOnLevel) return true;
    const int levelsSince = game::GameSaveData::Instance()->LevelNumber - *data->OpenedOnLevel;
    return levelsSince < game::GameSettings::Instance().OpenCityAfterLevel;
}

void HomeScreen::ShowCurrentHome(std::function<void()> closed, std::function<void(HomeScreen&)> shown,
                                 std::function<void()> failed) {
    game::AbstractShelf::RestoreDefaultCellSize();
    (void)ShowAsync({.Closed = std::move(closed),
                     .Shown = std::move(shown),
                     .Failed = std::move(failed),
                     .SceneName = HomeUtils::GetCurrentHomeSettings()->SceneName});
}
engine::Task<> HomeScreen::ShowAsync(Options options) {
    const engine::CancellationToken token = engine::CancellationSource::Global().Token();
    bool isThere = false;
    try {
        isThere = co_await game::AddressableHelper::TryDownloadIfRequiredAsync(options.SceneName, false, token);
    } catch (...) {
        engine::ReportException("downloading the home");
    }
    if (isThere)
        Show(std::move(options));
    else if (options.Failed)
        options.Failed();
}

void HomeScreen::OnLoaded() {
    UIScreen::OnLoaded();
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const std::shared_ptr<HomeData> data = save.GetHomeData(HomeUtils::GetCurrentHomeSettings()->Id, true);
    if (!data->OpenedOnLevel) data->OpenedOnLevel = save.LevelNumber;
    game::FeedbacksLibrary::Instance().PlayHomeMusicList();
    // What stands about has its place, so that nothing else is put there.
    for (game::Stuff* stuff : engine::FindAll<game::Stuff>()) stuff->SnapToClosestPossibleShelfAndKeepRotation(true);
    _playButton->Clicked.Add(this, &HomeScreen::OnPlay);
}

void HomeScreen::OnPlay() {
    SetInteractable(false);
    // A save from the cloud may take the home away meanwhile.
    ui::HudManager::Instance()->ShowTransitShadow([home = engine::Ref(this)] {
        if (home) home->Close();
    });
}

REGISTER_TYPE(HomeScreen)

}  // namespace home
