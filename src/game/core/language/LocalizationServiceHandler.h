#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"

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

/// The icons of all languages, loaded from the asset of the same name.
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
    /// Call before the localization service starts, so that it begins in the saved language.
    void ModifyLocalizationServiceConfigIfNeeded(ui::LocalizationServiceConfig& config) const;

    /// The selectable languages: those that have both texts and an icon.
    const std::vector<LocalizationServiceCultureResource>& GetSupportedCultureResources();
    /// The index among the selectable languages; -1 if the current one isn't among them.
    int CurrentCultureIndex();
    void SetCurrentCulture(int index);

private:
    std::vector<LocalizationServiceCultureResource> _supported;
};

}  // namespace game
