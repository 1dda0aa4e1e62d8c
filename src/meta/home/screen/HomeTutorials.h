#pragma once

#include "engine/core/Object.h"
#include "engine/tween/Tween.h"

namespace engine {
class RectTransform;
}

namespace home {

/// The home screen's two tutorials for one visit: tap the play button, and tap an object's pin.
class HomeTutorials {
public:
    HomeTutorials() = default;
    HomeTutorials(const HomeTutorials&) = delete;
    HomeTutorials& operator=(const HomeTutorials&) = delete;
    ~HomeTutorials() { _dismissal.Kill(); }

    /// The hand appears after `delay` seconds; unless `infinite`, it leaves 4 s later.
    void ShowTapToPlay(const engine::RectTransform& playButton, float delay, bool infinite, bool withShade);
    void DismissTapToPlay();
    bool IsTapToPlayShown() const { return _playButtonTutorialShown; }

    /// Shows at most once per visit and twice in the game, and only to beginners; answers whether it did.
    bool TryShowTapPin(const engine::RectTransform& pin);

private:
    bool _playButtonTutorialShown = false;
    bool _tapOnPinTutorialWasShownInThisScene = false;
    engine::Tween _dismissal;
};

}  // namespace home
