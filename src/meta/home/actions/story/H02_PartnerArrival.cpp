/*
 * Plays the partner's arrival as a chain of routines: choice, taxi, box, hug, with conversations
 * before and after. `ChoosePartner` fills `_partnerId`, from which `ArriveByTaxi` creates the
 * partner; the later parts use `Partner()` and so must come after it. A static flag marks the
 * scene as playing, while completion is read from the home's data.
 */
#include "meta/home/actions/story/H02_PartnerArrival.h"

#include "engine/core/ScopeExit.h"
#include "engine/core/StaticState.h"
#include "game/hud/tutorials/TutorialController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/actions/story/CarMoves.h"
#include "meta/home/characters/CharacterRotationHelper.h"
#include "meta/home/characters/ChooseCharacterScreen.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/points/MapPoints.h"

#include <memory>
#include <optional>

namespace home {

using engine::Routine;
using engine::Seconds;
using engine::Vector3;
using State = city::CustomerController::State;

constexpr float HugDistance = 2.04f;

static engine::StaticState<bool> isPartnerArriving;

bool H02_PartnerArrival::IsInProgress() { return *isPartnerArriving; }

bool H02_PartnerArrival::WasCompleted() {
    const std::shared_ptr<HomeData> data = HomeUtils::GetCurrentHomeData();
    // Without home data the answer is false.
    return data && data->IsActionScriptComplete(DataKeyConst);
}

Routine H02_PartnerArrival::Run() {
    *isPartnerArriving = true;
    // Clears the flag however the routine ends: at its last line, at the early return, by an
    // exception, or when it is dropped halfway.
    const engine::ScopeExit ended([] { *isPartnerArriving = false; });
    Map().Follow(Player());
    co_yield MoveCharacterAndRotate(&Player(), Map().Points().PlayerDefaultPoint());
    co_yield ShowConversation(BeforeArrivalConversationId);
    co_yield ChoosePartner();
    // No partner was chosen, so the scene stops before the taxi comes, and the step stays
    // incomplete.
    if (_partnerId.empty()) co_return;
    co_yield ArriveByTaxi();
    co_yield CarryBoxIn();
    Map().ShowBoxes();
    co_yield Hug();
    co_yield ShowConversation(AfterArrivalConversationId);
}

/// Leaves the id empty when the screen cannot be shown; the pin then offers the scene again.
Routine H02_PartnerArrival::ChoosePartner() {
    game::TutorialController::Current().HideAll();
    // Three states: no value while the screen is open, an empty id after a failure, and otherwise
    // the chosen id. It is shared because the callbacks may outlive this routine.
    const auto choice = std::make_shared<std::optional<std::string>>();
    ChooseCharacterScreen::Show(
        {.Closed = [choice](const std::string& id) { *choice = id; }, .Failed = [choice] { *choice = ""; }});
    while (!choice->has_value()) co_yield engine::NextFrame{};
    _partnerId = **choice;
}

Routine H02_PartnerArrival::ArriveByTaxi() {
    // Taken while the taxi stands at its stop, because `DriveUp` first sets it back by 50.
    const Vector3 besideTaxi = Characters().Taxi().Position() + Vector3{5, 0, -8};
    Map().SnapTo(besideTaxi, true);
    co_yield CarMoves::DriveUp(Characters().Taxi(), 50, 2, 1);
    co_yield Seconds{1};

    city::PredefinedCustomerController& partner = Characters().CreatePartner(_partnerId);
    Characters().SetPartner(partner);
    SetCharacterPosition(partner, besideTaxi);
    // Only now does the partner exist, so a scene that ends earlier can be played again.
    SetComplete(true);

    Characters().PickPartnerBoxUp();
    partner.CarryBox = true;
    partner.SetState(State::Carry_Idle);
    co_yield Seconds{0.5f};
}

Routine H02_PartnerArrival::CarryBoxIn() {
    const engine::Ref<engine::Transform> taxi = &Characters().Taxi();
    Map().Follow(*Partner());
    // Not waited for: the taxi leaves while the partner walks in, and is hidden once the partner
    // has arrived.
    CarMoves::MoveCar(*taxi, taxi->Position() + CarMoves::AlongStreet(50), 2, 0, engine::Ease::InSine);
    co_yield MoveCharacterAndRotate(Partner(), Map().Points().DropBoxPoint());
    taxi->Owner().SetActive(false);

    // The box stays in the partner's hands until the placing clip is over; only then does it
    // appear as put down.
    Partner()->CarryBox = false;
    co_yield PlayState(Partner(), State::Carry_Place);
    Characters().PutPartnerBoxDown();
}

Routine H02_PartnerArrival::Hug() {
    const Vector3 forward = Player().GetTransform().Forward();
    // With the player at the origin and facing along z, the partner stops at z 2.04 and then turns
    // to face her.
    co_yield MoveCharacter(Partner(), Player().GetTransform().Position() + forward * HugDistance);
    co_yield CharacterRotationHelper::RotateCharacterRoutine(*Partner(), -forward);
    // The partner's clip is started without a wait, so both hug together; the player's clip alone
    // decides when both go back to idle.
    Partner()->SetState(State::Hugging);
    co_yield PlayState(&Player(), State::Hugging);
    Player().SetState(State::Idle);
    Partner()->SetState(State::Idle);
}

Routine H02_PartnerArrival::PlayState(engine::Ref<city::CustomerController> character, State state) {
    // The flag covers a clip that plays to its end. The loop also checks the active state, so a
    // character taken out of the state does not keep the scene waiting for a callback.
    const auto hasEnded = std::make_shared<bool>(false);
    character->SetState(state, -1, [hasEnded] { *hasEnded = true; });
    while (!*hasEnded && character->ActiveState() == state) co_yield engine::NextFrame{};
}

}  // namespace home
