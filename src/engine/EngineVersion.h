#pragma once

namespace engine {

// For logs. The engine is versioned independently of the game.
inline constexpr const char* EngineName = "Dwellory Engine";
inline constexpr const char* EngineVersion = "1.0";

}  // namespace engine
