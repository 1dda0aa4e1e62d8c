#pragma once

#include <cstdint>

namespace engine {

/// The clocks of the frame loop. The wall clock is `Clock`.
namespace Time {

float Now();  ///< game time: frame time at the present scale, summed up
float Delta();
float UnscaledNow();  ///< frame time at any scale
float UnscaledDelta();
double Real();         ///< seconds since the start, also within a frame and during a pause
std::int64_t Frame();  ///< raised when a frame begins

float Scale();
/// 0 stops game time while frames go on. The caller restores the previous value.
void SetScale(float scale);

}  // namespace Time
}  // namespace engine
