#pragma once

#include "game/level/stages/AbstractRatedStage.h"

#include <vector>

namespace game {

class PhysicsContainerShelf;
class StuffLine;
class TrashShelf;

/// The player takes items off a conveyor line and puts each on a place. The complete button shows while the line is
/// empty. The line and all items are below the stage's object.
class SortingStage final : public AbstractRatedStage {
public:
    static constexpr std::string_view Name = "sorting";

    std::string_view StageName() const override { return Name; }
    engine::Vector3 ScreenShotCameraOffset() const override { return engine::Vector3::Up; }
    void ForDebugConsole_TryToAutoComplete(int variantIdx, bool almostComplete) override;

    StuffLine* Line() const;  ///< unused

protected:
    void OnAwakeStage() override;
    void OnInitStageBeforeLoadFromSave() override;
    void OnWasLoadedFromSave(LevelData&, bool) override { InitAfterLoadFromSave(); }
    void OnRunStage() override;
    void OnCleanUpAfterComplete() override;

    Quality CalculateQuality() const override;
    void CompleteStage() override;
    void OnStuffSnapped(Stuff& stuff, bool playFeedbacks) override;
    void OnStuffLost(Stuff& stuff) override;
    bool MayShowEmoji(const Stuff& stuff) const override { return !IsOnLine(stuff); }
    float EmojiScale() const override;

private:
    void InitAfterLoadFromSave();
    bool IsOnLine(const Stuff& stuff) const;
    bool IsLineEmpty() const;
    void ValidateLevelAndShowCompleteButton(const Stuff* snapped);
    float UpdateStageProgress(bool firstTime) const;
    void HideEmptyPhysicsContainerStuff();
    void ShowEmojiIfNeeded(const Stuff& stuff) const;

    engine::Ref<engine::Transform> _static;  ///< the parent of the items that stand in the room from the start
    engine::Ref<StuffLine> _stuffLine;

    int _initialLineStuffCount = 0;
    std::vector<engine::Ref<PhysicsContainerShelf>> _physicsContainersStuff;  ///< those that are items themselves
    engine::Ref<TrashShelf> _trash;
    bool _isLineLaidOut = false;
    bool _userInputEnableInvalidStuffMode = false;
    bool _debugPlacementInProgress = false;

    FIELDS(SortingStage, _static, _stuffLine)
};

}  // namespace game
