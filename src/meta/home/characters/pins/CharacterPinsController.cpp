/*
 * Keeps one active pin on the surface for a saved list of pin types. Initialize, AddPin and
 * RemovePin can all lead to ActivateFirstPin, which clones a pin for the first listed type with a
 * template and shows it if _isVisible is set. The pin reports back through two events: ActionRan
 * ends the tutorial, Completed removes the type and lets the next one move up. Initialize must run
 * before AddPin and RemovePin, which use the shared pin data.
 */
#include "meta/home/characters/pins/CharacterPinsController.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/home/characters/MapCharactersController.h"
#include "meta/home/characters/pins/CharacterPinAction.h"
#include "meta/home/map/HomeMap.h"

#include <algorithm>

namespace home {

void CharacterPinsController::Initialize(CharacterPinTarget& target, std::shared_ptr<CharacterPinsData> pinsData,
                                         ICharacterPinsHandler& handler, meta::MapSurface surface) {
    _target = &target;
    _characterPinsHandler = &handler;
    _surface = std::move(surface);
    _characterPinsData = std::move(pinsData);
    ActivateFirstPin();
}

bool CharacterPinsController::IsPinActive(CharacterPinType type) const {
    return std::ranges::count(_characterPinsData->AvailablePins, type) > 0;
}

void CharacterPinsController::AddPin(CharacterPinType type) {
    // Adding a listed type again doesn't duplicate it. A new type goes to the end and waits there
    // while another pin is active.
    if (!IsPinActive(type)) _characterPinsData->AvailablePins.push_back(type);
    if (!_activePin) ActivateFirstPin();
}

void CharacterPinsController::RemovePin(CharacterPinType type) {
    std::erase(_characterPinsData->AvailablePins, type);
    if (!_activePin || _activePin->PinType() != type) return;
    // _activePin is emptied before the next pin is chosen, so the old one can shrink away while
    // its successor is already in place.
    std::exchange(_activePin, nullptr)->Hide();
    ActivateFirstPin();
}

/// A type that this build doesn't know stays in the save, but gets no pin and holds up no other.
void CharacterPinsController::ActivateFirstPin() {
    for (const CharacterPinType type : _characterPinsData->AvailablePins)
        if ((_activePin = CreatePin(type))) break;
    if (!_activePin) return;
    // The loop has ended by now, so RemovePin may edit the list that it walked. RemovePin calls
    // this method again, and each round takes one type off the list, so the recursion ends. With
    // two types listed and the goal of the first already reached, the second ends up with the
    // active pin.
    if (const auto* action = _activePin->Get<CharacterPinAction>(); action && action->IsGoalReached())
        RemovePin(_activePin->PinType());
    else if (_isVisible)
        _activePin->Show();
}

CharacterPin* CharacterPinsController::CreatePin(CharacterPinType type) {
    const auto config = std::ranges::find(_pinTemplates, type, &CharacterPinConfig::Type);
    if (config == _pinTemplates.end()) {
        engine::Log::Warning("No template for the character pin type " + engine::NameOf(type) + ".", this);
        return nullptr;
    }
    CharacterPin& pin = engine::Clone(*config->Template, &_surface.Rect->Owner());
    pin.Initialize(_target->GetTransform(), *_characterPinsHandler, _surface);
    pin.ActionRan.Add(this, [this](const CharacterPin* sender) {
        // A removed pin may still be shrinking. Comparing it with _activePin, here and below,
        // keeps its late events from affecting its successor.
        if (_activePin == sender) TryHideTutorialIfNeeded();
    });
    pin.Completed.Add(this, [this](const CharacterPin* sender) {
        if (_activePin == sender) RemovePin(sender->PinType());
    });
    return &pin;
}

void CharacterPinsController::TryShowActivePin() {
    _isVisible = true;
    if (!_activePin) return;
    _activePin->Show();
    TryShowTutorialIfNeeded();
}

void CharacterPinsController::TryHideActivePin(std::function<void()> callback) {
    _isVisible = false;
    if (!_activePin) return;
    _activePin->Hide(std::move(callback));
    // The shade of a pin that is gone would block every touch.
    if (game::GameSaveData::Instance()->Tutorials().HomeTapToCharacterPin)
        game::TutorialController::Current().HideAll();
}

void CharacterPinsController::TryShowTutorialIfNeeded() {
    if (!game::GameSaveData::Instance()->Tutorials().HomeTapToCharacterPin) return;
    MapCharactersController& characters = _characterPinsHandler->GetCharactersController();
    // Idle walking goes off first, because InterruptIdle lets the idle life begin anew. The new
    // routine then waits instead of leading the player away while the camera and the tutorial
    // point at her.
    characters.DisableIdleWalking();
    characters.InterruptIdle(characters.Player());
    characters.Player().Stay();
    _characterPinsHandler->GetHomeMap().SnapTo(characters.Player(), true);

    game::TutorialController& tutorials = game::TutorialController::Current();
    tutorials.HideAll();
    tutorials.Shade().ShowBindedToRectTransform(_activePin->Content(), 0.1f);
    tutorials.ClickTutorial().ShowBindedToUiObject(_activePin->Content(), {0, 40, 0}, 0.1f);
}

void CharacterPinsController::TryHideTutorialIfNeeded() {
    // In this class only the tap clears the flag, so a tutorial hidden by TryHideActivePin comes
    // back with the next TryShowActivePin.
    if (std::exchange(game::GameSaveData::Instance()->Tutorials().HomeTapToCharacterPin, false))
        game::TutorialController::Current().HideAll();
}

engine::Until WaitForCharacterPinComplete(const CharacterPinsController& controller, CharacterPinType type) {
    return {[pins = engine::Ref(&controller), type] {
        // The wait also ends when the controller is gone, and at once when the type is listed but
        // another one has the active pin.
        return !pins || !pins->ActivePin() || pins->ActivePin()->PinType() != type;
    }};
}

REGISTER_TYPE(CharacterPinsController)

}  // namespace home
