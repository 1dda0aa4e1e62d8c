#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/stages/data/ILevelObjectID.h"
#include "game/level/stages/data/ISaveable.h"

#include <string>
#include <vector>

namespace engine {
class Collider;
}

namespace game {

/// A door, lid or drawer that a click opens and closes. While it is closed, the places behind it are locked. An item in
/// its way sends it back. Its state is saved in the level's record.
class Door final : public engine::Component, public IClickable, public ISaveable, public ILevelObjectID {
public:
    bool Transparent = false;  ///< the player sees what is behind it
    bool CanBeBlockedByOtherDynamicObject = false;
    bool CanBeBlockedByStuffAndBox = true;

    engine::Event<Door&> OnDoorClick;  ///< a click has moved it

    bool IsOpen() const { return _currentState > 0; }
    bool IsMovingRightNow() const { return _move.IsPlaying(); }
    /// Some doors only open while another is closed.
    bool BlockedByOtherDoor() const;
    // These change the state at once, ignoring obstacles.
    void Open() { JumpToState(1); }
    void Close() { JumpToState(0); }
    void EnableTaps() { EnableCollider(true); }
    void DisableTaps() { EnableCollider(false); }

    // For authors.
    void SaveCloseState();  ///< unused
    void SaveOpenState();   ///< unused
    /// "Dresser: Drawer"
    std::string GetNameForEditor() const;  ///< unused
    /// Whether the space that the door sweeps shares at least half a cubic unit with the box.
    bool WillOverlapInOpenState(const engine::Bounds& bounds) const;  ///< unused

    void OnPointerDown(engine::Vector2) override {}
    void OnPointerUp(engine::Vector2) override {}
    void OnClick(engine::Vector2 screenPosition) override;
    bool CanBeClicked() const override { return true; }
    engine::Transform& ClickableTransform() const override { return GetTransform(); }

    const std::string& ID() const override { return _id; }
    void InitID() override { _id = Owner().Path(); }
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }

    void SaveToSaveData(LevelData& record) override;
    void RemoveFromSaveData(LevelData&) override {}
    bool SaveDataIsValid(const LevelData&, const LevelObjects&) const override { return true; }
    void LoadFromSaveData(LevelData& record, const LevelObjects& objects) override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    struct Pose {
        engine::Vector3 position, rotation, scale;
        float time;
        engine::Ease easing;
    };
    int StatesCount() const;
    Pose PoseOf(int state) const;
    bool IsInState(int state) const;
    void JumpToState(int state);
    void MoveTo(int state, bool stopsAtObstacles);
    void StateChanged() { ShouldSave(*this); }
    void EnableCollider(bool enable);
    std::vector<engine::Collider*> FindOverlaps() const;
    bool IsBlocked(const std::vector<engine::Collider*>& overlapsBefore) const;

    engine::Vector3 closePosition, closeRotation, closeScale = engine::Vector3::One;
    engine::Vector3 openPosition, openRotation, openScale = engine::Vector3::One;
    float closeTime = 0.15f, openTime = 0.25f;
    engine::Ease closeEasing = engine::Ease::Linear, openEasing = engine::Ease::OutBack;
    // For doors that open further with the next click: the third state and those after it. The first two entries stand
    // for closed and open, and are not read.
    std::vector<engine::Vector3> positions, rotations, scale;
    std::vector<float> times;
    std::vector<engine::Ease> easings;
    std::vector<engine::Ref<Door>> lockDoors;
    engine::Ref<Door> _otherLeaf;   ///< of a double door; both leaves name each other, and move together
    bool _autoAddLockDoors = true;  ///< it locks all places that it carries
    bool _checkPenetration = true;  ///< a mere touch doesn't block it

    std::string _id;
    int _currentState = 0;
    engine::Tween _move, _turn, _stretch;

    FIELDS(Door, closePosition, closeRotation, closeScale, openPosition, openRotation, openScale, closeTime, openTime,
           closeEasing, openEasing, positions, rotations, scale, times, easings, lockDoors, _otherLeaf, Transparent,
           _autoAddLockDoors, _checkPenetration, CanBeBlockedByOtherDynamicObject, CanBeBlockedByStuffAndBox)
};

}  // namespace game
