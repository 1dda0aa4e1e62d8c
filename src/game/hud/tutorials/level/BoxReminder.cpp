/*
 * Watches the room for a box that only needs a tap, and shows the tapping hand on it after a time
 * without progress. Update looks for that box on each frame, moves the click subscription along
 * when it changes, and counts the wait in _waited. A click, a change of box or disabling goes
 * through Restart, which sets the wait back to zero.
 */
#include "game/hud/tutorials/level/BoxReminder.h"

#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/boxes/Box.h"
#include "ui/screens/UIScreenLayout.h"

#include <utility>

namespace game {

Box* BoxReminder::FindWaitingBox() const {
    if (ui::UIScreenLayout::Count() > 0) return nullptr;
    Box* waiting = nullptr;
    for (Box* box : Owner().AllBelow<Box>()) {
        // An item that is still out of any box rules out all boxes, since the player can deal with
        // that item first.
        if (box->LastShownStuff()) return nullptr;
        if (!box->CanBeClicked() || box->NotOpenedPremiumBox()) continue;
        // An opened box wins over a closed one; among equals the first one found stays.
        if (!waiting || (box->IsOpened && !waiting->IsOpened)) waiting = box;
    }
    return waiting;
}

void BoxReminder::Update() {
    const Level* level = Level::Current();
    if (!level || !GameManager::Instance()) return;
    if (Box* box = FindWaitingBox(); _waitingBox != box) {
        if (_waitingBox) _waitingBox->Clicked.Remove(this, &BoxReminder::OnBoxClicked);
        if (box) box->Clicked.Add(this, &BoxReminder::OnBoxClicked);
        _waitingBox = box;
        Restart();
    }
    TutorialController& overlay = TutorialController::Current();
    // The reminder's own hand also sets CurrentParams, so this both yields to other tutorials and
    // keeps the hand from being shown anew on each frame. The wait pauses meanwhile and keeps its
    // value.
    if (!_waitingBox || overlay.ClickTutorial().CurrentParams() || overlay.SlideTutorial().CurrentParams()) return;
    if ((_waited += engine::Time::Delta()) < _patience) return;
    overlay.GameCamera = level->RoomCamera()->RealCamera;
    const engine::Transform& place = _waitingBox->GetTransform();
    // Aims at the middle of what is visible, which need not be where the box has its origin.
    overlay.ClickTutorial().ShowBindedToObject(place, _waitingBox->GetVisibleBounds().Center - place.Position());
    _pointedAt = &place;
}

void BoxReminder::Restart() {
    _waited = 0;
    const auto pointedAt = std::exchange(_pointedAt, nullptr);
    if (!pointedAt || !GameManager::Instance()) return;
    // Another tutorial may have taken over the hand meanwhile.
    ClickTutorial& hand = TutorialController::Current().ClickTutorial();
    // Hides the hand only if it still follows the box this reminder pointed at.
    if (hand.CurrentParams() && hand.CurrentParams()->Spot.Follows(*pointedAt)) hand.Hide();
}

REGISTER_TYPE(BoxReminder)

}  // namespace game
