#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/tween/Sequence.h"
#include "meta/city/characters/CustomerController.h"
#include "ui/screens/ModalOverlay.h"

namespace city {

/// Base of the city's overlays in which 3D characters walk onto the canvas, fidget, and walk off again. Its tweens run
/// in unscaled time.
class CharacterOverlay : public ui::ModalOverlay {
public:
    static constexpr float MoveCustomerDuration = 0.5f;
    static constexpr float RotateCustomerDuration = 0.4f;

protected:
    void Dismiss() override;

    /// Where the feet of a character at this marker are: below it, and in front of the canvas.
    static engine::Vector3 StandPoint(const engine::Transform& marker);
    /// A walking copy of the template, seen by the UI camera.
    CustomerController& CreateCharacter(const CustomerController& source, const engine::Vector3& position,
                                        const engine::Vector3& direction);
    /// On arrival the character turns to the player and loops through Order, Idle and Reaction, from `firstState` on.
    engine::Sequence WalkIn(CustomerController& character, const engine::Vector3& position, CustomerState firstState);
    engine::Sequence WalkOut(CustomerController& character, const engine::Vector3& position);

private:
    float _customerScale = 1;

    FIELDS(CharacterOverlay, _customerScale)
};

}  // namespace city
