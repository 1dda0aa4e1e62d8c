#pragma once

#include "engine/maths/Geometry.h"

#include <vector>

namespace engine {
class Renderer;
class SceneObject;
}  // namespace engine

namespace home {

/// The renderers on and below the objects, without those of particle systems.
std::vector<engine::Renderer*> GetModelRenderers(const std::vector<engine::SceneObject*>& objects,
                                                 bool includeInactive);
/// The world box around the active ones; empty when there are none.
engine::Bounds GetModelBounds(const std::vector<engine::SceneObject*>& objects);

}  // namespace home
