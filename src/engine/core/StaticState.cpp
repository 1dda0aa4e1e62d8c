#include "engine/core/StaticState.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& Resets() {
    static std::vector<std::function<void()>> resets;
    return resets;
}

void OnStaticReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }

void ResetStaticState() {
    // What is thrown away may use a state for the first time.
    for (std::size_t i = 0; i < Resets().size(); ++i) std::function<void()>(Resets()[i])();
}

}  // namespace engine
