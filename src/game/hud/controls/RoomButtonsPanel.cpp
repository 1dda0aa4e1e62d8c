/*
 * Holds the room buttons in front of the camera and deals them out to fixed slots. Init records
 * the slots, the panel's scale and the camera size; camera updates then place and scale the panel
 * from them, and RearangeRoomButtons moves the buttons between the slots.
 */
#include "game/hud/controls/RoomButtonsPanel.h"

#include "engine/data/Types.h"
#include "engine/input/WorldRaycaster.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "game/hud/controls/RoomButton.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>
#include <utility>

namespace game {

void RoomButtonsPanel::Init(RoomCamera& camera, std::vector<engine::Ref<RoomButton>> buttons) {
    camera.CameraUpdated.Add(this, &RoomButtonsPanel::OnCameraUpdated);
    camera.RealCamera->Owner().GetOrAdd<engine::WorldRaycaster>().Layers = PhysicsHelper::Input_LookForRoomButtonMask;
    _roomButtons = std::move(buttons);
    // Read before RearangeRoomButtons first moves a button, so that index i is the place of slot i
    // from then on.
    for (const auto& button : _roomButtons) _roomButtonPositions.push_back(button->GetTransform().LocalPosition());
    _initialCameraSize = camera.RealCamera->OrthographicSize;
    _initialScale = GetTransform().LocalScale();
    OnCameraUpdated(*camera.RealCamera);
}

void RoomButtonsPanel::OnCameraUpdated(engine::Camera& camera) {
    // The centre of a 9:16 screen. On other screens the buttons keep their distance from the left edge.
    const engine::Vector2 pixel = engine::Vector2{9.0f / 16, 1} * camera.PixelSize().y / 2;
    GetTransform().SetPositionAndRotation(camera.ScreenToWorld(pixel, 5), camera.GetTransform().Rotation());
    // If the orthographic size goes from 10 to 5, the panel halves and so looks the same size on
    // screen.
    GetTransform().SetLocalScale(_initialScale * (camera.OrthographicSize / _initialCameraSize));
}

void RoomButtonsPanel::RearangeRoomButtons(const Room& activeRoom) {
    const auto active =
        std::ranges::find_if(_roomButtons, [&](const auto& button) { return button->linkedRoom == &activeRoom; });
    // With three buttons and the last one active, next is 3 and the slots get buttons 3 % 3 = 0,
    // then 1, then 2, so the active room comes last. An empty list never reaches the modulo.
    const auto next = active == _roomButtons.end() ? 0 : static_cast<std::size_t>(active - _roomButtons.begin()) + 1;
    for (std::size_t slot = 0; slot < _roomButtons.size(); ++slot) {
        RoomButton& button = *_roomButtons[(next + slot) % _roomButtons.size()];
        button.ShowAsActive(slot == 0);
        button.GetTransform().SetLocalPosition(_roomButtonPositions[slot]);
    }
}

REGISTER_TYPE(RoomButtonsPanel)

}  // namespace game
