#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "meta/home/characters/pins/ICharacterPinsHandler.h"

namespace home {

class CharacterPin;

/// What a character pin does: starts a story step on a tap, and completes the pin when the step's goal is reached.
class CharacterPinAction : public engine::Component {
public:
    virtual void Initialize(CharacterPin& pin, ICharacterPinsHandler& handler);
    virtual void RunAction() = 0;
    /// For a pin that is still in the save although its step is done: the game ended between the two.
    virtual bool IsGoalReached() const = 0;

protected:
    engine::Ref<CharacterPin> _pin;
    engine::Ref<ICharacterPinsHandler> _handler;
};

/// Starts the cat's delivery; done when a cat is bought.
class CharacterPinCatAction final : public CharacterPinAction {
public:
    void Initialize(CharacterPin& pin, ICharacterPinsHandler& handler) override;
    void RunAction() override;
    bool IsGoalReached() const override;

    FIELDS(CharacterPinCatAction)
};

/// Starts the partner's arrival; done when a partner is set.
class CharacterPinPartnerAction final : public CharacterPinAction {
public:
    void Initialize(CharacterPin& pin, ICharacterPinsHandler& handler) override;
    void RunAction() override;
    bool IsGoalReached() const override;

    FIELDS(CharacterPinPartnerAction)
};

}  // namespace home
