#pragma once

#include "engine/core/Vector.h"
#include "engine/scene/Component.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>

namespace game {

class Room;
class Stuff;

/// The direction towards the camera that shows the object: the main camera, or that of its home.
engine::Vector3 FindDirectionToCamera(const engine::SceneObject& object);

/// Everything that an item's rules can name as the place where it belongs.
class AbstractTargetPlace : public engine::Component {
public:
    virtual game::Room* GetTargetRoom() const { return _room.Get(); }
    /// Some spot here that is right for the item, to point a hint at.
    virtual std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) = 0;
    /// Furniture holds the shelves that it carries: a rule that names it means them, too.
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
    /// The view on a room keeps its direction, so this is looked up once.
    void SaveCamera() { _toCameraDirection = FindDirectionToCamera(Owner()); }

private:
    engine::Ref<game::Room> _room;
    engine::Vector3 _toCameraDirection;
};

}  // namespace game
