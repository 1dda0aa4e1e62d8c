#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/Canvas.h"
#include "meta/city/characters/CustomerController.h"
#include "ui/screens/BackButtonController.h"

namespace city {

/// Base of the city's overlays in which 3D characters walk onto the canvas, fidget, and walk off again. While it is
/// open, its canvas lies above the HUD and it takes all taps and the back button. Its tweens run in unscaled time and
/// have the overlay as their id.
class CharacterOverlay : public engine::Component, public ui::IBackButtonHandler, public engine::IPointerClick {
public:
    static constexpr float MoveCustomerDuration = 0.5f;
    static constexpr float RotateCustomerDuration = 0.4f;

    /// Leaves the overlay hidden.
    virtual void Initialize(engine::Canvas& canvas);
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { args.Suppress(); }
    void OnPointerClick(engine::PointerData&) override {}

protected:
    engine::Canvas& Canvas() const { return *_canvas; }
    void Open();
    /// Hides the overlay, destroys its characters and puts the canvas back.
    void Dismiss();
    void OnDestroy() override;

    /// Where the feet of a character at this marker are: below it, and in front of the canvas.
    static engine::Vector3 StandPoint(const engine::Transform& marker);
    /// A walking copy of the template, seen by the UI camera.
    CustomerController& CreateCharacter(const CustomerController& source, const engine::Vector3& position,
                                        const engine::Vector3& direction);
    /// On arrival the character turns to the player and loops through Order, Idle and Reaction, from `firstState` on.
    engine::Sequence WalkIn(CustomerController& character, const engine::Vector3& position, CustomerState firstState);
    engine::Sequence WalkOut(CustomerController& character, const engine::Vector3& position);

private:
    void ReleaseBackButton();

    float _customerScale = 1;
    engine::Ref<engine::Canvas> _canvas;
    int _canvasSortingOrder = 0;  ///< before the overlay raised it

    FIELDS(CharacterOverlay, _customerScale)
};

}  // namespace city
