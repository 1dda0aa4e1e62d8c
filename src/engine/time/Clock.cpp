/*
 * Tells the UTC time, from the system or from a stopped moment, and finds the local offset through
 * the C library. The stopped moment and the TZ environment variable are shared by the whole
 * process, so a test's settings last until Reset.
 */
#include "engine/time/Clock.h"

#include "engine/core/StaticState.h"

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <optional>

namespace engine {

namespace {

std::optional<DateTime> stoppedAt;
const bool isReset = (OnStaticReset(Clock::Reset), true);

// Reads TZ once and keeps it, so the first call must come before TZ is overwritten.
std::optional<std::string> SystemTimeZone() {
    static const std::optional<std::string> name = [] {
        const char* value = std::getenv("TZ");
        return value ? std::optional<std::string>(value) : std::nullopt;
    }();
    return name;
}

void UseTimeZone(const std::optional<std::string>& name) {
    if (name)
        setenv("TZ", name->c_str(), 1);
    else
        unsetenv("TZ");
    tzset();
}

}  // namespace

DateTime Clock::UtcNow() {
    if (stoppedAt) return *stoppedAt;
    auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    // Nanoseconds divided by 100 are ticks.
    return DateTime::UnixEpoch +
           TimeSpan(std::chrono::duration_cast<std::chrono::nanoseconds>(sinceEpoch).count() / 100);
}

void Clock::Set(DateTime utc) { stoppedAt = utc.WithKind(DateTimeKind::Utc); }
void Clock::Advance(TimeSpan span) {
    if (stoppedAt) *stoppedAt += span;
}
void Clock::Reset() {
    stoppedAt.reset();
    UseTimeZone(SystemTimeZone());
}

void Clock::SetTimeZone(const std::string& name) {
    // Called only to remember the system's zone before the next line replaces it.
    SystemTimeZone();
    UseTimeZone(name);
}

TimeSpan Clock::OffsetAt(DateTime utc) {
    std::time_t seconds =
        utc.Ticks() / TimeSpan::TicksPerSecond - DateTime::UnixEpoch.Ticks() / TimeSpan::TicksPerSecond;
    std::tm local{};
    if (!localtime_r(&seconds, &local)) return {};
    // Whole minutes, as in ISO 8601; historical offsets may have seconds.
    return TimeSpan(local.tm_gmtoff / 60 * TimeSpan::TicksPerMinute);
}

TimeSpan Clock::OffsetAtLocal(DateTime local) {
    // A zone's offset changes by less than a day, and never twice within two days.
    TimeSpan day(TimeSpan::TicksPerDay);
    TimeSpan before = OffsetAt(local - day);
    TimeSpan after = OffsetAt(local + day);
    // Say the offset goes from 1 h to 0 at 01:00 UTC. Local 01:30 occurs twice; 01:30 less 1 h is
    // 00:30 UTC, where 1 h still holds, so the first wins. A local time that a jump forward skips
    // fits neither offset and gets the earlier one.
    if (before == after || OffsetAt(local - before) == before) return before;
    return OffsetAt(local - after) == after ? after : before;
}

}  // namespace engine
