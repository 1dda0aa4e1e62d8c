#pragma once

#include "meta/city/characters/CustomerController.h"
#include "meta/home/actions/ProgressionStepAction.h"

#include <string>

namespace home {

/// Started by the partner pin: the player chooses a partner, who comes by taxi, carries a box in and hugs her. The
/// script is complete as soon as the partner exists, so an interrupted scene does not bring a second one.
class H02_PartnerArrival final : public ProgressionStepAction {
public:
    static constexpr const char* DataKeyConst = "H02_PartnerArrival";
    static constexpr const char* BeforeArrivalConversationId = "before-arrival";
    static constexpr const char* AfterArrivalConversationId = "after-arrival";

    /// The scene is playing; the player must not leave the home meanwhile.
    static bool IsInProgress();
    /// Reads the current home's record.
    static bool WasCompleted();

    std::string DataKey() const override { return DataKeyConst; }
    engine::Routine Run() override;

private:
    engine::Routine ChoosePartner();
    engine::Routine ArriveByTaxi();
    engine::Routine CarryBoxIn();
    engine::Routine Hug();
    /// Lasts until the state's clip is over, or something else has taken the character out of the state.
    static engine::Routine PlayState(engine::Ref<city::CustomerController> character,
                                     city::CustomerController::State state);

    std::string _partnerId;
};

}  // namespace home
