#pragma once

#include "engine/Engine.h"

#include <chrono>
#include <functional>
#include <thread>

namespace engine {

/// Runs frames until something outside the program has happened. False when it hasn't within the limit.
inline bool StepUntil(const std::function<bool()>& condition, std::chrono::minutes limit = std::chrono::minutes(1)) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Engine::Step(0.001f);
    }
    return true;
}

}  // namespace engine
