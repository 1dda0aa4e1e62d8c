#pragma once

#include "engine/data/FieldMacros.h"

#include <string>

namespace game {

/// The localization part of the settings.
struct LocalizationServiceSettings {
    bool IsCurrentCultureSwitchAvailable = false;  ///< the player may choose one

    SETTINGS(LocalizationServiceSettings, IsCurrentCultureSwitchAvailable)
};

/// The localization part of the save.
struct LocalizationServiceData {
    std::string CurrentCultureName;  ///< the player's choice; empty: none yet

    FIELDS(LocalizationServiceData, CurrentCultureName)
};

}  // namespace game
