#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/render/Sprite.h"

#include <string>
#include <vector>

namespace engine {
class Culture;
}
namespace ui {
class LocalizationServiceConfig;
}

namespace game {

struct LocalizationServiceCultureResource {
    std::string cultureName;
    engine::Asset<engine::Sprite> cultureIcon;

    FIELDS(LocalizationServiceCultureResource, cultureName, cultureIcon)
};

/// The pictures of all languages, as the asset of that name.
class LocalizationServiceResourcesLibrary : public engine::AssetObject {
public:
    /// None for a language without a picture.
    const LocalizationServiceCultureResource* GetCultureResource(const std::string& cultureName) const;

private:
    std::vector<LocalizationServiceCultureResource> _resources;

    FIELDS(LocalizationServiceResourcesLibrary, _resources)
};

/// Lets the player choose a language, if the settings allow it, and remembers the choice in the save.
class LocalizationServiceHandler {
public:
    bool IsCurrentCultureSwitchAvailable() const;
    /// To be asked before the game's texts are set up: they begin in the language that was chosen last.
    void ModifyLocalizationServiceConfigIfNeeded(ui::LocalizationServiceConfig& config) const;

    /// What there is to choose from: every language that the game speaks and has a picture of.
    const std::vector<LocalizationServiceCultureResource>& GetSupportedCultureResources();
    /// By its number among them; -1 for one that isn't there.
    int CurrentCultureIndex();
    void SetCurrentCulture(int index);

private:
    std::vector<LocalizationServiceCultureResource> _supported;
};

}  // namespace game
