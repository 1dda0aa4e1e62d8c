#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// A length of time in ticks of 100 ns. Overflow saturates.
class TimeSpan {
public:
    static constexpr std::int64_t TicksPerMillisecond = 10'000;
    static constexpr std::int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
    static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
    static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
    static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : _ticks(ticks) {}
    static TimeSpan FromMilliseconds(double milliseconds);
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes);
    static TimeSpan FromHours(double hours);
    static TimeSpan FromDays(double days);

    constexpr std::int64_t Ticks() const { return _ticks; }

    // The parts of a clock: "1 day, 2 hours, 3 minutes". All are negative in a negative span.
    int Days() const { return static_cast<int>(_ticks / TicksPerDay); }
    int Hours() const { return static_cast<int>(_ticks / TicksPerHour % 24); }
    int Minutes() const { return static_cast<int>(_ticks / TicksPerMinute % 60); }
    int Seconds() const { return static_cast<int>(_ticks / TicksPerSecond % 60); }
    int Milliseconds() const { return static_cast<int>(_ticks / TicksPerMillisecond % 1000); }

    // The whole span in one unit.
    double TotalMinutes() const { return static_cast<double>(_ticks) / TicksPerMinute; }
    double TotalSeconds() const { return static_cast<double>(_ticks) / TicksPerSecond; }

    TimeSpan operator-() const;
    friend TimeSpan operator+(TimeSpan a, TimeSpan b);
    friend TimeSpan operator-(TimeSpan a, TimeSpan b);
    TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

    friend constexpr bool operator==(TimeSpan, TimeSpan) = default;
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    std::int64_t _ticks = 0;
};

enum class DateTimeKind : std::uint8_t { Unspecified, Utc, Local };
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

/// A moment from year 1 to year 9999, in ticks of 100 ns. Arithmetic saturates at both ends, because saves hold the
/// ends as markers and the game computes with them.
class DateTime {
public:
    static const DateTime Min;
    static const DateTime Max;
    static const DateTime UnixEpoch;

    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
        : _ticks(ticks < 0          ? 0
                 : ticks > MaxTicks ? MaxTicks
                                    : ticks),
          _kind(kind) {}
    /// Throws OutOfRange for a day or time that doesn't exist.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateTimeKind kind = DateTimeKind::Unspecified);

    constexpr std::int64_t Ticks() const { return _ticks; }
    constexpr DateTimeKind Kind() const { return _kind; }

    int Year() const;
    int Month() const;  ///< 1 to 12
    int Day() const;    ///< 1 to 31
    int Hour() const { return static_cast<int>(_ticks / TimeSpan::TicksPerHour % 24); }
    int Minute() const { return static_cast<int>(_ticks / TimeSpan::TicksPerMinute % 60); }
    int Second() const { return static_cast<int>(_ticks / TimeSpan::TicksPerSecond % 60); }
    int Millisecond() const { return static_cast<int>(_ticks / TimeSpan::TicksPerMillisecond % 1000); }
    engine::DayOfWeek DayOfWeek() const;
    /// Midnight at the start of this day.
    DateTime Date() const { return RoundDown(TimeSpan(TimeSpan::TicksPerDay)); }
    TimeSpan TimeOfDay() const { return TimeSpan(_ticks % TimeSpan::TicksPerDay); }

    DateTime AddMilliseconds(double count) const { return *this + TimeSpan::FromMilliseconds(count); }
    DateTime AddSeconds(double count) const { return *this + TimeSpan::FromSeconds(count); }
    DateTime AddHours(double count) const { return *this + TimeSpan::FromHours(count); }
    DateTime AddDays(double count) const { return *this + TimeSpan::FromDays(count); }
    /// Keeps the day where the month has it, else takes the month's last: 31 January and a month are the end of
    /// February.
    DateTime AddMonths(int count) const;
    DateTime AddYears(int count) const;
    /// Down to a whole multiple of `unit`.
    DateTime RoundDown(TimeSpan unit) const;

    /// Converts between time zones. An unspecified kind counts as local for ToUtc and as UTC for ToLocal.
    DateTime ToUtc() const;
    DateTime ToLocal() const;
    /// The same ticks with another kind, without conversion.
    DateTime WithKind(DateTimeKind kind) const { return DateTime(_ticks, kind); }

    // The ticks are taken as UTC, whatever their kind. Unix seconds saturate at 32 bits.
    static DateTime FromUnixSeconds(std::int64_t seconds);
    static DateTime FromUnixMilliseconds(std::int64_t milliseconds);
    std::int32_t ToUnixSeconds() const;
    std::int64_t ToUnixMilliseconds() const;

    /// ISO 8601 with up to 7 digits of a second: "2024-02-29T08:05:00.25Z". Local time has its offset, unspecified
    /// nothing.
    std::string ToString() const;
    /// Reads the same; a text with an offset gives local time. Throws FormatError.
    static DateTime Parse(std::string_view text);
    static bool TryParse(std::string_view text, DateTime& date);

    friend DateTime operator+(DateTime date, TimeSpan span);
    friend DateTime operator-(DateTime date, TimeSpan span);
    friend TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a._ticks - b._ticks); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

    // Comparison ignores the kind.
    friend constexpr bool operator==(DateTime a, DateTime b) { return a._ticks == b._ticks; }
    friend constexpr auto operator<=>(DateTime a, DateTime b) { return a._ticks <=> b._ticks; }

private:
    static constexpr std::int64_t MaxTicks = 3'155'378'975'999'999'999;

    std::int64_t _ticks = 0;
    DateTimeKind _kind = DateTimeKind::Unspecified;
};

inline constexpr DateTime DateTime::Min{};
inline constexpr DateTime DateTime::Max{MaxTicks};
inline constexpr DateTime DateTime::UnixEpoch{621'355'968'000'000'000, DateTimeKind::Utc};

}  // namespace engine
