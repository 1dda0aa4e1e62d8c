/*
 * Turns colour names into colours. Names with a leading # are parsed directly; others are looked
 * up in a map that is read from palette.json at the first such lookup and then kept.
 */
#include "engine/models/Palette.h"

#include "engine/assets/ContentFiles.h"
#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"

#include <map>

namespace engine {

namespace {

using Palette = std::map<std::string, Color, std::less<>>;

Palette ReadPalette() {
    // White exists whatever the file holds, though an entry of that name replaces it. Entries that
    // give no colour are skipped.
    Palette palette{{"white", Color::White}};
    const std::string path = "palette.json";
    Guarded(path, [&] {
        DataValue file = ReadJson(ContentFiles::ReadText(path).value_or(""), path);
        if (auto names = file.As<DataValue::Object>())
            for (const auto& [name, value] : *names)
                if (auto color = Color::FromHex(value.As<std::string>() ? *value.As<std::string>() : ""))
                    palette[name] = *color;
    });
    return palette;
}

// Empty until the first read. A palette with nothing but white counts as read, so the file isn't
// tried again at each lookup.
StaticState<std::optional<Palette>> palette;

}  // namespace

std::optional<Color> FindColor(const std::string& name) {
    if (name.starts_with('#')) return Color::FromHex(name);
    if (!*palette) *palette = ReadPalette();
    auto found = (*palette)->find(name);
    return found == (*palette)->end() ? std::nullopt : std::optional(found->second);
}

Color ColorOf(const std::string& name) {
    auto color = FindColor(name);
    if (!color) Log::Warning("There is no colour \"" + name + "\".");
    return color.value_or(Color::White);
}

}  // namespace engine
