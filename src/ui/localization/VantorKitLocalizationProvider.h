#pragma once

#include "ui/localization/ILocalizationProvider.h"

namespace ui {

/// The texts that the publisher's kit serves. Which languages the player can have is the publisher's decision, too.
class VantorKitLocalizationProvider final : public ILocalizationProvider {
public:
    VantorKitLocalizationProvider();
    /// To be called once the publisher is ready: begins in the publisher's language, or in English.
    void Initialize();

    const engine::Culture& DefaultCulture() const override;
    const engine::Culture& CurrentCulture() const override { return *_current; }
    std::vector<const engine::Culture*> GetSupportedCultures() const override { return _enabled; }
    bool TryChangeCurrentCulture(const engine::Culture& culture) override;
    bool HasLocalizedString(const std::string& key) const override;
    std::optional<LocalizedStringResult> GetLocalizedString(const std::string& key) const override;

private:
    bool IsEnabled(const engine::Culture& culture) const;

    std::vector<const engine::Culture*> _enabled;
    const engine::Culture* _current;
};

}  // namespace ui
