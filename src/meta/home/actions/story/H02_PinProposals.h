#pragma once

#include "meta/home/actions/ProgressionStepAction.h"

namespace home {

/// Walks the player to her default point and gives her a character pin. The step that the pin starts must come directly
/// after this one in the progression.
class PinProposalAction : public ProgressionStepAction {
public:
    engine::Routine Run() final;

protected:
    explicit PinProposalAction(CharacterPinType pin) : _pin(pin) {}

private:
    CharacterPinType _pin;
};

class H02_PartnerPinProposal final : public PinProposalAction {
public:
    H02_PartnerPinProposal() : PinProposalAction(CharacterPinType::Partner) {}
    std::string DataKey() const override { return "H02_PartnerPinProposal"; }
};

class H02_CatPinProposal final : public PinProposalAction {
public:
    H02_CatPinProposal() : PinProposalAction(CharacterPinType::Cat) {}
    std::string DataKey() const override { return "H02_CatPinProposal"; }
};

}  // namespace home
