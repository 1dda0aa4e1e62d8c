#pragma once

#include "engine/assets/Asset.h"
#include "engine/tasks/Routine.h"
#include "meta/home/characters/pins/CharacterPin.h"

#include <functional>
#include <memory>
#include <vector>

namespace home {

struct CharacterPinConfig {
    CharacterPinType Type = CharacterPinType::None;
    engine::Asset<CharacterPin> Template;

    FIELDS(CharacterPinConfig, Type, Template)
};

/// A *character pin* floats above the player and offers a story step that the progression does not start by itself.
///
/// - A script makes a pin type *available*; the list of those types is saved with the home.
/// - The first available type has the *active pin*. The home screen hides it while scripts play.
/// - A type leaves the list only when its goal is reached, so an interrupted step is offered again.
class CharacterPinsController final : public engine::Component {
public:
    /// Creates the active pin, hidden.
    void Initialize(CharacterPinTarget& target, std::shared_ptr<CharacterPinsData> pinsData,
                    ICharacterPinsHandler& handler, meta::MapSurface surface);

    CharacterPin* ActivePin() const { return _activePin.Get(); }
    /// The type is available, whether it has the active pin or waits its turn.
    bool IsPinActive(CharacterPinType type) const;
    void AddPin(CharacterPinType type);
    void RemovePin(CharacterPinType type);

    /// The first pin that a player ever sees comes with a tutorial.
    void TryShowActivePin();
    /// The callback comes only if there is a pin to hide.
    void TryHideActivePin(std::function<void()> callback = {});

private:
    void ActivateFirstPin();
    CharacterPin* CreatePin(CharacterPinType type);
    void TryShowTutorialIfNeeded();
    void TryHideTutorialIfNeeded();

    std::vector<CharacterPinConfig> _pinTemplates;

    engine::Ref<CharacterPinTarget> _target;
    engine::Ref<ICharacterPinsHandler> _characterPinsHandler;
    meta::MapSurface _surface;
    std::shared_ptr<CharacterPinsData> _characterPinsData;
    engine::Ref<CharacterPin> _activePin;
    bool _isVisible = false;

    FIELDS(CharacterPinsController, _pinTemplates)
};

/// For routines: waits while the active pin has that type.
engine::Until WaitForCharacterPinComplete(const CharacterPinsController& controller,
                                          CharacterPinType type);  ///< unused

}  // namespace home
