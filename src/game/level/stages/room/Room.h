#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Geometry.h"
#include "engine/scene/Component.h"

#include <string>
#include <unordered_set>

namespace engine {
class Camera;
}

namespace game {

class Stuff;

/// One room of a level. Places and items belong to the nearest one above them.
class Room final : public engine::Component {
public:
    /// The object's name; the save knows the room by it.
    const std::string& RoomID() const { return Name(); }
    /// The volume that the camera must show.
    const engine::Bounds& Bounds() const { return _bounds; }
    /// The room's bounds projected onto the camera's near plane: a world centre, and the extent across the view.
    engine::Bounds GetRoomBoundsOnCameraPlane(const engine::Camera& camera) const;

    /// Items that are outlined as wrongly placed, also while the room is hidden.
    int InvalidStuffCount() const;
    void OnStuffShownAsInvalid(Stuff& stuff);

    /// Whether the object would be active if its room were shown.
    static bool IsActiveInRoom(const engine::SceneObject& object);

    // The view when the room was last left. It holds for that aspect ratio of the screen; 0 if it never was left.
    float LastCameraAspect = 0;
    engine::Vector3 LastCameraPosition;
    float LastCameraOrthoSize = 0;
    engine::Vector2 TotalOffset;

protected:
    void Awake() override;

private:
    engine::Bounds _bounds;
    std::unordered_set<engine::Ref<Stuff>> _onceInvalidStuff;

    FIELDS(Room)
};

}  // namespace game
