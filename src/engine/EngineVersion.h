#pragma once

namespace engine {

// For logs. It counts on its own: games come and go with their own versions.
inline constexpr const char* EngineName = "Dwellory Engine";
inline constexpr const char* EngineVersion = "1.0";

}  // namespace engine
