#pragma once

#include "engine/core/Color.h"

#include <optional>
#include <string>

namespace engine {

/// The colours of the game's things, by the names in content/palette.json, so that all of them are one family.
/// "#rrggbb" is taken as it is; any other text is none.
std::optional<Color> FindColor(const std::string& name);
/// An unknown one is logged and gives white.
Color ColorOf(const std::string& name);

}  // namespace engine
