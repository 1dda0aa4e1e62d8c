#pragma once

#include "game/level/stages/AbstractRatedStage.h"

#include <vector>

namespace game {

class Box;

/// The player opens the cardboard boxes and places their items. The complete button shows once every box is gone,
/// apart from premium boxes that were never opened; misplaced items only cost stars.
class UnpackingStage final : public AbstractRatedStage {
public:
    static constexpr std::string_view Name = "unpacking";

    std::string_view StageName() const override { return Name; }
    bool CanShowHint() const override { return _canShowHint && !IsCompleting() && HasHintCandidate(_stuffs); }
    void ShowHint() override { ShowBestStuffHint(_stuffs); }
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

    const std::vector<engine::Ref<Box>>& Boxes() const { return _boxes; }  ///< unused
    bool IsAllBoxesFullyUnpacked() const;

protected:
    void OnInitStageBeforeLoadFromSave() override;
    void OnWasLoadedFromSave(LevelData&, bool) override { _wasLoadedFromSave = true; }
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

    Quality CalculateQuality() const override;
    void CompleteStage() override;
    void OnStuffSnapped(Stuff& stuff, bool playFeedbacks) override;
    void OnStuffLost(Stuff& stuff) override;

private:
    void SetUpRoom(const Room& room);
    void DropBoxes();
    void ValidateLevelAndShowCompleteButtonIfNeeded(const Stuff* snapped);
    void UpdateStageProgress(bool firstTime) const;
    void OnBoxClicked(Box& box);
    void OnBoxUnpacked(Box& box);
    void OnPremiumBoxGifted(Box& box);
    void OnRoomChanged(Room&) { ValidateLevelAndShowCompleteButtonIfNeeded(nullptr); }

    std::vector<engine::Ref<Box>> _boxes;
    bool _wasLoadedFromSave = false;
    int _tapsCounter = 0;
    int _boxCounter = 0;
    int _stuffSnapCounter = 0;
    bool _canShowHint = false;

    FIELDS(UnpackingStage)
};

}  // namespace game
