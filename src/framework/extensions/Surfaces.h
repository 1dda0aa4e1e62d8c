#pragma once

#include "engine/maths/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Collider;
class SceneObject;
}  // namespace engine

namespace framework {

/// The point between a and b that is nearest to p.
engine::Vector3 ClosestPointOnLineSegment(const engine::Vector3& a, const engine::Vector3& b,
                                          const engine::Vector3& p);  ///< unused

/// Whether the point is inside the collider. Also works for mesh colliders, which are only a surface.
bool IsInCollider(const engine::Collider& collider, const engine::Vector3& point);  ///< unused

/// Averages the normals of vertices at the same position, for an outline without gaps. Safe on a worker thread.
std::vector<engine::Vector3> SmoothNormals(const std::vector<engine::Vector3>& vertices,
                                           std::vector<engine::Vector3> normals);

/// The combined bounds of the direct children's renderers; of size zero when there are none.
engine::Bounds GetAllChildrenBounds(const engine::SceneObject& object);  ///< unused

/// The name of the object's own mesh; empty when it has none.
std::string GetMeshName(const engine::SceneObject& object);
/// Hash of the object's materials, stable within one run of the program; 0 without materials.
std::int64_t GetMaterialsCombinationCode(const engine::SceneObject& object);

}  // namespace framework
