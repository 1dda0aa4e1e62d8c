/*
 * Takes a piece of furniture out of the room on request: a tap and the trash pin both end in
 * RemoveFromLevel, which slides the piece away and then raises Removed. Until then the piece can
 * hold shelf cells and a pin, which OnDisable gives back. Enabling the component again does not
 * restore them, so OccupyShelfArea and ShowRemovePin have to be called anew.
 */
#include "game/level/stages/packing/RemovableFurniture.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/pins/Pin.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/stages/StageServices.h"
#include "game/level/stages/boxes/BoxMotions.h"
#include "meta/home/map/HomeMap.h"

namespace game {

using engine::Vector3;

void RemovableFurniture::Awake() {
    // Taps pass through the layer "Furniture".
    if (Owner().Layer() == engine::Layer::Furniture) Owner().SetLayer(engine::Layer::Default);
}

void RemovableFurniture::OnDisable() {
    FreeShelfArea();
    FreePin();
}

engine::Bounds RemovableFurniture::Bounds() const {
    engine::Bounds bounds;
    for (const auto* collider : Owner().GetAll<engine::Collider>()) bounds.Join(collider->Bounds());
    return bounds;
}

void RemovableFurniture::OccupyShelfArea() {
    // A piece that already holds an area keeps it, so a repeated call takes no second one.
    if (_enableOccupyShelfs && !_snap) _snap = GridShelf::TryToOccupyAreaInCloseShelf(GetTransform(), Bounds(), 0.5f);
}

void RemovableFurniture::FreeShelfArea() { GridShelf::TryToFreeArea(_snap); }

void RemovableFurniture::ShowRemovePin(float delay) {
    constexpr float towardsHomeCamera = 5;
    const engine::Bounds bounds = Bounds();
    // One unit above the top: bounds centred at height 1 with a half height of 1 put the pin at
    // height 3.
    Vector3 position = bounds.Center + Vector3::Up * (bounds.Extents().y + 1);
    if (const auto* home = Owner().InParents<home::HomeMap>(); home && home->Camera())
        position -= home->Camera()->GetTransform().Forward() * towardsHomeCamera;
    Pin& pin = _pin.Take(this, [this] { RemoveFromLevel(); });
    pin.LinkToTransform(GetTransform(), position);
    pin.ShowPin(Pin::PinType::Trash, delay);
}

void RemovableFurniture::RemoveFromLevel() {
    // The order matters: without a collider the flag stays untouched, and once it is set, another
    // tap during the slide does nothing.
    if (!Get<engine::Collider>() || std::exchange(_isLeaving, true)) return;
    const engine::Bounds bounds = Bounds();
    FeedbacksLibrary::Instance().RemoveFurniture.Play();
    StageServices::PlayEffect(bounds.Center + Vector3::Up * bounds.Extents().y, FXType::Big_Poof);
    BoxMotions::SlideOutOfRoom(GetTransform()).OnComplete(this, [this] {
        // The piece is switched off before Removed is raised, so that IsRemoved is already true
        // for the listeners.
        Owner().SetActive(false);
        FreePin();
        Removed(*this);
    });
}

REGISTER_TYPE(RemovableFurniture)

}  // namespace game
