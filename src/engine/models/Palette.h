#pragma once

#include "engine/maths/Color.h"

#include <optional>
#include <string>

namespace engine {

/// Looks up a colour by its name in content/palette.json, or parses "#rrggbb". Empty for any other text.
std::optional<Color> FindColor(const std::string& name);
/// An unknown name is logged and gives white.
Color ColorOf(const std::string& name);

}  // namespace engine
