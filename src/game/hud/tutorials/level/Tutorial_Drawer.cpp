/*
 * Points at a drawer when a chosen item leaves its box, and ends as soon as any door of the level
 * reports a change through ShouldSave. Without a chosen item it just waits for a door.
 */
#include "game/hud/tutorials/level/Tutorial_Drawer.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Door.h"

namespace game {

void Tutorial_Drawer::ShouldBeShown() {
    if (tutorialStuff) tutorialStuff->ShownFromBox.Add(this, &Tutorial_Drawer::OnStuffShown);
    _allDoors = FindDoors();
    for (const auto& door : _allDoors) door->ShouldSave.Add(this, &Tutorial_Drawer::OnDoorMoved);
}

void Tutorial_Drawer::OnStuffShown(Stuff& stuff) {
    stuff.ShownFromBox.Remove(this, &Tutorial_Drawer::OnStuffShown);
    // A door may have ended the tutorial before the item came out; the subscription to the item
    // outlives that.
    if (Owner().IsActive()) PointAt(GetTransform().Position());
}

void Tutorial_Drawer::OnDoorMoved(ISaveable&) {
    for (const auto& door : _allDoors)
        if (door) door->ShouldSave.Remove(this, &Tutorial_Drawer::OnDoorMoved);
    Finish();
}

REGISTER_TYPE(Tutorial_Drawer)

}  // namespace game
