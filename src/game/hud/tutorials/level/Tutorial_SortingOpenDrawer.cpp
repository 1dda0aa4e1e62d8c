/*
 * Points at one drawer and turns off the taps of the level's other doors until it has moved. The
 * click brings the emoji at once, while the move, reported by ShouldSave, gives the taps back and
 * starts the next tutorial.
 */
#include "game/hud/tutorials/level/Tutorial_SortingOpenDrawer.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/level/stages/room/Door.h"

namespace game {

engine::Vector3 Tutorial_SortingOpenDrawer::Spot() const { return _drawer->GetTransform().Position() + _pointerOffset; }

void Tutorial_SortingOpenDrawer::ShouldBeShown() {
    PointAt(Spot());
    _drawer->OnDoorClick.Add(this, &Tutorial_SortingOpenDrawer::OnDrawerClicked);
    _drawer->ShouldSave.Add(this, &Tutorial_SortingOpenDrawer::OnDrawerMoved);
    _otherDoors = FindDoors();
    // FindDoors also returns the drawer itself, which has to stay tappable or the player could not
    // go on.
    std::erase(_otherDoors, _drawer);
    for (const auto& door : _otherDoors) door->DisableTaps();
}

void Tutorial_SortingOpenDrawer::OnDrawerClicked(Door&) {
    // Unsubscribes first, so further clicks bring no more emoji.
    _drawer->OnDoorClick.Remove(this, &Tutorial_SortingOpenDrawer::OnDrawerClicked);
    ShowEmoji(Spot());
}

void Tutorial_SortingOpenDrawer::OnDrawerMoved(ISaveable&) {
    _drawer->ShouldSave.Remove(this, &Tutorial_SortingOpenDrawer::OnDrawerMoved);
    for (const auto& door : _otherDoors)
        if (door) door->EnableTaps();
    Finish(_nextTutorial.Get());
}

REGISTER_TYPE(Tutorial_SortingOpenDrawer)

}  // namespace game
