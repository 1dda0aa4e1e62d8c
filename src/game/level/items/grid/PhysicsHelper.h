#pragma once

#include "engine/maths/Geometry.h"
#include "engine/scene/Layer.h"

#include <array>
#include <cstdint>
#include <vector>

namespace engine {
class Collider;
class Transform;
}  // namespace engine

namespace game {

/// The level's physics queries, and the layer mask of each.
namespace PhysicsHelper {

using engine::Layer::Mask;
namespace Layer = engine::Layer;

constexpr std::uint32_t StuffLookForShelfMask = Mask(Layer::Shelf) | Mask(Layer::Stuff) | Mask(Layer::Box);
/// The layers that can hide an item from the player. Items and places never do.
constexpr std::uint32_t IsPointVisibleLayerMask =
    Mask(Layer::Default) | Mask(Layer::DynamicObjects) | Mask(Layer::Box) | Mask(Layer::Furniture);
constexpr std::uint32_t StuffOverlapCheckLayerMask =
    Mask(Layer::Default) | Mask(Layer::DynamicObjects) | Mask(Layer::Furniture);
/// While old things are packed, items keep clear of each other, too.
constexpr std::uint32_t PackStuffOverlapCheckLayerMask = StuffOverlapCheckLayerMask | Mask(Layer::Stuff);
constexpr std::uint32_t InactiveCellsMask = IsPointVisibleLayerMask;
constexpr std::uint32_t LookForBoxPlaceMask = Mask(Layer::Shelf);
constexpr std::uint32_t LookForStuffAnySnap = Mask(Layer::Shelf);
constexpr std::uint32_t Input_LookForStuffMask = ~Mask(Layer::OnlyPhysics);
constexpr std::uint32_t Input_LookForStuffInRadiusMask = Mask(Layer::Stuff);
constexpr std::uint32_t Input_LookForTappableMask =
    ~(Mask(Layer::Shelf) | Mask(Layer::Furniture) | Mask(Layer::OnlyPhysics));
constexpr std::uint32_t Input_LookForRoomButtonMask = Mask(Layer::RoomButtons);
constexpr std::uint32_t Doors_CollisionsWithDoorsMask =
    Mask(Layer::Stuff) | Mask(Layer::DynamicObjects) | Mask(Layer::Box);
constexpr std::uint32_t Doors_CollisionsWithoutDoorsMask = Mask(Layer::Stuff) | Mask(Layer::Box);

/// The result buffer of one overlap query; further colliders are ignored.
using Colliders = std::array<engine::Collider*, 128>;

/// A ray towards the camera, and where it was blocked.
struct RayHit {
    engine::Vector3 origin;
    engine::Vector3 hit;
};

/// Whether the point is visible from the camera. Up to three see-through surfaces, such as glass, don't hide it.
/// `stoppedAt`, if given, receives the blocking point.
bool IsPointVisibleToUser(const engine::Vector3& point, const engine::Vector3& directionToCamera,
                          engine::Vector3* stoppedAt = nullptr);
/// Whether enough of a footprint's five sample points are visible: its centre, and four at `tolerance` of its size
/// around it.
bool IsVisibleToUser(const engine::Vector3& center, float sizeX, float sizeZ, const engine::Vector3& directionToCamera,
                     float tolerance, int requiredPoints);
/// Whether any sample point is visible. When none is, `stopped` receives the obstacle of each.
bool IsVisibleToUser(const engine::Vector3& position, const engine::Vector3& size,
                     const engine::Vector3& directionToCamera, float tolerance,
                     std::vector<RayHit>& stopped);  ///< unused
/// Whether the item is adjacent to the bounds: to the left or right, in front or behind.
bool StuffIsNearBounds(const engine::Bounds& bounds, const engine::Transform& stuff);

}  // namespace PhysicsHelper
}  // namespace game
