/*
 * Turns the camera to the player and, for a beginner, shows the play button with its tutorial and
 * waits frame by frame until that is gone. The step completes in either case.
 */
#include "meta/home/actions/story/H02_ForcePlayButtonTutorial.h"

#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/screen/HomeScreen.h"

namespace home {

engine::Routine H02_ForcePlayButtonTutorial::Run() {
    Map().Follow(Player());
    const engine::Ref<HomeScreen> screen = HomeScreen::Find();
    // A missing home screen or a start with stars also skips the tutorial, so the progression
    // cannot hang here.
    if (screen && !game::GameSettings::Instance().EnableStartGameWithStars &&
        game::GameSaveData::Instance()->CompletedLevelsCount() <= 1) {
        screen->ShowPlayButton();
        screen->ShowTapToPlayTutorial(0, true, true);
        while (screen->PlayButtonTutorialShown()) co_yield engine::NextFrame{};
        game::AnalyticsHelper::TrackTutorialStep("play_button");
    }
    SetComplete(true);
}

}  // namespace home
