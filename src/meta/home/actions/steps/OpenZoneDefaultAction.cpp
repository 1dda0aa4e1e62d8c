/*
 * Plays the opening of a zone as one timed sequence: the camera goes to the zone's button, effects
 * cover its removal, experience is filled up, and the zone becomes active and light. After that
 * the camera returns to the player, the characters walk or turn, and two conversations frame the
 * completion.
 */
#include "meta/home/actions/steps/OpenZoneDefaultAction.h"

#include "engine/scene/Transform.h"
#include "game/core/effects/VfxTyped.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/actions/RoutineExecutor.h"
#include "meta/home/characters/CharacterRotationHelper.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/MapZone.h"
#include "meta/home/map/buttons/MapZoneButtonAnchor.h"

namespace home {

using engine::Routine;
using engine::Seconds;
using engine::Vector3;

Routine OpenZoneDefaultAction::Run() {
    const auto* anchor = MapZone().ButtonAnchor();
    // A zone without a button anchor uses its own position for the camera and the effects.
    const engine::Ref<engine::Transform> zonePoint = anchor ? &anchor->GetTransform() : &MapZone().GetTransform();
    Map().ShowAvailableButtons(true);
    Map().Follow(*zonePoint, 1);
    co_yield Seconds{1};

    MapZone().HideZoneButton(true);
    co_yield Seconds{0.25f};
    game::VfxTyped::CreateExplosion(zonePoint->Position(), Vector3::One * 4);
    game::VfxTyped::CreateMagicalVFX(zonePoint->Position(), Vector3::One * 2);
    co_yield Seconds{0.1f};

    if (Map().ExperiencePoints() != 0) co_yield FillToTheNextLevel();
    MapZone().SetActive();
    MapZone().SetZoneTheme(MapZoneTheme::Light);
    co_yield Seconds{1};

    Map().Follow(Player(), 2);
    // Without a point to walk to, the characters stay where they are and only turn, both at once.
    if (MapZone().OpenZonePoint())
        co_yield MoveCharactersAndRotate(MapZone().OpenZonePoint(), MapZone().OpenZonePoint2());
    else
        co_yield WaitForRoutines(TurnToZone(&Player()), TurnToZone(Partner()));
    co_yield ShowConversation(BeforeOpenZoneConversationId);
    SetComplete(true);
    co_yield Seconds{0.5f};
    co_yield ShowConversation(AfterOpenZoneConversationId);
}

Routine OpenZoneDefaultAction::TurnToZone(city::CustomerController* character) {
    // With no partner the empty routine simply gives `WaitForRoutines` nothing to wait for.
    if (!character) return {};
    Characters().InterruptIdle(*character);
    // The height is dropped, so the character turns about the vertical axis and does not tilt.
    const Vector3 way = MapZone().GetTransform().Position() - character->GetTransform().Position();
    return CharacterRotationHelper::RotateCharacterRoutine(*character, Vector3{way.x, 0, way.z});
}

}  // namespace home
