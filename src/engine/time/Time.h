#pragma once

#include <cstdint>

namespace engine {

/// The clocks of the frame loop. The wall clock is `Clock`.
namespace Time {

float Now();  ///< game time: the sum of scaled frame times
float Delta();
float UnscaledNow();  ///< the sum of unscaled frame times
float UnscaledDelta();
double Real();         ///< seconds since the start, also within a frame and during a pause
std::int64_t Frame();  ///< incremented when a frame begins

float Scale();
/// 0 stops game time while frames go on. The caller restores the previous value.
void SetScale(float scale);

}  // namespace Time
}  // namespace engine
