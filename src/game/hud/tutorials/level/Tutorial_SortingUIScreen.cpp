/*
 * Opens the explaining screen and goes on to the next tutorial when it closes, or when it fails to
 * open, so the chain does not stop there.
 */
#include "game/hud/tutorials/level/Tutorial_SortingUIScreen.h"

#include "engine/data/Types.h"

namespace game {

void Tutorial_SortingUIScreen::ShouldBeShown() {
    const auto goOn = [this] { Finish(_nextTutorial.Get()); };
    SortingTutorialScreen::Show({.Parameters = _tutorialType, .Owner = this, .Closed = goOn, .Failed = goOn});
}

REGISTER_TYPE(Tutorial_SortingUIScreen)

}  // namespace game
