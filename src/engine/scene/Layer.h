#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

/// The 32 layers that drawing and physics share. Their names stand in one table, for all of the project.
namespace Layer {

constexpr int Default = 0;
constexpr int IgnoredByRays = 2;
constexpr int UI = 5;
constexpr int Stuff = 8;
constexpr int Shelf = 9;
constexpr int Box = 10;
constexpr int FurnitureBox = 11;
constexpr int Furniture = 12;
constexpr int DynamicObjects = 13;
constexpr int RoomButtons = 14;
constexpr int OnlyPhysics = 15;

/// -1 for an unknown name.
int Find(std::string_view name);
std::string_view NameOf(int layer);
constexpr std::uint32_t Mask(int layer) { return layer < 0 ? 0u : 1u << layer; }

}  // namespace Layer
}  // namespace engine
