#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {
class Camera;
}

namespace game {

class Room;
class RoomButton;
class RoomCamera;

/// Keeps a level's room buttons at one place and size on the screen. The places where the scene has them are its slots.
/// The first slot always holds the button of the next room, so tapping there visits all rooms in turn.
class RoomButtonsPanel final : public engine::Component {
public:
    /// Once, when the level sets up its rooms.
    void Init(RoomCamera& camera, std::vector<engine::Ref<RoomButton>> buttons);
    /// A room without a button makes the first button the next one.
    void RearangeRoomButtons(const Room& activeRoom);

private:
    void OnCameraUpdated(engine::Camera& camera);

    engine::Vector3 _initialScale;
    float _initialCameraSize = 1;
    std::vector<engine::Ref<RoomButton>> _roomButtons;
    std::vector<engine::Vector3> _roomButtonPositions;

    FIELDS(RoomButtonsPanel)
};

}  // namespace game
