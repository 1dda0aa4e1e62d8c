/*
 * Matches the cultures of the localization service with the icons of a settings asset and
 * addresses a language by its index in the resulting list. The list is built on first use and then
 * kept, so indexes stay valid between calls. A choice goes to the save, by name, and to the
 * running service; at the next start, the saved name selects the culture in the service's config.
 */
#include "game/core/language/LocalizationServiceHandler.h"

#include "engine/assets/Resources.h"
#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "ui/localization/LocalizationService.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(LocalizationServiceCultureResource)
REGISTER_TYPE(LocalizationServiceResourcesLibrary)

const LocalizationServiceCultureResource* LocalizationServiceResourcesLibrary::GetCultureResource(
    const std::string& cultureName) const {
    // The result points into the library's own vector, so it mustn't outlive the library.
    const auto found = std::ranges::find(_resources, cultureName, &LocalizationServiceCultureResource::cultureName);
    return found == _resources.end() ? nullptr : &*found;
}

bool LocalizationServiceHandler::IsCurrentCultureSwitchAvailable() const {
    return GameSettings::Instance().LocalizationServiceSettings.IsCurrentCultureSwitchAvailable;
}

void LocalizationServiceHandler::ModifyLocalizationServiceConfigIfNeeded(ui::LocalizationServiceConfig& config) const {
    const GameSaveData* save = GameSaveData::Instance();
    if (!save || !IsCurrentCultureSwitchAvailable()) return;
    // A saved name that Find doesn't know leaves the config's own culture in place.
    if (const auto* chosen = engine::Culture::Find(save->LocalizationServiceData.CurrentCultureName))
        config.CurrentCulture = chosen;
}

const std::vector<LocalizationServiceCultureResource>& LocalizationServiceHandler::GetSupportedCultureResources() {
    const auto* library = engine::TrySettings<LocalizationServiceResourcesLibrary>();
    // An empty list isn't final: the next call tries to build it again.
    if (!_supported.empty() || !library) return _supported;
    // Skipping cultures without an icon shifts the indexes: if the second of three has none, the
    // third gets index 1.
    for (const engine::Culture* culture : ui::LocalizationService::Instance().GetSupportedCultures())
        if (const auto* resource = library->GetCultureResource(culture->Name())) _supported.push_back(*resource);
    return _supported;
}

int LocalizationServiceHandler::CurrentCultureIndex() {
    const auto& all = GetSupportedCultureResources();
    const std::string& current = ui::LocalizationService::Instance().CurrentCulture().Name();
    const auto found = std::ranges::find(all, current, &LocalizationServiceCultureResource::cultureName);
    return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}

void LocalizationServiceHandler::SetCurrentCulture(int index) {
    // A bad index, such as the -1 of CurrentCultureIndex, makes at() throw before anything is
    // stored.
    const std::string& name = GetSupportedCultureResources().at(static_cast<std::size_t>(index)).cultureName;
    // A cloud save may have replaced the record since start-up.
    if (GameSaveData* save = GameSaveData::Instance()) save->LocalizationServiceData.CurrentCultureName = name;
    ui::LocalizationService::Instance().SetCurrentCulture(name);
}

}  // namespace game
