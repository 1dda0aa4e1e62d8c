#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/Font.h"

#include <string>
#include <vector>

namespace ui {

/// Another font in the place of one that lacks the letters of a language, or has them too small.
struct FontOverride {
    engine::Asset<engine::Font> SourceFont;
    engine::Asset<engine::Font> OverridingFont;
    float SizeMultiplier = 1;

    SETTINGS(FontOverride, SourceFont, OverridingFont, SizeMultiplier)
};

/// What texts of one language need.
struct LanguageSettings {
    std::string Language;  ///< "ar-SA", or "ar" for all who speak it
    std::vector<FontOverride> FontOverrides;

    /// None for a font that stays.
    const FontOverride* GetFontOverride(const engine::Font* font) const;

    SETTINGS(LanguageSettings, Language, FontOverrides)
};

}  // namespace ui
