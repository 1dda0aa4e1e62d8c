#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/level/stages/data/ISaveable.h"

#include <vector>

namespace game {

class AbstractStage;
class Room;
class RoomCamera;

/// The root of a level's scene: its rooms, what stands in them, and its record in the save.
class Level : public engine::Component {
public:
    /// The level in play; none on the maps between the levels.
    static Level* Current();

    float CellSize = 0.25f;  ///< of its places' grids

    RoomCamera* Camera() const { return _camera.Get(); }
    const std::vector<engine::Ref<Room>>& Rooms() const { return _rooms; }
    Room* CurrentRoom() const { return _currentRoom.Get(); }
    void ShowRoom(Room& room);
    /// What the player is at; none in a room that is only looked at.
    AbstractStage* CurrentStage() const;
    void SkipCurrentStage() {}

protected:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    void LoadLevelFromSave();
    LevelObjects CreateLevelObjectsSearchIndex() const;

    engine::Ref<RoomCamera> _camera;
    std::vector<engine::Ref<Room>> _rooms;
    engine::Ref<Room> _currentRoom;

    FIELDS(Level, CellSize)
};

}  // namespace game
