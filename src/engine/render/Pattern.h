#pragma once

#include <string>

namespace engine {

class DataValue;
class Texture;

/// A texture painted from simple forms, for floors, wallpapers and cloth: what a .json file in content/pictures/ says.
Texture& PaintPattern(const DataValue& description, const std::string& source);

}  // namespace engine
