#pragma once

#include "engine/core/Event.h"
#include "engine/text/Text.h"
#include "ui/localization/LocalizationServiceConfig.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace framework {
class AppHostBuilder;
}

namespace ui {

/// A localized text, with the settings of its language.
struct LocalizedStringEntity {
    std::string Value;
    const engine::Culture& Culture;
    const ui::LanguageSettings* LanguageSettings;  ///< may be null
};

/// The game's texts by key, in the player's language. Before Run, all queries for texts and languages throw
/// InvalidOperation.
class LocalizationService {
public:
    static LocalizationService& Instance();

    engine::Event<> Ready;
    engine::Event<> ChangedCurrentCulture;

    /// `configure` may complete the configuration right before it is used.
    void SetConfig(engine::Asset<LocalizationServiceConfig> config,
                   std::function<void(LocalizationServiceConfig&)> configure = {});
    void Run();
    bool IsReady() const { return _isReady; }
    /// When false there are no texts, and every label keeps the text it was authored with.
    bool IsEnabled() const { return _isEnabled; }

    const engine::Culture& DefaultCulture() const;  ///< unused
    /// Also used to format numbers and dates.
    const engine::Culture& CurrentCulture() const;
    /// False when the language is not supported.
    bool SetCurrentCulture(const engine::Culture& culture);
    bool SetCurrentCulture(std::string_view cultureName);
    std::vector<const engine::Culture*> GetSupportedCultures() const;
    const LanguageSettings* GetLanguageSettings(const engine::Culture& culture) const;

    bool HasLocalizedString(const std::string& key) const;
    LocalizedStringEntity GetLocalizedStringEntity(const std::string& key) const;
    std::string GetLocalizedString(const std::string& key) const { return GetLocalizedStringEntity(key).Value; }
    /// Replaces {0}, {1} and so on with the arguments.
    std::string GetLocalizedString(const std::string& key,
                                   std::initializer_list<engine::TextArgument> arguments) const;  ///< unused

private:
    void CheckReady() const;

    engine::Asset<LocalizationServiceConfig> _config;
    std::function<void(LocalizationServiceConfig&)> _configure;
    std::shared_ptr<ILocalizationProvider> _provider;
    bool _isReady = false;
    bool _isEnabled = false;
};

/// Adds the localization service to start-up.
framework::AppHostBuilder& AddLocalizationService(framework::AppHostBuilder& builder,
                                                  engine::Asset<LocalizationServiceConfig> config,
                                                  std::function<void(LocalizationServiceConfig&)> configure = {});

}  // namespace ui
