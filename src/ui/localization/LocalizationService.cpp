/*
 * Picks the source of the texts, settles the language at the start and resolves keys. SetConfig
 * only stores its arguments, so it must come before Run, which selects the provider and raises
 * Ready. Calls that need the provider throw until then. The language itself is kept in the
 * engine's current culture, and changes go to the provider first.
 */
#include "ui/localization/LocalizationService.h"

#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"
#include "engine/text/Culture.h"
#include "framework/host/AppHost.h"
#include "ui/localization/LocalizationProviderStub.h"

namespace ui {

using engine::Culture;

LocalizationService& LocalizationService::Instance() {
    static engine::StaticState<std::unique_ptr<LocalizationService>> instance(
        [] { return std::make_unique<LocalizationService>(); });
    return **instance;
}

void LocalizationService::SetConfig(engine::Asset<LocalizationServiceConfig> config,
                                    std::function<void(LocalizationServiceConfig&)> configure) {
    _config = std::move(config);
    _configure = std::move(configure);
}

void LocalizationService::Run() {
    if (_config) {
        // The function is cleared before it is called, so another Run does not configure twice. It
        // comes before the config is read, so its changes still count.
        if (_configure) std::exchange(_configure, nullptr)(*_config);
        _provider = _config->LocalizationProvider;
        // The provider of the config wins; the host's container is asked only if there is none.
        if (auto host = framework::AppHost::Instance(); host && !_provider)
            _provider = host->Container().GetService<ILocalizationProvider>();
    }
    // Must be read before the stub is put in, after which the provider is never null. With the
    // stub, the service reports no languages and no settings.
    _isEnabled = _provider != nullptr;
    if (!_provider) _provider = std::make_shared<LocalizationProviderStub>();

    const Culture& wanted = _config && _config->CurrentCulture ? *_config->CurrentCulture : Culture::Current();
    // The comparison comes first because a provider may refuse the language it already has, as the
    // stub does.
    const bool isSpoken = wanted == _provider->CurrentCulture() || _provider->TryChangeCurrentCulture(wanted);
    // If the wanted language is refused, the engine follows the provider: with ko-KR wanted and
    // only en-US on offer, it ends up in en-US.
    Culture::SetCurrent(isSpoken ? wanted : _provider->CurrentCulture());
    // Set before the event, so that its handlers can already query the service.
    _isReady = true;
    Ready();
}

void LocalizationService::CheckReady() const {
    if (!_isReady) throw engine::InvalidOperation("LocalizationService is not yet ready.");
}

const Culture& LocalizationService::DefaultCulture() const {
    CheckReady();
    return _provider->DefaultCulture();
}

// Needs no provider, so it works before Run too.
const Culture& LocalizationService::CurrentCulture() const { return Culture::Current(); }

bool LocalizationService::SetCurrentCulture(const Culture& culture) {
    CheckReady();
    // The same language counts as success, but raises no event.
    if (culture == CurrentCulture()) return true;
    // A refusal leaves the engine's culture untouched. The event comes last, when provider and
    // engine agree.
    if (!_provider->TryChangeCurrentCulture(culture)) return false;
    Culture::SetCurrent(culture);
    ChangedCurrentCulture();
    return true;
}

bool LocalizationService::SetCurrentCulture(std::string_view cultureName) {
    const Culture* culture = Culture::Find(cultureName);
    // An unknown name gives false, even before Run.
    return culture && SetCurrentCulture(*culture);
}

std::vector<const Culture*> LocalizationService::GetSupportedCultures() const {
    CheckReady();
    return _isEnabled ? _provider->GetSupportedCultures() : std::vector<const Culture*>();
}

const LanguageSettings* LocalizationService::GetLanguageSettings(const Culture& culture) const {
    CheckReady();
    return _isEnabled && _config ? _config->GetLanguageSettings(culture.Name()) : nullptr;
}

bool LocalizationService::HasLocalizedString(const std::string& key) const {
    CheckReady();
    return _provider->HasLocalizedString(key);
}

LocalizedStringEntity LocalizationService::GetLocalizedStringEntity(const std::string& key) const {
    CheckReady();
    auto found = _provider->GetLocalizedString(key);
    // A text in another language passes only if the config allows it or there is no config.
    // Otherwise the key is treated as missing.
    if (found && (*found->Culture == CurrentCulture() || !_config || _config->AllowCultureFallback))
        return {std::move(found->Value), *found->Culture, GetLanguageSettings(*found->Culture)};
    if (_config && !_config->AllowKeyReturn)
        throw engine::KeyNotFound("Failed to resolve localization key '" + key + "'.");
    // The key itself serves as the text, with the settings of the current language.
    return {key, CurrentCulture(), GetLanguageSettings(CurrentCulture())};
}

std::string LocalizationService::GetLocalizedString(const std::string& key,
                                                    std::initializer_list<engine::TextArgument> arguments) const {
    return engine::Fill(GetLocalizedString(key), arguments);
}

framework::AppHostBuilder& AddLocalizationService(framework::AppHostBuilder& builder,
                                                  engine::Asset<LocalizationServiceConfig> config,
                                                  std::function<void(LocalizationServiceConfig&)> configure) {
    // Adds nothing to the builder; the shared instance keeps the config until Run.
    LocalizationService::Instance().SetConfig(std::move(config), std::move(configure));
    return builder;
}

}  // namespace ui
