#pragma once

#include "engine/data/DataValue.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

class SceneObject;

// Scenes and templates are files that a person writes; docs/content.md shows how.

/// Builds the objects that such a file describes, outside any scene. Errors are logged with their location and skipped.
/// `source` is the file's name.
std::vector<SceneObject*> MakeObjects(const DataValue& file, const std::string& source);

/// The root objects of "NAME.json", anywhere below "scenes/". None when there is no such file; also none, with an error
/// in the log, when there are two or the file is not JSON.
std::optional<std::vector<SceneObject*>> ReadScene(const std::string& name);

}  // namespace engine
