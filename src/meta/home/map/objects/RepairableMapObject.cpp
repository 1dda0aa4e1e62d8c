/*
 * Restores the repair flag from the home data and turns it, together with the zone's state, into
 * one of three looks. SetRepaired changes only the flag and the record, so the caller follows it
 * with ShowCurrentState to update the map.
 */
#include "meta/home/map/objects/RepairableMapObject.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/objects/SkinnedMapObject.h"

namespace home {

// The base call comes first: the record lookup and the choice of look need the data and the zone.
void RepairableMapObject::Initialize(home::MapZone& zone) {
    MapObject::Initialize(zone);
    const MapObjectData* record = Data().GetObjectData(Id());
    _isRepaired = record && record->IsRepaired.value_or(false);
    ShowCurrentState(false);
}

void RepairableMapObject::SetRepaired() {
    _isRepaired = true;
    Data().GetObjectData(Id(), true)->IsRepaired = true;
}

SkinnedMapObject* RepairableMapObject::RepairedMapObject() const { return _repairedMapObject.Get(); }

void RepairableMapObject::ShowCurrentState(bool animate) {
    // An object outside the progression has no pin, so the player could never repair it.
    if (ProgressionStepIndex() < 0) return ShowState(State::Repaired, animate);
    // A closed zone hides even a recorded repair; the flag itself stays as it is.
    if (!MapZone()->IsActive()) return ShowState(State::Inactive, animate);
    ShowState(_isRepaired ? State::Repaired : State::Broken, animate);
}

void RepairableMapObject::ShowState(State state, bool animate) {
    _inactiveState->SetActive(state == State::Inactive);
    _brokenState->SetActive(state == State::Broken);
    _repairedState->SetActive(state == State::Repaired);
    // These two are visible in the Inactive state as well, not only after the repair.
    if (_repairedMapObject) _repairedMapObject->Owner().SetActive(state != State::Broken);
    if (_repairedExternalObject) _repairedExternalObject->Owner().SetActive(state != State::Broken);
    if (animate) PlayExplosion();
}

REGISTER_TYPE(RepairableMapObject)

}  // namespace home
