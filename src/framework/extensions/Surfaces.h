#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Collider;
class SceneObject;
}  // namespace engine

namespace framework {

/// The point between a and b that is nearest to p.
engine::Vector3 ClosestPointOnLineSegment(const engine::Vector3& a, const engine::Vector3& b, const engine::Vector3& p);

/// Whether the point lies within what the collider's surface encloses; also for the mesh of a model, which has no
/// inside of its own.
bool IsInCollider(const engine::Collider& collider, const engine::Vector3& point);

/// Averages the normals of vertices at the same position, for an outline without gaps. Safe on a worker thread.
std::vector<engine::Vector3> SmoothNormals(const std::vector<engine::Vector3>& vertices,
                                           std::vector<engine::Vector3> normals);

/// Around all that the object's direct children show; without size when they show nothing.
engine::Bounds GetAllChildrenBounds(const engine::SceneObject& object);

/// Of the mesh that the object itself shows; empty when there is none.
std::string GetMeshName(const engine::SceneObject& object);
/// The same number for the same materials, within one run of the program; 0 without any.
std::int64_t GetMaterialsCombinationCode(const engine::SceneObject& object);

}  // namespace framework
