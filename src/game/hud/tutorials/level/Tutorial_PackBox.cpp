/*
 * Guides the listed items into a pack box one at a time, with a hint line and, if wanted, the
 * sliding hand. Update watches the current item and calls ShowNextTutorial once it counts as
 * packed; when none is left, the saved counter goes up and the tutorial finishes.
 */
#include "game/hud/tutorials/level/Tutorial_PackBox.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/core/data/GameSaveData.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/packing/PackBox.h"

#include <algorithm>

namespace game {

/// An item that a skip is about to clear away counts as packed.
static bool IsPacked(const engine::Ref<Stuff>& stuff) {
    // A missing item has to be caught first, as the other two checks dereference it.
    return !stuff || !stuff->Owner().IsActiveInHierarchy() || stuff->DisableDrag;
}

bool Tutorial_PackBox::AllTutorialStuffIsPacked() const { return std::ranges::all_of(tutorialStuff, IsPacked); }

void Tutorial_PackBox::ShouldBeShown() {
    // The count rises at each completion: with 0 or 1 the tutorial is shown, from 2 on it finishes
    // at once.
    if (GameSaveData::Instance()->Tutorials().PackBoxCount > 1)
        Finish();
    else
        ShowNextTutorial();
}

void Tutorial_PackBox::Update() {
    // Before the start _currentStuff is empty and would count as packed; _shown keeps Update from
    // moving on then.
    if (_shown && IsPacked(_currentStuff)) ShowNextTutorial();
}

void Tutorial_PackBox::ShowNextTutorial() {
    if (_hint) _hint->DestroyHint();
    // Searches from the front each time, so items packed out of turn are skipped and one taken out
    // again is guided again.
    const auto next = std::ranges::find_if_not(tutorialStuff, IsPacked);
    if (next == tutorialStuff.end()) {
        ++GameSaveData::Instance()->Tutorials().PackBoxCount;
        return Finish();
    }
    Stuff& stuff = **next;
    _currentStuff = &stuff;
    _hint = CreateHint("StuffHint", stuff, box->GetTransform(), box->FindHintSnapping(stuff, false, true));
    _shown = _hint != nullptr;
    if (!_shown || !ShownHand) return;
    TutorialController& overlay = TutorialController::Current();
    overlay.HideAll();
    overlay.SlideTutorial().ShowBindedToObjectPair(stuff.GetTransform(), handOffset, box->GetTransform(),
                                                   boxHandOffset);
}

REGISTER_TYPE(Tutorial_PackBox)

}  // namespace game
