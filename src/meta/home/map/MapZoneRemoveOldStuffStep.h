#pragma once

#include "engine/core/Routine.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {
class Box;
class PackBox;
class RemovableFurniture;
class Stuff;
}  // namespace game

namespace home {

class HomeMap;

/// Clears a zone the way a level's packing stage does: the player drags the old items into pack boxes, sends the boxes
/// off, and then taps the old furniture away. Boxes, items, furniture and tutorials are the step's children.
///
/// The zone prepares the step, an action script starts it and records its completion, and the HUD can skip the packing.
class MapZoneRemoveOldStuffStep final : public engine::Component {
public:
    /// A running step still has boxes to pack.
    static bool CanSkipStep();
    /// Packs everything of that step, if there is one. The furniture is still the player's to remove.
    static void SkipRunningStep();

    // For the zone.
    void InitStep();
    /// The saved state is past this step.
    void AlreadyFinished();
    /// Items that are packed already follow their box.
    void SetTrashAndBoxesVisible(bool visible);

    // For the action script.
    void StartStep(HomeMap& map);
    bool IsStartedStep() const { return _isStartedStep; }
    bool IsCompleted() const { return _isCompleted; }
    void CleanUpAfterCompleteStep();

    /// The step has not been cleaned up.
    bool IsActive() const { return Owner().IsActive(); }

protected:
    void OnDestroy() override;

private:
    void LockRestOfMap(HomeMap& map);
    void Validate();
    void UpdatePackingProgress() const;
    void EnableRemovableFurniture();
    void OnStuffSnapped(game::Stuff& stuff, bool playFeedback);
    void OnBoxPacked(game::PackBox& box);
    void OnFurnitureRemoved(game::RemovableFurniture& piece);
    void TrackFirstTime(const char* step) const;
    engine::Routine PackEverything();

    std::vector<engine::Ref<game::RemovableFurniture>> _removables;
    std::vector<engine::Ref<game::PackBox>> _packBoxes;
    std::vector<engine::Ref<game::Stuff>> _stuffs;
    // Locked while the step runs.
    std::vector<engine::Ref<game::Stuff>> _visibleStuffBeforeStep;
    std::vector<engine::Ref<game::Box>> _homeBoxes;

    bool _isStartedStep = false;
    bool _isSkipping = false;
    bool _removablesEnabled = false;  ///< the furniture phase has begun
    bool _isCompleted = false;
    bool _firstTimeUserCleanTrashInHome = false;
    int _snapsCounter = 0;  ///< since the last interstitial
    int _removedFurnitureCount = 0;

    FIELDS(MapZoneRemoveOldStuffStep)
};

}  // namespace home
