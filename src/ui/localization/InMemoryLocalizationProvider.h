#pragma once

#include "ui/localization/ILocalizationProvider.h"

#include <map>

namespace ui {

/// Texts that are added by code.
class InMemoryLocalizationProvider final : public ILocalizationProvider {  ///< unused
public:
    using Texts = std::map<std::string, std::string>;

    /// The first language is the default, unless a later one is added with `isDefault`.
    void AddCulture(const engine::Culture& culture, bool isDefault = false);
    void SetLocalizedStrings(const engine::Culture& culture, Texts texts);  ///< unused
    /// Throws KeyNotFound for a language that was not added; so does the next one.
    Texts& GetLocalizedStrings(const engine::Culture& culture);
    void SetDefaultCulture(const engine::Culture& culture);  ///< unused

    const engine::Culture& DefaultCulture() const override;
    const engine::Culture& CurrentCulture() const override { return _current ? *_current : DefaultCulture(); }
    std::vector<const engine::Culture*> GetSupportedCultures() const override { return _cultures; }
    bool TryChangeCurrentCulture(const engine::Culture& culture) override;
    bool HasLocalizedString(const std::string& key) const override;
    std::optional<LocalizedStringResult> GetLocalizedString(const std::string& key) const override;

private:
    const std::string* FindText(const engine::Culture& culture, const std::string& key) const;

    std::vector<const engine::Culture*> _cultures;
    std::map<std::string, Texts> _texts;  ///< by the name of their culture
    const engine::Culture* _default = nullptr;
    const engine::Culture* _current = nullptr;
};

}  // namespace ui
