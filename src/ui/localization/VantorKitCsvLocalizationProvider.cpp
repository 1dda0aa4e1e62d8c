/*
 * Parses a comma-separated table once, in the constructor, into a map from each key to its texts,
 * one cell per entry of GameLanguages. The index _column picks the cell in lookups, so changing
 * the language only moves that index. The table's columns must therefore stand in the order of
 * GameLanguages.
 */
#include "ui/localization/VantorKitCsvLocalizationProvider.h"

#include "engine/core/Errors.h"
#include "engine/data/Files.h"
#include "ui/localization/GameLanguages.h"

namespace ui {

using engine::Culture;

namespace {

/// Parses the next CSV row. Quoted fields may hold commas and line feeds, and "" stands for one quotation mark.
std::vector<std::string> TakeRow(std::string_view& table) {
    // There is one cell from the start, so callers may use front() on any result; a blank line
    // gives a single empty cell.
    std::vector<std::string> cells(1);
    bool isQuoted = false;
    while (!table.empty()) {
        const char letter = table.front();
        table.remove_prefix(1);
        if (letter == '"') {
            // A doubled mark counts as text only inside quotes; a single one switches quoting on
            // or off. So "a ""b"", c" in quotes becomes the one cell a "b", c.
            if (isQuoted && table.starts_with('"')) {
                cells.back() += '"';
                table.remove_prefix(1);
            } else {
                isQuoted = !isQuoted;
            }
        } else if (isQuoted) {
            cells.back() += letter;
        } else if (letter == ',') {
            cells.emplace_back();
        } else if (letter == '\n') {
            break;
        } else if (letter != '\r') {
            // Carriage returns outside quotes are dropped, so Windows line ends give the same
            // cells; inside quotes they are kept.
            cells.back() += letter;
        }
    }
    return cells;
}

}  // namespace

VantorKitCsvLocalizationProvider::VantorKitCsvLocalizationProvider(std::string_view table) {
    // The row of titles is skipped without being compared with GameLanguages.
    TakeRow(table);
    while (!table.empty()) {
        std::vector<std::string> cells = TakeRow(table);
        std::string key = std::move(cells.front());
        // Skips blank lines, and rows that have texts but no key.
        if (key.empty()) continue;
        cells.erase(cells.begin());
        // Short rows are filled up with empty texts and surplus cells are cut, which keeps every
        // column index in range.
        cells.resize(GameLanguages().size());
        if (!_rows.emplace(key, std::move(cells)).second)
            throw engine::DuplicateKey("The text '" + key + "' is in the table twice.");
    }
}

std::shared_ptr<VantorKitCsvLocalizationProvider> VantorKitCsvLocalizationProvider::CreateFromFile(
    std::string_view path) {
    return std::make_shared<VantorKitCsvLocalizationProvider>(engine::Files::ReadText(path));
}

const Culture& VantorKitCsvLocalizationProvider::DefaultCulture() const { return English(); }
const Culture& VantorKitCsvLocalizationProvider::CurrentCulture() const { return GameLanguages()[_column].Culture; }

bool VantorKitCsvLocalizationProvider::IsEnabled(std::size_t column) const {
    const auto switches = _rows.find("_enable_lang");
    // Without the row all languages are enabled. With it, a cell must be exactly "+", so a missing
    // or padded one means off.
    return switches == _rows.end() || switches->second[column] == "+";
}

std::vector<const Culture*> VantorKitCsvLocalizationProvider::GetSupportedCultures() const {
    std::vector<const Culture*> cultures;
    for (std::size_t column = 0; column < GameLanguages().size(); ++column)
        if (IsEnabled(column)) cultures.push_back(&GameLanguages()[column].Culture);
    return cultures;
}

bool VantorKitCsvLocalizationProvider::TryChangeCurrentCulture(const Culture& culture) {
    // The language that is already current is accepted without a look at its switch.
    if (culture == CurrentCulture()) return true;
    for (std::size_t column = 0; column < GameLanguages().size(); ++column)
        if (GameLanguages()[column].Culture == culture && IsEnabled(column)) {
            _column = column;
            return true;
        }
    return false;
}

std::optional<LocalizedStringResult> VantorKitCsvLocalizationProvider::GetLocalizedString(
    const std::string& key) const {
    const auto row = _rows.find(key);
    if (row == _rows.end()) return std::nullopt;
    const std::string& text = row->second[_column];
    // An untranslated text is taken from the first column and labelled with the default culture,
    // so English has to be the first of GameLanguages.
    if (text.empty()) return LocalizedStringResult{row->second.front(), &DefaultCulture()};
    return LocalizedStringResult{text, &CurrentCulture()};
}

}  // namespace ui
