#pragma once

#include "engine/core/Log.h"

#include <string_view>
#include <utility>

namespace engine {

/// The border between the engine and a piece of game code: what the code throws is logged, and the engine goes on with
/// the next piece. False when it threw.
template <class Code>
bool Guarded(std::string_view where, Code&& code) {
    try {
        std::forward<Code>(code)();
        return true;
    } catch (...) {
        ReportException(where);
        return false;
    }
}

}  // namespace engine
