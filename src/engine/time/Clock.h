#pragma once

#include "engine/time/DateTime.h"

#include <string>

namespace engine {

/// The wall clock and time zone, for energy, events and saves. Tests can set both.
class Clock {
public:
    static DateTime UtcNow();
    static DateTime LocalNow() { return UtcNow().ToLocal(); }

    /// Stops the clock at that moment; from then on only Advance moves it.
    static void Set(DateTime utc);
    /// Does nothing while the clock runs by itself.
    static void Advance(TimeSpan span);
    /// Back to the system's time and time zone.
    static void Reset();

    /// By its name, "Europe/Lisbon"; unknown names mean UTC.
    static void SetTimeZone(const std::string& name);
    /// The offset of local time from UTC at a moment given in UTC.
    static TimeSpan OffsetAt(DateTime utc);
    /// The same for a moment given in local time. In an hour that occurs twice, the first counts.
    static TimeSpan OffsetAtLocal(DateTime local);
};

}  // namespace engine
