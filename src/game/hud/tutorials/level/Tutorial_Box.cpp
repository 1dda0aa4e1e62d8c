/*
 * Leads the player through a box by its events: a tap to open it, the way of the first item to its
 * shelf, and a last tap when it is empty. _hintStuff is set only while that item is being guided;
 * it decides whether OnBoxUnpacked or Update ends the tutorial. Awake and Update also work when
 * ShouldBeShown was not called.
 */
#include "game/hud/tutorials/level/Tutorial_Box.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/tasks/Routine.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/boxes/Box.h"

namespace game {

void Tutorial_Box::Awake() { box->Unpacked.Add(this, &Tutorial_Box::OnBoxUnpacked); }

void Tutorial_Box::ShouldBeShown() {
    PointAt(GetTransform().Position());
    box->Clicked.Add(this, &Tutorial_Box::OnBoxClicked);
    box->StuffShown.Add(this, &Tutorial_Box::OnStuffShown);
}

void Tutorial_Box::OnBoxClicked(Box&) {
    if (++_boxClicks != 1) return;
    TutorialController::Current().HideAll();
    // If the first click brought no item and no second click followed within 2 s, the hand
    // returns.
    Delayed(this, 2, [this] {
        if (_boxClicks == 1 && !_hintStuff) PointAt(GetTransform().Position());
    });
}

void Tutorial_Box::OnStuffShown(Box&, Stuff& stuff) {
    // Only the first item is guided, so later ones must not get here.
    box->StuffShown.Remove(this, &Tutorial_Box::OnStuffShown);
    const std::optional<SnapResult> snap = FindPlaceFor(stuff);
    if (snap) _hint = CreateHint("StuffHint", stuff, snap->shelf->ShelfTransform(), snap);
    // Without a place or a template there is nothing to lead to, and the tutorial ends before
    // _hintStuff is set.
    if (!_hint) return Finish();

    constexpr engine::Vector3 offset{0, 0.25f, 0.75f};
    _hintStuff = &stuff;
    TutorialController& overlay = TutorialController::Current();
    overlay.HideAll();
    overlay.SlideTutorial().ShowBindedToObjectPair(stuff.GetTransform(), offset, snap->shelf->ShelfTransform(), offset);
}

void Tutorial_Box::OnBoxUnpacked(Box&) {
    // While an item is still guided, Update finishes instead, once that item is in place.
    if (Owner().IsActive() && !_hintStuff) Finish();
}

void Tutorial_Box::Update() {
    // The check of _hintStuff comes first, so the shared hand is not touched when no item is
    // guided.
    if (_hintStuff && !ShowHandWithHint(_hint.Get()) && _hintStuff->CalculateIsOnValidPlace()) {
        if (box->FullyUnpackedAndHidden()) return Finish();
        _hintStuff = nullptr;
        TutorialController::Current().HideAll();
        // The tutorial stays active here, so OnDisable does not yet undo the hiding done by
        // ShowHandWithHint.
        TutorialController::Current().SlideTutorial().SetHandVisibility(true);
    }
    // A crate without items is empty from the start and must not count as emptied.
    const bool hasItems = box->InitialStuffCount() > 0;
    if (!_hasPointedAtEmptyBox && hasItems && box->IsEmpty() && box->Owner().IsActive() && box->CanBeClicked()) {
        _hasPointedAtEmptyBox = true;
        PointAt(GetTransform().Position());
    }
}

REGISTER_TYPE(Tutorial_Box)

}  // namespace game
