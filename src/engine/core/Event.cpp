/*
 * Numbers event tokens from 1, since 0 marks an empty token.
 */
#include "engine/core/Event.h"

namespace engine {

std::uint64_t NextEventToken() {
    static std::uint64_t last = 0;
    return ++last;
}

}  // namespace engine
