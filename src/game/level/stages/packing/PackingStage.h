#pragma once

#include "game/level/stages/AbstractSnapStuffStage.h"
#include "game/level/stages/packing/PackingSession.h"

#include <vector>

namespace game {

class Furniture;

/// Clears the room of its old things in a `PackingSession`, and then completes by itself.
class PackingStage final : public AbstractSnapStuffStage {
public:
    static constexpr std::string_view Name = "packing";

    std::string_view StageName() const override { return Name; }
    bool CanSkipStage() const override { return IsRunning() && !_firstTutorialLevel && _session->CanSkipPacking(); }
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

    const PackingSession& Session() const { return *_session; }
    void SkipPackingTrash();

protected:
    void OnInitStageBeforeLoadFromSave() override;
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

private:
    void OccupyCells(const Room& room);
    /// Once the shown room is done, shows one that isn't.
    void ShowNextRoomIfNeeded();

    void OnStuffSnapped(Stuff& stuff);
    void OnBoxPacked();
    void OnRemovalStarted();
    void OnFurnitureRemoved(RemovableFurniture& piece);
    void OnPackingCompleted();
    void OnRoomChanged(Room& room);

    engine::Ref<PackingSession> _session;
    std::vector<engine::Ref<Furniture>> _furniture;
    bool _firstTutorialLevel = false;
    int _packedStuffCounter = 0;

    FIELDS(PackingStage)
};

}  // namespace game
