#pragma once

#include "ui/localization/ILocalizationProvider.h"

#include <map>
#include <memory>
#include <string_view>

namespace ui {

/// The texts of a table as translators send it, comma-separated: below a row of titles, each row has a key and its text
/// in every language of the game. The row "_enable_lang" has a "+" for each language that can be chosen.
class VantorKitCsvLocalizationProvider final : public ILocalizationProvider {  ///< unused
public:
    explicit VantorKitCsvLocalizationProvider(std::string_view table);
    static std::shared_ptr<VantorKitCsvLocalizationProvider> CreateFromFile(std::string_view path);  ///< unused

    const engine::Culture& DefaultCulture() const override;
    const engine::Culture& CurrentCulture() const override;
    std::vector<const engine::Culture*> GetSupportedCultures() const override;
    bool TryChangeCurrentCulture(const engine::Culture& culture) override;
    bool HasLocalizedString(const std::string& key) const override { return _rows.contains(key); }
    std::optional<LocalizedStringResult> GetLocalizedString(const std::string& key) const override;

private:
    bool IsEnabled(std::size_t column) const;

    std::map<std::string, std::vector<std::string>, std::less<>> _rows;  ///< the texts of each key
    std::size_t _column = 0;                                             ///< of the current language
};

}  // namespace ui
