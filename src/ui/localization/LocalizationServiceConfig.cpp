/*
 * Finds the settings for a culture name, and within them the replacement for a font, by linear
 * searches in which the first match wins.
 */
#include "ui/localization/LocalizationServiceConfig.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"

#include <algorithm>

namespace ui {

const FontOverride* LanguageSettings::GetFontOverride(const engine::Font* font) const {
    const auto found =
        std::ranges::find_if(FontOverrides, [font](const auto& entry) { return entry.SourceFont == font; });
    // The pointer leads into FontOverrides and is valid only while that list is unchanged.
    return found == FontOverrides.end() ? nullptr : &*found;
}

const LanguageSettings* LocalizationServiceConfig::GetLanguageSettings(std::string_view cultureName) const {
    // The full name is tried on the whole list first, so "pt-BR" beats "pt" whatever their order;
    // without a hyphen the same name is tried twice.
    for (std::string_view name : {cultureName, cultureName.substr(0, cultureName.find('-'))})
        for (const ui::LanguageSettings& settings : LanguageSettings)
            if (engine::EqualsIgnoringCase(settings.Language, name)) return &settings;
    return nullptr;
}

REGISTER_TYPE(FontOverride)
REGISTER_TYPE(LanguageSettings)
REGISTER_TYPE(LocalizationServiceConfig)

}  // namespace ui
