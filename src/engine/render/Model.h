#pragma once

#include <string>

namespace engine {

class DataValue;
class Mesh;

/// Makes a mesh of what a file in content/models/ says: a few simple forms with colours, and perhaps bones. What can't
/// be understood is logged and left out.
Mesh& BuildModel(const DataValue& description, const std::string& source);

}  // namespace engine
