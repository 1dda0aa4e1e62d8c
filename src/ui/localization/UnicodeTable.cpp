/*
 * Reads a binary table of characters and their bidirectional categories into a hash map and
 * answers queries from it. The data is a version, an entry count, and five bytes per entry: four
 * for the character, one for its category. Instance loads it on first use.
 */
#include "ui/localization/UnicodeTable.h"

#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/StaticState.h"

#include <optional>

namespace ui {

namespace {

/// Integers in the file are little-endian.
std::int32_t TakeInt(std::span<const std::uint8_t>& file) {
    if (file.size() < 4) throw engine::FormatError("The Unicode table ends too early.");
    // The top byte is cast before the shift, as a promoted int could overflow into its sign bit.
    // The bytes 2, 1, 0, 0 give 258.
    const std::uint32_t number = file[0] | file[1] << 8 | file[2] << 16 | static_cast<std::uint32_t>(file[3]) << 24;
    // The span belongs to the caller, so consecutive calls read consecutive numbers.
    file = file.subspan(4);
    return static_cast<std::int32_t>(number);
}

}  // namespace

const UnicodeTable& UnicodeTable::Instance() {
    static engine::StaticState<std::optional<UnicodeTable>> table;
    if (!*table) {
        engine::Guarded("reading the Unicode table", [] {
            if (auto file = engine::Resources::Load<engine::TextFile>("UnicodeTable")) table->emplace(file->Bytes());
        });
        // After a failed load an empty table takes its place: the dereference below stays valid,
        // and every character is Undefined.
        if (!*table) table->emplace();
    }
    return **table;
}

UnicodeTable::UnicodeTable(std::span<const std::uint8_t> file) {
    if (const std::int32_t version = TakeInt(file); version != 1)
        throw engine::FormatError("Not supported version on file (" + std::to_string(version) + ").");
    // A count of zero or less leaves the table empty.
    for (std::int32_t left = TakeInt(file); left > 0; --left) {
        const auto character = static_cast<char32_t>(TakeInt(file));
        if (file.empty()) throw engine::FormatError("The Unicode table ends too early.");
        // If a character is listed twice, the last category stands.
        _categories[character] = static_cast<BidirectionalCategory>(file.front());
        file = file.subspan(1);
    }
}

BidirectionalCategory UnicodeTable::GetBidirectionalCategory(char32_t character) const {
    const auto found = _categories.find(character);
    return found == _categories.end() ? BidirectionalCategory::Undefined : found->second;
}

bool UnicodeTable::IsRtlChar(char32_t character) const {
    const BidirectionalCategory category = GetBidirectionalCategory(character);
    return category == BidirectionalCategory::RightToLeft || category == BidirectionalCategory::RightToLeftArabic;
}

}  // namespace ui
