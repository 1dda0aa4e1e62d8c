#pragma once

#include <string>

namespace events {

/// The special event that runs beside the game. None runs yet.
namespace SpecialEventsController {

/// The event has a city of its own, and the player is on the way there, in it, or on the way out.
inline bool IsSpecialEventTransitionActive() { return false; }
/// The player is in the event's city, or about to be.
inline bool IsSpecialEventLocationActive() { return false; }
inline bool IsSpecialEventLevel(const std::string& /*levelId*/) { return false; }

}  // namespace SpecialEventsController
}  // namespace events
