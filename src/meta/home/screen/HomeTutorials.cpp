/*
 * Points the tutorial hand at the play button or at a pin, and notes in the save that it has done
 * so. Both hints use the one shared TutorialController, so the pin hint first takes the play
 * button hint down.
 */
#include "meta/home/screen/HomeTutorials.h"

#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"

#include <utility>

namespace home {

using game::TutorialController;

void HomeTutorials::ShowTapToPlay(const engine::RectTransform& playButton, float delay, bool infinite, bool withShade) {
    game::GameSaveData::Instance()->Tutorials().HomeTapToStart = false;
    _playButtonTutorialShown = true;
    if (withShade) TutorialController::Current().Shade().ShowBindedToRectTransform(playButton, delay);
    TutorialController::Current().ClickTutorial().ShowBindedToUiObject(playButton, {10, -50, 0}, delay);
    // A timer left from an earlier call would cut the new hint short.
    _dismissal.Kill();
    if (!infinite) _dismissal = engine::DelayedCall(delay + 4, &playButton, [this] { DismissTapToPlay(); });
}

void HomeTutorials::DismissTapToPlay() {
    _dismissal.Kill();
    // HideAll clears whatever the controller shows, so it runs only while this hint's own flag is
    // set.
    if (std::exchange(_playButtonTutorialShown, false)) TutorialController::Current().HideAll();
}

bool HomeTutorials::TryShowTapPin(const engine::RectTransform& pin) {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    game::TutorialsData& flags = save.Tutorials();
    // A count of 0 or 1 passes; the second showing raises it to 2, and the third is refused.
    if (save.CompletedLevelsCount() > 2 || !flags.HomeTapToPin || flags.TapToPinCount > 1) return false;
    // Comes after the save checks, so a refused call does not use up the visit's one showing.
    if (std::exchange(_tapOnPinTutorialWasShownInThisScene, true)) return false;
    ++flags.TapToPinCount;

    DismissTapToPlay();
    TutorialController::Current().Shade().ShowBindedToRectTransform(pin);
    TutorialController::Current().ClickTutorial().ShowBindedToUiObject(pin, {0, -50, 0}, 0.8f);
    return true;
}

}  // namespace home
