#pragma once

#include <functional>

namespace engine {

/// Whoever asked a service hears of it once, and never in the frame in which they asked. In a window the stand-ins
/// think for a moment, as the real ones do.
void AnswerLater(std::function<void()> answer);

}  // namespace engine
