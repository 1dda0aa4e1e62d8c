#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace city {
class PredefinedCustomerController;
}

namespace game {

/// Holds several characters as its children, and shows one of them.
class OneFromSelection final : public engine::Component {
public:
    /// An unknown id selects the first character.
    void SelectCharacter(const std::string& characterID);
    /// None before the selection, and without characters.
    city::PredefinedCustomerController* SelectedCharacter() const;

private:
    std::vector<engine::Ref<city::PredefinedCustomerController>> _characters;
    engine::Ref<city::PredefinedCustomerController> _selectedCharacter;

    FIELDS(OneFromSelection)
};

}  // namespace game
