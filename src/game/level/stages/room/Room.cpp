/*
 * Keeps a room's volume and the items that were once marked as wrongly placed. Awake fixes the
 * bounds, from a box collider or a default cube, and GetRoomBoundsOnCameraPlane flattens them for
 * a given view. InvalidStuffCount tests the collected items anew on each call, so an item that is
 * put right needn't be taken out of the set.
 */
#include "game/level/stages/room/Room.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/stuff/Stuff.h"

#include <algorithm>

namespace game {

using engine::Vector3;

void Room::Awake() {
    if (auto* box = Get<engine::BoxCollider>()) {
        // The collider only marks the room's volume; nothing collides with it.
        box->SetEnabled(true);
        _bounds = box->Bounds();
        box->SetEnabled(false);
    } else {
        _bounds = {GetTransform().Position(), Vector3::One * 10};
    }
    // The centre stays, so the extra height is split: 2 adds 1 at the top and 1 at the bottom.
    _bounds.Size.y += GameSettings::Instance().EnableBanner ? 5 : 2;
}

engine::Bounds Room::GetRoomBoundsOnCameraPlane(const engine::Camera& camera) const {
    const engine::Transform& eye = camera.GetTransform();
    const Vector3 forward = eye.Forward(), right = eye.Right(), up = eye.Up();
    const Vector3 planePoint = eye.Position() + forward * camera.NearClip;
    const auto onPlane = [&](const Vector3& point) { return point - forward * Dot(point - planePoint, forward); };

    const Vector3 center = onPlane(_bounds.Center);
    engine::Bounds seen;
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
        const Vector3 offset = onPlane(_bounds.Center + _bounds.Extents() * side) - center;
        // The corners lie in mirrored pairs around the centre, so the box grows evenly. Seen
        // straight ahead, a room of 10 by 12 by 10 gives 10 by 12 by 0.
        seen.Encapsulate(Vector3{Dot(offset, right), Dot(offset, up), 0});
    }
    seen.Center = center;
    return seen;
}

void Room::OnStuffShownAsInvalid(Stuff& stuff) { _onceInvalidStuff.emplace(&stuff); }

int Room::InvalidStuffCount() const {
    return static_cast<int>(std::ranges::count_if(_onceInvalidStuff, [](const engine::Ref<Stuff>& stuff) {
        return stuff && stuff->ShownAsInvalid() && stuff->Owner().IsActive();
    }));
}

bool Room::IsActiveInRoom(const engine::SceneObject& object) {
    if (object.IsActiveInHierarchy()) return true;
    // The climb ends at the first inactive object, so an item in a switched-off cupboard doesn't
    // count as active. The room's own flag isn't asked.
    for (const engine::SceneObject* at = &object; at && at->IsActive(); at = at->Parent())
        if (at->Parent() && at->Parent()->Get<Room>()) return true;
    return false;
}

REGISTER_TYPE(Room)

}  // namespace game
