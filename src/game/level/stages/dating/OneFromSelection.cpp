/*
 * Looks up the characters below its node on the first selection, then leaves only the chosen one
 * active.
 */
#include "game/level/stages/dating/OneFromSelection.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "meta/city/characters/PredefinedCustomerController.h"

namespace game {

city::PredefinedCustomerController* OneFromSelection::SelectedCharacter() const { return _selectedCharacter.Get(); }

void OneFromSelection::SelectCharacter(const std::string& characterID) {
    // The list is built once, so later calls choose from it again, including characters that an
    // earlier call switched off.
    if (_characters.empty())
        for (auto* character : Owner().AllBelow<city::PredefinedCustomerController>(true))
            _characters.emplace_back(character);
    if (_characters.empty()) return engine::Log::Error("unknown character " + characterID, this);

    // The first character is the fallback; if several share the id, the last of them wins.
    _selectedCharacter = _characters.front();
    for (const auto& character : _characters)
        if (character->Id() == characterID) _selectedCharacter = character;
    for (const auto& character : _characters) character->Owner().SetActive(character == _selectedCharacter);
}

REGISTER_TYPE(OneFromSelection)

}  // namespace game
