/*
 * Separates the check made by the progression from the visit made by a tap. A visit runs
 * `Prepare`, then `FirstRunning` or `Repeating`, then `Main` with the panel, and `Completing` only
 * after a payment. The stored stage tells a first visit from a later one, and `_madePurchase`
 * carries the panel's result back to `Run`.
 */
#include "meta/home/actions/steps/RepairObjectAction.h"

#include "engine/core/Log.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/shop/RepairObjectController.h"

namespace home {

using engine::Routine;

std::string RepairObjectAction::DataKey() const { return MapObject() ? "repair-object-" + MapObject()->Id() : ""; }

RepairableMapObject* RepairObjectAction::Repairable() const {
    // Null both for a missing object and for one of another type, so `Run` needs a single check.
    return dynamic_cast<RepairableMapObject*>(MapObject().Get());
}

Routine RepairObjectAction::Run() {
    if (!Repairable()) engine::Log::Warning("A repair step has no repairable object; skipped.");
    if (!Repairable() || Repairable()->IsRepaired()) {
        SetComplete(true);
        co_return;
    }
    // The progression stops here while the object is unrepaired, and the step stays incomplete.
    if (!StartedByUser()) co_return;

    co_yield Prepare();
    if (HasStage()) {
        co_yield Repeating();
    } else {
        co_yield FirstRunning();
        // Set after `FirstRunning`, so a first visit that is cut off before this point plays its
        // introduction again.
        SetStage(0);
    }
    co_yield Main();
    if (!_madePurchase || IsComplete()) co_return;
    // Comes before the celebration, so a paid repair counts even if the scene is cut off during
    // the walk or the talk.
    SetComplete(true);
    co_yield Completing();
}

Routine RepairObjectAction::FirstRunning() {
    if (HasConversation(BeforeRepairConversationId)) {
        co_yield MoveCharactersToObject();
        co_yield ShowConversation(BeforeRepairConversationId);
    }
    FocusOn(*MapObject());
}

Routine RepairObjectAction::Repeating() {
    co_yield MoveCharactersToObject();
    FocusOn(*MapObject());
}

Routine RepairObjectAction::Main() {
    co_yield WaitForPanel([this](auto closed) { RepairObjectController()->Show(*Repairable(), std::move(closed)); },
                          _madePurchase);
    if (_madePurchase) co_yield engine::Seconds{0.6f};
}

Routine RepairObjectAction::Completing() {
    PlayCharactersReaction();
    co_yield IncreaseExperiencePoints(MapObject()->ExperiencePointsReward(), MapObject()->FxPosition());
    // The reward above does not depend on the conversation; only the walk and the talk are left
    // out.
    if (!HasConversation(AfterRepairConversationId)) co_return;
    Map().SnapTo(Player(), true);
    co_yield MoveCharactersToObject();
    co_yield ShowConversation(AfterRepairConversationId);
}

Routine RepairObjectAction::MoveCharactersToObject() {
    return WalkCharactersToObject(MapObject()->CustomerPoint(), MapObject()->CustomerPoint2());
}

void RepairObjectAction::MoveCharactersToObjectImmediate() {
    Characters().StopPlayerIdleAnimations();
    SetCharacterPositionAndRotation(Player(), *MapObject()->CustomerPoint());
    if (Partner()) SetCharacterPositionAndRotation(*Partner(), *MapObject()->CustomerPoint2());
}

}  // namespace home
