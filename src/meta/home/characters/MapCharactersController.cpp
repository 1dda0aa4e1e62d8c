/*
 * Keeps the player's character and, once chosen, the partner busy on the home map. Each has a
 * Resident record with its running routine, its latest walking target and the idle point in use.
 * Initialize gathers the idle points and places the characters; from then on IdleRoutine
 * alternates pauses with walks or, for the player alone, visits to idle points. A resident runs
 * one routine at a time, so methods that interfere call StopIdle, which also cleans up, before
 * they start another.
 */
#include "meta/home/characters/MapCharactersController.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Chance.h"
#include "game/core/data/GameSaveData.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/NavigationController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/characters/CharacterRotationHelper.h"
#include "meta/home/characters/MapCharacterIdleAnimationPoint.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/map/points/MapPoints.h"

namespace home {

using city::PredefinedCustomerController;
using engine::Routine;

/// Seconds before the first idle action, after loading and after a script has moved the character.
constexpr float SettleTime = 3;

void MapCharactersController::Initialize(HomeMap& map, city::NavigationController& navigationController) {
    _map = &map;
    _navigationController = &navigationController;
    const std::string& partnerId = game::GameSaveData::Instance()->PartnerID;

    _taxi->Owner().SetActive(false);
    _deliveryCar->Owner().SetActive(false);
    // Remembered before anyone carries the box, because PutPartnerBoxDown hangs it back here.
    _partnerBoxParent = _partnerBox->Parent();

    // Points of locked objects are collected too; whether an object is ready is checked at each
    // choice.
    for (const auto& zone : map.MapZones())
        for (auto* point : zone->Owner().AllBelow<MapCharacterIdleAnimationPoint>())
            _idleAnimationPoints.emplace_back(point);

    EnableIdleWalking();
    PlaceAtStart(_playerResident);
    if (partnerId.empty()) return;
    // The partner must exist before it is placed, since PlaceAtStart uses its transform without a
    // check.
    _partner = &CreatePartner(partnerId);
    PlaceAtStart(_partnerResident);
}

PredefinedCustomerController& MapCharactersController::Player() const { return *_player; }
PredefinedCustomerController* MapCharactersController::Partner() const { return _partner.Get(); }

// Null for a partner who has not been chosen yet.
PredefinedCustomerController* MapCharactersController::CharacterOf(const Resident& resident) const {
    return resident.IsPartner ? _partner.Get() : _player.Get();
}

void MapCharactersController::PickPartnerBoxUp() {
    // A carried obstacle would block its own carrier.
    if (auto* obstacle = _partnerBox->Get<engine::NavObstacle>()) obstacle->SetEnabled(false);
    _partnerBox->SetParent(_partner->ContainerHolder(), false);
    // This pose is relative to the partner's holder, so it is set after the change of parent.
    _partnerBox->SetLocalPosition({-0.41f, -0.2f, 0.03f});
    _partnerBox->SetLocalEulerAngles({100.41f, 49.84f, 50.66f});
    _partnerBox->SetLocalScale(engine::Vector3::One);
    _partnerBox->Owner().SetActive(true);
}

void MapCharactersController::PutPartnerBoxDown() {
    _partnerBox->SetParent(_partnerBoxParent.Get());
    if (auto* obstacle = _partnerBox->Get<engine::NavObstacle>()) obstacle->SetEnabled(true);
}

PredefinedCustomerController& MapCharactersController::CreatePartner(const std::string& partnerId) {
    return engine::Clone(city::CharactersLibrary::Instance().GetPredefinedCustomer(partnerId), &Owner());
}

void MapCharactersController::SetPartner(PredefinedCustomerController& partner) {
    // Must run while the old partner is still set, because StopIdle looks the character up to halt
    // its movement.
    StopIdle(_partnerResident);
    // Passing the current partner again is allowed and does not destroy it.
    if (_partner && _partner != &partner) engine::Destroy(&_partner->Owner());
    _partner = &partner;
    // Initialize reads this id to create the same partner again.
    game::GameSaveData::Instance()->PartnerID = partner.Id();
    StartIdle(_partnerResident, SettleTime);
    OnPartnerSet(this, &partner);
}

void MapCharactersController::PlaceAtStart(Resident& resident) {
    // Without a point the character stays where it stands. The point is kept as the current one
    // for the next random choice.
    resident.Point = GetCharacterStartPoint(resident.IsPartner);
    if (resident.Point)
        CharacterOf(resident)->GetTransform().SetPositionAndRotation(resident.Point->Position(),
                                                                     resident.Point->Rotation());
    StartIdle(resident, SettleTime);
}

// Tries the most specific place first. A zone with no progress uses its opening point or else the
// default. Otherwise the next available object's customer point is taken, then a random point of
// the zone, then one chosen without a zone, and at last the default. In a zone at progress 2 whose
// next object has no customer point, the character starts at a random point of that zone.
MapPoint* MapCharactersController::GetCharacterStartPoint(bool forPartner) const {
    const MapPoints& points = _map->Points();
    MapPoint* defaultPoint = forPartner ? points.PlayerDefaultPoint2() : points.PlayerDefaultPoint();
    MapPoint* point = nullptr;
    if (const MapZone* zone = _map->GetLastActiveZoneInProgression()) {
        if (zone->StoryProgressionValue() == 0) {
            point = forPartner ? zone->OpenZonePoint2() : zone->OpenZonePoint();
            if (!point) point = defaultPoint;
        }
        if (const MapObject* next = zone->GetNextAvailableObject(); next && !point)
            point = forPartner ? next->CustomerPoint2() : next->CustomerPoint();
        if (!point) point = GetRandomPoint(forPartner, nullptr, zone);
    }
    if (!point) point = GetRandomPoint(forPartner, nullptr, nullptr);
    return point ? point : defaultPoint;
}

MapPoint* MapCharactersController::GetRandomPoint(bool forPartner, const MapPoint* current, const MapZone* zone) const {
    const MapPoints& points = _map->Points();
    return forPartner ? points.GetPlayerRandomPoint2(current, zone) : points.GetPlayerRandomPoint(current, zone);
}

float MapCharactersController::RandomDelay() const { return engine::Random::Float(_walkingDelayMin, _walkingDelayMax); }

// Does nothing while a routine is set, so a caller who wants a new delay to count must call
// StopIdle first.
void MapCharactersController::StartIdle(Resident& resident, float delay) {
    if (!resident.Routine && CharacterOf(resident))
        resident.Routine = engine::StartRoutine(this, IdleRoutine(&resident, delay));
}

void MapCharactersController::StopIdle(Resident& resident) {
    if (!resident.Routine) return;
    engine::StopRoutine(std::exchange(resident.Routine, {}));
    // Comes after the routine is stopped, as ForceStop requires. The idle point stays recorded
    // after a finished visit, but then it has already let go of its character and nothing is
    // restored twice.
    if (resident.IdlePoint) std::exchange(resident.IdlePoint, nullptr)->ForceStop();
    // Without its routine a character would slide on to the end of its path, or stay in its pose.
    if (PredefinedCustomerController* character = CharacterOf(resident))
        _navigationController->StopCharacterMovement(*character);
}

// A character that is neither the player nor the partner is ignored.
void MapCharactersController::InterruptIdle(const city::INavMeshCharacter& character) {
    for (Resident* resident : {&_playerResident, &_partnerResident}) {
        if (CharacterOf(*resident) != &character) continue;
        StopIdle(*resident);
        StartIdle(*resident, SettleTime);
    }
}

void MapCharactersController::StopPlayerIdleAnimations() {
    _player->ApplyNormalOutfit();
    InterruptIdle(*_player);
}

// Sends the partner off as well, if there is one. The first walk has no delay and takes place even
// while idle walking is disabled.
void MapCharactersController::ForceToMovePlayer() {
    for (Resident* resident : {&_playerResident, &_partnerResident}) {
        if (!CharacterOf(*resident)) continue;
        StopIdle(*resident);
        resident->Routine = engine::StartRoutine(this, ForcedMoveRoutine(resident));
    }
}

void MapCharactersController::SetNextIdleAnimationObject(const SkinnedMapObject& object) {
    const auto found = std::ranges::find_if(
        _idleAnimationPoints, [&](const auto& point) { return point->MapObject() == &object && object.IsUnlocked(); });
    // A search without result also drops a point requested earlier.
    _forceNextIdleAnimPoint = found == _idleAnimationPoints.end() ? nullptr : *found;
    if (!_forceNextIdleAnimPoint) return;
    StopIdle(_playerResident);
    // While idle walking is disabled the request stays stored, and it is used when walking is
    // enabled again.
    StartIdle(_playerResident, 0);
}

// Returns the first match in the order of collection. The object must be unlocked but, unlike for
// a random choice, need not be complete.
MapCharacterIdleAnimationPoint* MapCharactersController::GetIdleAnimation(city::Home_CustomAnimations animation) const {
    for (const auto& point : _idleAnimationPoints)
        if (const SkinnedMapObject* object = point->MapObject();
            object && object->IsUnlocked() && point->ContainsAnimation(animation))
            return point.Get();
    return nullptr;
}

MapCharacterIdleAnimationPoint* MapCharactersController::GetRandomIdleAnimation() {
    std::vector<MapCharacterIdleAnimationPoint*> candidates;
    for (const auto& point : _idleAnimationPoints)
        if (const SkinnedMapObject* object = point->MapObject(); object && object->IsUnlocked() && object->IsComplete())
            candidates.push_back(point.Get());
    if (candidates.empty()) return nullptr;
    // Up to five draws try to avoid the previous point. With a single candidate the same one comes
    // back each time.
    _lastRandomAnimation =
        framework::DrawAvoiding(_lastRandomAnimation.Get(), 5, [&] { return framework::GetRandom(candidates); });
    return _lastRandomAnimation.Get();
}

/// Null: the player takes a walk.
MapCharacterIdleAnimationPoint* MapCharactersController::ChooseIdleAnimation() {
    // A requested point is used up here, and it skips both the coin toss and the rule against two
    // visits in a row.
    MapCharacterIdleAnimationPoint* point = std::exchange(_forceNextIdleAnimPoint, nullptr).Get();
    // After any visit the next action is a walk, unless another point has been requested.
    if (!point && !_lastTimeWasCustomIdleAnimation && framework::Probability(50)) point = GetRandomIdleAnimation();
    _lastTimeWasCustomIdleAnimation = point != nullptr;
    return point;
}

Routine MapCharactersController::IdleRoutine(Resident* resident, float delay) {
    for (;;) {
        while (!_idleWalkingEnabled) co_yield engine::NextFrame{};
        co_yield engine::Seconds{delay};
        // Walking may have been disabled during the delay. The loop then waits until it is enabled
        // and sits through the same delay again.
        if (!_idleWalkingEnabled) continue;

        // Stored before the visit starts, so that StopIdle can find the point and restore the
        // character.
        resident->IdlePoint = resident->IsPartner ? nullptr : ChooseIdleAnimation();
        if (resident->IdlePoint)
            co_yield resident->IdlePoint->PlayAnimationRoutine(_navigationController, CharacterOf(*resident));
        else if (MapPoint* point =
                     GetRandomPoint(resident->IsPartner, resident->Point.Get(), _map->GetLastActiveZoneInProgression()))
            co_yield WalkTo(resident, point);
        else
            co_return;
        delay = RandomDelay();
    }
}

Routine MapCharactersController::ForcedMoveRoutine(Resident* resident) {
    // No zone is given here, unlike in the idle loop, which passes the last active one.
    MapPoint* point = GetRandomPoint(resident->IsPartner, resident->Point.Get(), nullptr);
    if (!point) co_return;
    co_yield WalkTo(resident, point);
    // Continues inside the same routine, so the handle in the resident still stops everything.
    co_yield IdleRoutine(resident, RandomDelay());
}

Routine MapCharactersController::WalkTo(Resident* resident, engine::Ref<MapPoint> point) {
    // Recorded at departure: if the walk is interrupted, the next choice already counts this
    // target as the current point.
    resident->Point = point;
    co_yield _navigationController->MoveCharacterToRoutine(*CharacterOf(*resident), point->Position(), -1);
    // Runs after the walk has ended, so the character turns to the point's direction on the spot.
    co_yield CharacterRotationHelper::RotateCharacterRoutine(*CharacterOf(*resident), *point);
}

REGISTER_TYPE(MapCharactersController)

}  // namespace home
