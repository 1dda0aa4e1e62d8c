#pragma once

#include "ui/localization/LanguageSettings.h"

#include <memory>
#include <string_view>

namespace engine {
class Culture;
}

namespace ui {

class ILocalizationProvider;

/// How the game's texts are treated.
class LocalizationServiceConfig : public engine::AssetObject {
public:
    bool AllowCultureFallback = true;  ///< what a language lacks is shown in the default one
    bool AllowKeyReturn = true;        ///< a key without any text is shown itself; otherwise it's an error
    std::vector<ui::LanguageSettings> LanguageSettings;

    /// The first language; none: the device's.
    const engine::Culture* CurrentCulture = nullptr;
    /// None: the one among the services.
    std::shared_ptr<ILocalizationProvider> LocalizationProvider;

    /// For "ar-SA" also those of "ar"; none when there are neither.
    const ui::LanguageSettings* GetLanguageSettings(std::string_view cultureName) const;

    SETTINGS(LocalizationServiceConfig, AllowCultureFallback, AllowKeyReturn, LanguageSettings)
};

}  // namespace ui
