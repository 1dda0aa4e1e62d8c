/*
 * Holds the process-wide streaming switch, which starts off and which a static reset turns off
 * again.
 */
#include "engine/core/Streaming.h"

#include "engine/core/StaticState.h"

namespace engine {

static StaticState<bool> isStreaming;

bool Streaming::IsOn() { return *isStreaming; }
void Streaming::TurnOn() { *isStreaming = true; }

}  // namespace engine
