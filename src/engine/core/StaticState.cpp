#include "engine/core/StaticState.h"

#include <vector>

namespace engine {

static std::vector<std::function<void()>>& Resets() {
    static std::vector<std::function<void()>> resets;
    return resets;
}

void OnStaticReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }

void ResetStaticState() {
    // A destructor may use another state for the first time, which grows the list.
    for (std::size_t i = 0; i < Resets().size(); ++i) std::function<void()>(Resets()[i])();
}

}  // namespace engine
