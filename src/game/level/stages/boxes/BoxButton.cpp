/*
 * Lets a box on the HUD be used by tap and by drag. A tap is passed to the box, and the item that
 * comes out is enlarged and put on the UI layer. A press while an item waits starts a drag with
 * that item instead, with the touches blocker off until the item snaps or fails to snap.
 */
#include "game/level/stages/boxes/BoxButton.h"

#include "engine/data/Types.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/UserInputController.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/boxes/Box.h"

namespace game {

Box& BoxButton::Box() {
    if (!_box) _box = Owner().Below<game::Box>(true);
    return *_box;
}

GameplayTouchesBlocker& BoxButton::TouchesBlocker() {
    if (!_touchesBlocker) _touchesBlocker = Owner().Below<GameplayTouchesBlocker>(true);
    return *_touchesBlocker;
}

void BoxButton::InitWithContent(engine::Transform& content) {
    Owner().SetActive(true);
    Box().contentContainer = &content;
    Box().StuffStartShowing.Add(this, &BoxButton::BoxOnStuffStartShowing);
    Box().Unpacked.Add(this, &BoxButton::BoxOnUnpacked);
}

void BoxButton::OnPointerClick(engine::PointerData&) {
    if (!_disableClick) Box().OnClick({});
}

void BoxButton::OnPointerDown(engine::PointerData& pointer) {
    Stuff* stuff = Box().LastShownStuff();
    // Set on every press, so that the click ending a drag does not also tap the box.
    _disableClick = stuff != nullptr;
    if (!stuff || !Level::Current()) return;
    stuff->SetLayer(engine::Layer::Stuff);
    stuff->ApplyDefaultRotation();
    // Both outcomes are watched before the drag starts, and either one ends the watching of both.
    stuff->Snapped.Add(this, &BoxButton::LastShownStuffOnSnapped);
    stuff->FailedToSnap.Add(this, &BoxButton::StuffOnFailedToSnap);
    Level::Current()->UserInput()->EmulateStartDragStuff(*stuff, pointer.Position);
    TouchesBlocker().SetEnabled(false);
}

void BoxButton::BoxOnStuffStartShowing(game::Box& box, Stuff& stuff) {
    constexpr float interfaceUnitsPerWorldUnit = 100;
    engine::Transform& place = stuff.GetTransform();
    // Done while the item has its old parent: a scale of 0.5 becomes 50.
    place.SetLocalScale(place.LocalScale() * interfaceUnitsPerWorldUnit);
    place.SetParent(&box.GetTransform());
    // Read again after the change of parent, which may alter the local scale.
    _scaleBeforeDrag = place.LocalScale();
    ShowInInterface(stuff);
}

void BoxButton::ShowInInterface(Stuff& stuff) const {
    stuff.GetTransform().SetLocalScale(_scaleBeforeDrag);
    stuff.GetTransform().SetLocalEulerAngles(stuff.DefaultRotation());
    stuff.SetLayer(engine::Layer::UI);
}

void BoxButton::StuffOnFailedToSnap(Stuff& stuff) {
    // The item returns to its HUD look and still waits in the box, so the next press can drag it
    // again.
    ShowInInterface(stuff);
    StopWatching(stuff);
}

void BoxButton::LastShownStuffOnSnapped(Stuff& stuff, bool) { StopWatching(stuff); }

void BoxButton::StopWatching(Stuff& stuff) {
    stuff.Snapped.Remove(this, &BoxButton::LastShownStuffOnSnapped);
    stuff.FailedToSnap.Remove(this, &BoxButton::StuffOnFailedToSnap);
    TouchesBlocker().SetEnabled(true);
}

REGISTER_TYPE(BoxButton)

}  // namespace game
