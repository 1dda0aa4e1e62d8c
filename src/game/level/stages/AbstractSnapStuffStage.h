#pragma once

#include "game/level/stages/AbstractStage.h"

#include <algorithm>
#include <string>
#include <vector>

namespace game {

class Stuff;

/// Base of the stages in which the player puts things in place: it counts snaps for interstitials, checks the visible
/// items, and chooses and shows hints.
class AbstractSnapStuffStage : public AbstractStage {
public:
    using StuffList = std::vector<engine::Ref<Stuff>>;

    /// Whether every visible item stands on a valid place. Valid ones lose their outline.
    static bool ValidateVisibleStuff(const StuffList& items, bool showInvalidOutline);

protected:
    /// Counts one snap, and asks for an interstitial at every `MinimumSnapsBeforeAds`-th.
    void PlaySnapInterstitialIfNeeded(const std::string& placement);

    /// Tutorials start only while no box has been opened.
    void ShowTutorialsIfNeeded(const auto& boxes) {
        if (AllBoxesAreClosed(boxes)) TutorialsShouldBeShown();
    }
    static bool AllBoxesAreClosed(const auto& boxes) {
        return std::ranges::none_of(boxes, [](const auto& box) { return box->IsOpened; });
    }

    /// Whether an item stands on a wrong place and has no hint yet.
    static bool HasHintCandidate(const StuffList& items);

    // Both return the hinted item, or none, and report the hint to analytics.

    /// Chooses among the items of which `HasHintCandidate` speaks.
    Stuff* ShowBestStuffHint(const StuffList& items);
    Stuff* ShowBestFromPossibleHints(const StuffList& candidates);
    void ShowHintForStuff(Stuff& stuff, bool moveCameraToStuff);

private:
    int _snapsCounter = 0;
};

}  // namespace game
