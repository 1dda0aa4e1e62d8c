#pragma once

#include "game/level/stages/AbstractSnapStuffStage.h"

#include <vector>

namespace game {

class Box;
class Furniture;
class FurnitureBox;

/// Drops the furniture boxes into the room one at a time; from each the player chooses one piece. After the last, pins
/// let the player change a choice, and the complete button ends the stage.
///
/// With *automatic reordering*, the cell from which the first piece was taken is swapped with the third, rewarded cell
/// in every later box.
class FurnitureStage final : public AbstractSnapStuffStage {
public:
    static constexpr std::string_view Name = "furniture";

    std::string_view StageName() const override { return Name; }
    /// Only the crates come and go; chosen furniture stays in the room.
    void HideStageContent() override { HideAllBoxes(); }
    void ShowStageContent() override {}
    /// Every box without a choice gets the furniture of its first cell.
    void SkipStage() override;
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

    const std::vector<engine::Ref<FurnitureBox>>& Boxes() const { return _boxes; }  ///< unused
    /// The first box that has not been tapped yet, or none.
    FurnitureBox* GetNextNotOpenedBox() const;

protected:
    void OnInitStageBeforeLoadFromSave() override;
    void OnWasLoadedFromSave(LevelData& record, bool isCurrentStage) override;
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

private:
    void HideAllBoxes() const;
    void ShowOnlyThisBox(FurnitureBox& box);
    /// The next button while a box is left, else the pins and the complete button.
    void ShowOrHideCompleteButton();
    void ShowAllPins() const;
    void UpdateStageProgress() const;
    void Complete();
    void TrackSelectedVariants() const;
    bool IsAutoReorderEnabled() const;
    void SetRewardedVariantForAllBoxesExceptFirst(int iconIndex) const;

    void OnBoxUnpacked(Box& box);
    void OnBoxStuffStartShowing(FurnitureBox&, Furniture&) { ShowWholeRoom(); }
    void OnFurnitureChoosen(FurnitureBox& box, Furniture& furniture);
    void OnPin_CustomizePanelOpened(FurnitureBox&);
    void OnPin_CustomizePanelClosed(FurnitureBox&) { ShowOrHideCompleteButton(); }
    void OnRoomChanged(Room&);

    std::vector<engine::Ref<FurnitureBox>> _boxes;
    bool _arePinsShown = false;

    FIELDS(FurnitureStage)
};

}  // namespace game
