#pragma once

#include "engine/core/Routine.h"
#include "game/level/stages/AbstractSnapStuffStage.h"

#include <vector>

namespace game {

class Furniture;
class PackBox;
class RemovableFurniture;

/// Clears the room, in two phases. *Packing*: the player drags every old item into its pack box and taps the full boxes
/// away. *Removal*: the player taps the old furniture away. The stage then completes by itself.
class PackingStage final : public AbstractSnapStuffStage {
public:
    static constexpr std::string_view Name = "packing";

    std::string_view StageName() const override { return Name; }
    bool CanSkipStage() const override { return IsPacking() && !_isSkipping && !_firstTutorialLevel; }
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

    const std::vector<engine::Ref<PackBox>>& PackBoxes() const { return _packBoxes; }
    const std::vector<engine::Ref<RemovableFurniture>>& Removables() const { return _removables; }
    /// Puffs away the remaining items and boxes one by one, and goes on to the removal phase.
    void SkipPackingTrash();

protected:
    void OnInitStageBeforeLoadFromSave() override;
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

private:
    bool IsPacking() const { return IsRunning() && !_removablesEnabled; }
    bool AllBoxesPackedAndRemoved() const;
    bool AllFurnitureRemoved() const;
    void OccupyCells(const Room& room);
    float UpdatePackingProgress() const;
    void ValidateLevelAndShowCompleteButtonIfNeeded();
    void EnableRemovableFurnitureIfNeeded();
    void ShowRemovePins() const;
    engine::Routine ClearEverything();

    void OnStuffSnapped(Stuff& stuff, bool playFeedbacks);
    void OnBoxPacked(PackBox& box);
    void OnFurnitureRemoved(RemovableFurniture& piece);
    void OnRoomChanged(Room& room);

    std::vector<engine::Ref<Furniture>> _furniture;
    std::vector<engine::Ref<RemovableFurniture>> _removables;
    std::vector<engine::Ref<PackBox>> _packBoxes;
    StuffList _stuffs;
    bool _firstTutorialLevel = false;
    int _packedStuffCounter = 0;
    bool _removablesEnabled = false;
    int _removedFurnitureCount = 0;
    bool _isSkipping = false;

    FIELDS(PackingStage)
};

}  // namespace game
