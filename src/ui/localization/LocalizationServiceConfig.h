#pragma once

#include "ui/localization/LanguageSettings.h"

#include <memory>
#include <string_view>

namespace engine {
class Culture;
}

namespace ui {

class ILocalizationProvider;

/// The configuration of the localization service.
class LocalizationServiceConfig : public engine::AssetObject {
public:
    bool AllowCultureFallback = true;  ///< missing texts come from the default language
    bool AllowKeyReturn = true;        ///< an unknown key is shown as is; false: it's an error
    std::vector<ui::LanguageSettings> LanguageSettings;

    /// The initial language; null: the device's.
    const engine::Culture* CurrentCulture = nullptr;
    /// Null: the provider from the service container.
    std::shared_ptr<ILocalizationProvider> LocalizationProvider;

    /// "ar-SA" falls back to "ar"; null when neither has settings.
    const ui::LanguageSettings* GetLanguageSettings(std::string_view cultureName) const;

    SETTINGS(LocalizationServiceConfig, AllowCultureFallback, AllowKeyReturn, LanguageSettings)
};

}  // namespace ui
