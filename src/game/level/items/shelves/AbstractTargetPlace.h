#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>

namespace game {

class Room;
class Stuff;

/// The direction towards the camera that shows the object: the main camera, or that of its home.
engine::Vector3 FindDirectionToCamera(const engine::SceneObject& object);

/// Base of everything that an item's placement rules can name.
class AbstractTargetPlace : public engine::Component {
public:
    virtual game::Room* GetTargetRoom() const { return _room.Get(); }
    /// A spot here that is valid for the item, for a hint to point at.
    virtual std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) = 0;
    /// Whether a rule that names this place also covers `place`. Furniture covers its shelves.
    virtual bool Contains(const AbstractTargetPlace& /*place*/) const { return false; }
    virtual bool IsWallShelf() const { return false; }
    virtual bool IsFloorShelf() const { return false; }
    virtual bool IsContainerShelf() const { return false; }
    /// Whether the item fits here at all.
    virtual bool SuitableForStuff(Stuff& /*stuff*/) const { return false; }

    game::Room* Room() const { return _room.Get(); }
    const engine::Vector3& DirectionToCamera() const { return _toCameraDirection; }

protected:
    // Each place calls both when it starts.
    void SaveCurrentRoom();
    /// The camera's direction never changes within a room, so it is cached.
    void SaveCamera() { _toCameraDirection = FindDirectionToCamera(Owner()); }

private:
    engine::Ref<game::Room> _room;
    engine::Vector3 _toCameraDirection;
};

}  // namespace game
