#pragma once

#include <functional>

namespace engine {

/// How long the stand-ins think before they answer, in milliseconds of real time. At 0, the answer comes with the next
/// frame; this is what a program without a window begins with.
void SetAnswerTime(int milliseconds);

/// Whoever asked a service hears of it once, and never in the frame in which they asked.
void AnswerLater(std::function<void()> answer);

}  // namespace engine
