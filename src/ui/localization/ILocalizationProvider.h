#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Culture;
}

namespace ui {

struct LocalizedStringResult {
    std::string Value;
    const engine::Culture* Culture;  ///< the language of the text
};

/// Provides the game's texts in some languages, one of which is current.
class ILocalizationProvider {
public:
    virtual ~ILocalizationProvider() = default;

    virtual const engine::Culture& DefaultCulture() const = 0;
    virtual const engine::Culture& CurrentCulture() const = 0;
    virtual std::vector<const engine::Culture*> GetSupportedCultures() const = 0;
    /// Returns false and changes nothing for an unsupported language.
    virtual bool TryChangeCurrentCulture(const engine::Culture& culture) = 0;

    virtual bool HasLocalizedString(const std::string& key) const = 0;
    /// The text in the current language, or else in the default one. None for an unknown key.
    virtual std::optional<LocalizedStringResult> GetLocalizedString(const std::string& key) const = 0;
};

}  // namespace ui
