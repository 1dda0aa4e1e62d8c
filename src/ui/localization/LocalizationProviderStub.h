/*
 * Finds no text for any key and offers a single culture, which serves as default, current and
 * supported language. It refuses each change, even to that same culture, so callers have to
 * compare first.
 */
#pragma once

#include "engine/text/Culture.h"
#include "ui/localization/ILocalizationProvider.h"

namespace ui {

/// Has no texts, and reports the device's language.
class LocalizationProviderStub final : public ILocalizationProvider {
public:
    const engine::Culture& DefaultCulture() const override { return _culture; }
    const engine::Culture& CurrentCulture() const override { return _culture; }
    std::vector<const engine::Culture*> GetSupportedCultures() const override { return {&_culture}; }
    bool TryChangeCurrentCulture(const engine::Culture&) override { return false; }
    bool HasLocalizedString(const std::string&) const override { return false; }
    std::optional<LocalizedStringResult> GetLocalizedString(const std::string&) const override { return std::nullopt; }

private:
    // Looked up once, at construction, and held as a reference.
    const engine::Culture& _culture = engine::Culture::Current();
};

}  // namespace ui
