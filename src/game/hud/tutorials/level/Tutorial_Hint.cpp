/*
 * Waits until the chosen item comes out of the box and then draws one hint line to its shelf. It
 * leaves the overlay alone and does not call Finish, so this object stays active as the parent of
 * the line.
 */
#include "game/hud/tutorials/level/Tutorial_Hint.h"

#include "engine/data/Types.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/boxes/Box.h"

namespace game {

void Tutorial_Hint::ShouldBeShown() { box->StuffShown.Add(this, &Tutorial_Hint::OnStuffShown); }

void Tutorial_Hint::OnStuffShown(Box&, Stuff& stuff) {
    if (tutorialStuff != &stuff) return;
    box->StuffShown.Remove(this, &Tutorial_Hint::OnStuffShown);
    if (const auto snap = FindPlaceFor(stuff)) CreateHint("StuffHint", stuff, snap->shelf->ShelfTransform(), {});
}

REGISTER_TYPE(Tutorial_Hint)

}  // namespace game
