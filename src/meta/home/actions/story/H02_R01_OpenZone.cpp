/*
 * Plays the opening scene from the car's arrival to the two conversations, the first at the
 * entrance and the second in the living room. The player is hidden while the car drives up and
 * appears beside it. A static flag is set for the whole run and is what `IsInProgress` reports.
 */
#include "meta/home/actions/story/H02_R01_OpenZone.h"

#include "engine/animation/Animator.h"
#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "engine/render/ParticleSystem.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSettings.h"
#include "meta/city/characters/CustomerController.h"
#include "meta/home/actions/story/CarMoves.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/MapObject.h"
#include "meta/home/map/points/MapPoints.h"
#include "meta/home/screen/HomeScreen.h"

namespace home {

using engine::Routine;
using engine::Seconds;

static engine::StaticState<bool> isOpeningZone;

bool H02_R01_OpenZone::IsInProgress() { return *isOpeningZone; }

Routine H02_R01_OpenZone::Run() {
    *isOpeningZone = true;
    // Clears the flag on every way out, including the early return below and a routine dropped
    // halfway.
    const engine::ScopeExit ended([] { *isOpeningZone = false; });
    // Without the car's object the arrival is left out, and the player walks to the entrance from
    // where she is.
    if (const home::MapObject* car = Map().GetObject(CarObjectId)) co_yield ArriveByCar(&car->GetTransform());

    // An agent speed of 4 gives 6 for both walks.
    const float briskSpeed = Player().AgentSpeed() * 1.5f;
    Map().Follow(Player());
    co_yield MoveCharacterAndRotate(&Player(), Map().Points().EntrancePoint(), briskSpeed);
    co_yield ShowConversation(BeforeOpenZoneConversationId);
    game::AnalyticsHelper::TrackTutorialStep("first_dialog");
    co_yield MoveCharacterAndRotate(&Player(), Map().Points().LivingRoomCenterPoint(), briskSpeed);
    co_yield ShowConversation(AfterOpenZoneConversationId);
    game::AnalyticsHelper::TrackTutorialStep("last_dialog");
    SetComplete(true);

    // With stars to start with, the player stays in the home; otherwise its screen is closed.
    if (game::GameSettings::Instance().EnableStartGameWithStars) co_return;
    if (HomeScreen* screen = HomeScreen::Find()) screen->ForceClose();
    co_yield Seconds{0.3f};
}

static void AnimateCar(const engine::SceneObject& car) {
    for (engine::ParticleSystem* particles : car.AllBelow<engine::ParticleSystem>()) particles->Play();
    for (engine::Animator* animator : car.AllBelow<engine::Animator>()) animator->SetEnabled(true);
}

Routine H02_R01_OpenZone::ArriveByCar(engine::Ref<engine::Transform> car) {
    // Computed before `DriveUp` moves the car, so it lies beside the place where the car will
    // stop.
    const engine::Vector3 besideCar = car->Position() + engine::Vector3{-5, 0, 5};
    Player().Owner().SetActive(false);
    Map().SnapTo(besideCar, true);
    // The tween is kept so that the effects can start with the drive; the wait below then lasts
    // about 1.85 seconds, delay included.
    const engine::Tween drive = CarMoves::DriveUp(*car, 50, 1.6f, 0.25f);
    AnimateCar(car->Owner());
    co_yield drive;
    co_yield Seconds{0.5f};

    // She is placed while still hidden, so she is not seen jumping to the car.
    SetCharacterPosition(Player(), besideCar);
    Player().Owner().SetActive(true);
    co_yield Seconds{0.5f};
}

}  // namespace home
