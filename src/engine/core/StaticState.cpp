#include "engine/core/StaticState.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& Resets() {
    static std::vector<std::function<void()>> resets;
    return resets;
}

void OnStaticReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }

void ResetStaticState() {
    for (const auto& reset : Resets()) reset();
}

}  // namespace engine
