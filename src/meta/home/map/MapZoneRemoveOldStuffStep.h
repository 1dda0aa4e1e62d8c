#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {
class Box;
class PackingSession;
class RemovableFurniture;
class Stuff;
}  // namespace game

namespace home {

class HomeMap;

/// Clears a zone of its old things, as a level's packing stage does. Boxes, items, furniture and tutorials are the
/// step's children.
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
    bool IsStartedStep() const { return _isStartedStep; }  ///< unused
    bool IsCompleted() const;
    void CleanUpAfterCompleteStep();

    /// The step has not been cleaned up.
    bool IsActive() const { return Owner().IsActive(); }

protected:
    void OnDestroy() override;

private:
    void LockRestOfMap(HomeMap& map);
    void OnStuffSnapped(game::Stuff& stuff);
    void OnFurnitureRemoved(game::RemovableFurniture& piece);
    void TrackFirstTime(const char* step) const;

    engine::Ref<game::PackingSession> _session;
    // Locked while the step runs.
    std::vector<engine::Ref<game::Stuff>> _visibleStuffBeforeStep;
    std::vector<engine::Ref<game::Box>> _homeBoxes;

    bool _isStartedStep = false;
    bool _firstTimeUserCleanTrashInHome = false;
    int _snapsCounter = 0;  ///< since the last interstitial

    FIELDS(MapZoneRemoveOldStuffStep)
};

}  // namespace home
