#pragma once

#include "engine/data/FieldMacros.h"

#include <string>

namespace game {

/// What the settings say about languages.
struct LocalizationServiceSettings {
    bool IsCurrentCultureSwitchAvailable = false;  ///< the player may choose one

    SETTINGS(LocalizationServiceSettings, IsCurrentCultureSwitchAvailable)
};

/// What the save remembers about languages.
struct LocalizationServiceData {
    std::string CurrentCultureName;  ///< the player's choice; empty: none yet

    FIELDS(LocalizationServiceData, CurrentCultureName)
};

}  // namespace game
