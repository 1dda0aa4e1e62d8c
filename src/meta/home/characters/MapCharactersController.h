#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "meta/city/characters/ModelAnimations.h"

#include <string>
#include <vector>

namespace city {
class INavMeshCharacter;
class NavigationController;
class PredefinedCustomerController;
}  // namespace city

namespace home {

class HomeMap;
class MapCharacterIdleAnimationPoint;
class MapPoint;
class MapZone;
class SkinnedMapObject;

/// The people who live in the home, and the props of their story.
///
/// - *Idle life*: between scripted scenes the player and the partner wait a little and then walk to a random point of
///   the newest room. The player sometimes plays an *idle animation* at an object instead, never twice in a row.
/// - Each has at most one routine. The home screen disables *idle walking* while scripts play: the routines then finish
///   what they are doing and wait. A script that needs somebody at once calls `InterruptIdle`.
class MapCharactersController final : public engine::Component {
public:
    engine::Event<MapCharactersController*, city::PredefinedCustomerController*> OnPartnerSet;

    /// Places the player, brings back the saved partner, and starts their idle life.
    void Initialize(HomeMap& map, city::NavigationController& navigationController);

    city::PredefinedCustomerController& Player() const;
    /// Null until the story has brought one.
    city::PredefinedCustomerController* Partner() const;
    /// Added to a character's position when the camera snaps to it or follows it.
    const engine::Vector3& CustomerSnappingOffset() const { return _customerSnappingOffset; }

    // Props.
    engine::Transform& Taxi() const { return *_taxi; }
    engine::Transform& DeliveryCar() const { return *_deliveryCar; }
    engine::Transform& PartnerBox() const { return *_partnerBox; }  ///< unused
    // Into the partner's hands, and out of them where the box is at that moment.
    void PickPartnerBoxUp();
    void PutPartnerBoxDown();

    // The partner.
    city::PredefinedCustomerController& CreatePartner(const std::string& partnerId);
    /// Replaces an earlier partner, and records the new one's id in the save.
    void SetPartner(city::PredefinedCustomerController& partner);

    // Idle behaviour. Delays are seconds; starting does nothing while the character has a routine.
    void EnableIdleWalking() { _idleWalkingEnabled = true; }
    void DisableIdleWalking() { _idleWalkingEnabled = false; }
    void StartPlayerIdle(float delay) { StartIdle(_playerResident, delay); }    ///< unused
    void StartPlayerIdle2(float delay) { StartIdle(_partnerResident, delay); }  ///< unused
    void StopPlayerIdle() { StopIdle(_playerResident); }                        ///< unused
    void StopPlayerIdle2() { StopIdle(_partnerResident); }                      ///< unused
    /// Ends what the player or the partner is doing, and lets the idle life begin anew. Others are left alone.
    void InterruptIdle(const city::INavMeshCharacter& character);
    /// The same for the player, who also gets her normal outfit back.
    void StopPlayerIdleAnimations();
    /// Both walk off at once, to anywhere in the open rooms.
    void ForceToMovePlayer();
    /// The player tries this object out next, if it has an idle point.
    void SetNextIdleAnimationObject(const SkinnedMapObject& object);
    /// The first point at an unlocked object that offers the animation, or null.
    MapCharacterIdleAnimationPoint* GetIdleAnimation(city::Home_CustomAnimations animation) const;  ///< unused

private:
    /// The state of one character's idle behaviour.
    struct Resident {
        bool IsPartner = false;
        engine::Ref<MapPoint> Point;  ///< where it went last
        engine::Ref<MapCharacterIdleAnimationPoint> IdlePoint;
        engine::RoutineHandle Routine;  ///< stays set when the routine ends for lack of points
    };

    city::PredefinedCustomerController* CharacterOf(const Resident& resident) const;
    MapPoint* GetCharacterStartPoint(bool forPartner) const;
    /// In the zone, or anywhere in the open rooms.
    MapPoint* GetRandomPoint(bool forPartner, const MapPoint* current, const MapZone* zone) const;
    MapCharacterIdleAnimationPoint* GetRandomIdleAnimation();
    MapCharacterIdleAnimationPoint* ChooseIdleAnimation();
    float RandomDelay() const;

    void PlaceAtStart(Resident& resident);
    void StartIdle(Resident& resident, float delay);
    void StopIdle(Resident& resident);
    // The residents are members, so they outlast these routines.
    engine::Routine IdleRoutine(Resident* resident, float delay);
    engine::Routine ForcedMoveRoutine(Resident* resident);
    engine::Routine WalkTo(Resident* resident, engine::Ref<MapPoint> point);

    engine::Ref<city::PredefinedCustomerController> _player;
    float _walkingDelayMin = 1;
    float _walkingDelayMax = 2;
    engine::Vector3 _customerSnappingOffset{4, 0, 4};
    engine::Ref<engine::Transform> _taxi;
    engine::Ref<engine::Transform> _partnerBox;
    engine::Ref<engine::Transform> _deliveryCar;

    engine::Ref<HomeMap> _map;
    engine::Ref<city::NavigationController> _navigationController;
    engine::Ref<city::PredefinedCustomerController> _partner;
    engine::Ref<engine::Transform> _partnerBoxParent;
    Resident _playerResident;
    Resident _partnerResident{.IsPartner = true};
    bool _idleWalkingEnabled = false;
    std::vector<engine::Ref<MapCharacterIdleAnimationPoint>> _idleAnimationPoints;
    engine::Ref<MapCharacterIdleAnimationPoint> _forceNextIdleAnimPoint;
    engine::Ref<MapCharacterIdleAnimationPoint> _lastRandomAnimation;
    bool _lastTimeWasCustomIdleAnimation = false;

    FIELDS(MapCharactersController, _player, _walkingDelayMin, _walkingDelayMax, _customerSnappingOffset, _taxi,
           _partnerBox, _deliveryCar)
};

}  // namespace home
