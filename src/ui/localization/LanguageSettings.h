#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/ui/Font.h"

#include <string>
#include <vector>

namespace ui {

/// Replaces a font that lacks a language's letters, or draws them too small.
struct FontOverride {
    engine::Asset<engine::Font> SourceFont;
    engine::Asset<engine::Font> OverridingFont;
    float SizeMultiplier = 1;

    SETTINGS(FontOverride, SourceFont, OverridingFont, SizeMultiplier)
};

/// The font and text settings of one language.
struct LanguageSettings {
    std::string Language;  ///< "ar-SA", or "ar" for all its regions
    std::vector<FontOverride> FontOverrides;

    /// Null for a font that is not overridden.
    const FontOverride* GetFontOverride(const engine::Font* font) const;

    SETTINGS(LanguageSettings, Language, FontOverrides)
};

}  // namespace ui
