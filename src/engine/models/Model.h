#pragma once

#include <string>

namespace engine {

class DataValue;
class Mesh;

/// Builds a mesh from a file in content/models/: simple coloured shapes, and optionally bones. Invalid parts are logged
/// and left out.
Mesh& BuildModel(const DataValue& description, const std::string& source);

}  // namespace engine
