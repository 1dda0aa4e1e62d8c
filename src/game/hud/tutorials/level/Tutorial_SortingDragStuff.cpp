/*
 * Shows a hint line and the sliding hand from one item to its place, and finishes when the item
 * lies in a valid place and is no longer dragged. Then it hands over to the next tutorial.
 */
#include "game/hud/tutorials/level/Tutorial_SortingDragStuff.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/hints/StuffHint.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

void Tutorial_SortingDragStuff::ShouldBeShown() {
    // Set before the hint is created, so that Update can finish the tutorial even when there is no
    // hint.
    _shown = true;
    std::optional<SnapResult> snap;
    // With a spot given, line and hand lead to it; otherwise they lead to the place itself.
    if (_targetPosition)
        snap = SnapResult{.shelf = _target->Get<IShelf>(), .positionForHint = _targetPosition->Position()};
    _hint = CreateHint("StuffHintSmall", *_stuff, *_target, snap);
    if (!_hint) return;
    TutorialController::Current().SlideTutorial().ShowBindedToObjectPair(
        _stuff->GetTransform(), handOffset, _targetPosition ? *_targetPosition : *_target, handOffsetDestination);
}

void Tutorial_SortingDragStuff::Update() {
    // The hand is updated first, also during a drag, so it stays in step with the line.
    if (!_shown || ShowHandWithHint(_hint.Get()) || _stuff->IsDragged() || !_stuff->CalculateIsOnValidPlace()) return;
    if (ShowEmojiOnComplete) ShowEmoji(_stuff->GetVisibleBounds().Center);
    Finish(_nextTutorial.Get());
}

REGISTER_TYPE(Tutorial_SortingDragStuff)

}  // namespace game
