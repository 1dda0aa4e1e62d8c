#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Vector.h"
#include "engine/tasks/Routine.h"
#include "game/core/start/DeferredComponent.h"
#include "game/level/stages/data/ISaveable.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game {

class AbstractStage;
class DatingExtension;
class Room;
class RoomButton;
class RoomButtonsPanel;
class RoomCamera;
class Stuff;
class UserInputController;

/// The root of a level scene. It runs the level's stages, shows one room at a time, and hands the finished level to
/// `GameManager`.
///
/// - A *stage* is one step of the play: packing, choosing floor and walls, furnishing, unpacking, sorting. Stages run
///   in that fixed order; each decides when it is done and then calls `CompleteStage`.
/// - The *record* (`LevelData`) is the level's part of the save. Items, doors, boxes and chosen variants write their
///   entries into it as they change, so an interrupted level resumes where it stopped.
///
/// Start-up order, on which stages rely: `AwakeStage`, the settings' exclusions, `InitStageBeforeLoadFromSave`, the
/// record's entries, `WasLoadedFromSave` up to the saved stage, `RunStage`.
class Level : public DeferredComponent {
public:
    /// The level in play; none on the home and city screens.
    static Level* Current();

    float CellSize = 0.25f;  ///< edge of a grid cell, in world units

    engine::Event<Room&> RoomChanged;

    const std::string& LevelSceneName() const;
    /// Whether the level has been loaded, and its first stage set running.
    bool HasStarted() const { return _hasStarted; }
    /// The bound record; none before the level has started.
    LevelData* SaveData() const { return _saveData.get(); }
    /// Whether the player had completed no level, or exactly one, when this level was created.
    bool FirstUnfinishedLevelInGame() const { return _firstUnfinishedLevelInGame; }
    bool SecondUnfinishedLevelInGame() const { return _secondUnfinishedLevelInGame; }

    // Stages.

    /// In run order, skipped ones included.
    const std::vector<engine::Ref<AbstractStage>>& Stages() const { return _stages; }
    /// The stage that was started last.
    AbstractStage* CurrentStage() const { return _currentStage.Get(); }
    void CompleteStage(AbstractStage& stage);
    /// A packing stage only clears its items and boxes; any other stage is passed over.
    void SkipCurrentStage();
    /// The player is leaving or restarting the level: a stage that is just ending must not advance or complete it.
    void Abandon();

    // Rooms.

    const std::vector<engine::Ref<Room>>& Rooms() const { return _rooms; }
    Room* ActiveRoom() const { return _activeRoom.Get(); }
    void ShowRoom(Room& room);
    RoomButton* FindRoomButton(const Room* room) const;
    /// Calls `action` once per room, while only that room is active. Physics queries don't see hidden rooms, so this is
    /// how boxes and furniture find their floor there.
    void InEveryRoom(const std::function<void(Room&)>& action);

    // View and input.

    game::RoomCamera* RoomCamera() const;
    /// The direction in which the room camera looks.
    const engine::Vector3& CameraDirection() const { return _cameraDirection; }
    void MakeStuffVisibleOnCamera(const Stuff& stuff) const;
    UserInputController* UserInput() const { return _userInput.Get(); }
    bool IsUserInputEnable() const;
    void EnableUserInput() { SetUserInputEnabled(true); }
    void DisableUserInput() { SetUserInputEnabled(false); }
    void EnableStuffDrag() { SetStuffDragEnabled(true); }
    void DisableStuffDrag() { SetStuffDragEnabled(false); }
    /// The room buttons, which stand in the scene and would be in the photo.
    void ShowHUD() { SetRoomButtonsVisible(true); }
    void HideHUD() { SetRoomButtonsVisible(false); }

    void SetGridSellSizeForLevel() const;

protected:
    void DeferredAwake() override;
    void DeferredStart() override;
    void DeferredOnDisable() override;
    void Update() override;

private:
    void InitStages();
    void InitRoomsAndRoomButtons();
    void RemoteConfig_ExcludeStuff() const;
    void RemoteConfig_ExcludeBoxes() const;
    void RemoteConfig_SkipStages();
    bool IsStageSkipped(const std::string& name) const;
    void RemoteConfig_MergePremiumBoxesIfNeeded() const;

    void LoadLevelFromSave();
    void BindRecord(const std::vector<ISaveable*>& saveables, const LevelObjects& objects);

    engine::Routine Begin();
    void RunNextStageOrComplete();
    /// Shows the content of one stage, and hides that of all others.
    void ShowOnly(AbstractStage& stage) const;
    engine::Routine CompleteLevel();
    int QualityStars() const;

    Room* GetRoomById(const std::string& id) const;
    void ActivateOnly(const Room* room) const;
    void OnRoomButtonClicked(RoomButton& button);
    void OnStuffIsDroppedOnRoomButton(RoomButton& button, Stuff& stuff);
    void SetUserInputEnabled(bool enabled);
    void SetStuffDragEnabled(bool enabled);
    void SetRoomButtonsVisible(bool visible);

    std::vector<engine::Ref<AbstractStage>> _stages;
    engine::Ref<AbstractStage> _currentStage;
    std::shared_ptr<LevelData> _saveData;
    engine::Ref<DatingExtension> _dating;
    std::vector<engine::Ref<Room>> _rooms;
    engine::Ref<Room> _activeRoom;
    std::vector<engine::Ref<RoomButton>> _roomButtons;
    engine::Ref<RoomButtonsPanel> _roomButtonsPanel;
    engine::Ref<UserInputController> _userInput;
    mutable engine::Ref<game::RoomCamera> _roomCameraInternal;
    engine::Vector3 _cameraDirection;
    bool _firstUnfinishedLevelInGame = false;
    bool _secondUnfinishedLevelInGame = false;
    bool _specialEventLevel = false;
    bool _hasStarted = false;
    bool _isAbandoned = false;
    std::vector<std::string> _skipStagesNames;

    FIELDS(Level, CellSize)
};

}  // namespace game
