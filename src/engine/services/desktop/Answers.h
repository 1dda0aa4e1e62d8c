#pragma once

#include <functional>

namespace engine {

/// Delivers a stand-in's answer in a later frame, like a real service. In a window it takes a moment longer.
void AnswerLater(std::function<void()> answer);

}  // namespace engine
