/*
 * Does calendar arithmetic, time zone conversion and text conversion on a single count of ticks
 * since the start of year 1. Year, month and day are computed from the ticks on demand and turned
 * back into ticks by TicksAt. Sums go through AddClamped, then through the DateTime constructor,
 * which clamps them to the valid years. Local offsets come from Clock, so results for local times
 * depend on the zone set there.
 */
#include "engine/time/DateTime.h"

#include "engine/core/Errors.h"
#include "engine/time/Clock.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

namespace engine {

namespace {

constexpr std::int64_t MaxSpan = std::numeric_limits<std::int64_t>::max();
constexpr std::int64_t MinSpan = std::numeric_limits<std::int64_t>::min();

std::int64_t AddClamped(std::int64_t a, std::int64_t b) {
    std::int64_t sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    // A sum overflows only if both numbers have the same sign, so the sign of b tells which end
    // was passed.
    return b > 0 ? MaxSpan : MinSpan;
}

// Rounds to the nearest tick, and NaN gives an empty span. The limits are tested as doubles before
// the cast, because casting a double that doesn't fit is undefined; 2^63 is the first one too
// large.
TimeSpan SpanOf(double count, std::int64_t unit) {
    double ticks = std::round(count * static_cast<double>(unit));
    if (std::isnan(ticks)) return {};
    if (ticks >= 0x1p63) return TimeSpan(MaxSpan);
    if (ticks <= -0x1p63) return TimeSpan(MinSpan);
    return TimeSpan(static_cast<std::int64_t>(ticks));
}

struct Calendar {
    int year, month, day;
};

bool IsLeap(int year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }

int DaysIn(int year, int month) {
    constexpr int Days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return month == 2 && IsLeap(year) ? 29 : Days[month - 1];
}

// The month is tested before DaysIn is called, which uses it as an array index.
bool Exists(int year, int month, int day) {
    return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= DaysIn(year, month);
}

// Both count years from March, so that the leap day is the last of its year.
std::int64_t DaysBefore(Calendar date) {
    int year = date.month > 2 ? date.year : date.year - 1;
    int month = date.month > 2 ? date.month - 3 : date.month + 9;
    // (153 * month + 2) / 5 is the number of days before a month counted from March: 0, 31, 61, 92
    // and so on. The 307 makes 1 January of year 1 day 0: it has year 0 and month 10, so 306 + 1 -
    // 307 = 0.
    return 365 * year + year / 4 - year / 100 + year / 400 + (153 * month + 2) / 5 + date.day - 307;
}
// The inverse of DaysBefore. Adding 306 moves day 0 to 1 March of year 0, and an era is the 400
// years after which the calendar repeats. Ticks must not be negative, since the divisions have to
// round down.
Calendar CalendarOf(std::int64_t ticks) {
    int days = static_cast<int>(ticks / TimeSpan::TicksPerDay) + 306;
    int era = days / 146'097;
    int dayOfEra = days % 146'097;
    // The corrections take out the leap days before dividing by 365. Day 1460 gives (1460 - 1) /
    // 365 = year 3, day of year 365, month 11, which is 29 February of year 4.
    int yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36'524 - dayOfEra / 146'096) / 365;
    int dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
    int month = (5 * dayOfYear + 2) / 153;
    int year = yearOfEra + 400 * era;
    return {month < 10 ? year : year + 1, month < 10 ? month + 3 : month - 9, dayOfYear - (153 * month + 2) / 5 + 1};
}

std::int64_t TicksAt(Calendar date, std::int64_t timeOfDay) {
    return DaysBefore(date) * TimeSpan::TicksPerDay + timeOfDay;
}

/// Parses a date from left to right.
class DateReader {
public:
    explicit DateReader(std::string_view text) : _rest(text) {}

    bool AtEnd() const { return _rest.empty(); }
    char Next() const { return _rest.empty() ? '\0' : _rest.front(); }
    bool Take(char c) {
        // Next gives '\0' at the end, so AtEnd keeps that from passing as a character of the text.
        if (Next() != c || AtEnd()) return false;
        _rest.remove_prefix(1);
        return true;
    }
    bool NextIsDigit() const { return Next() >= '0' && Next() <= '9'; }
    // Call it only after NextIsDigit; it checks nothing, and an empty text has no character to
    // remove.
    int TakeDigit() {
        int digit = Next() - '0';
        _rest.remove_prefix(1);
        return digit;
    }
    // Needs exactly this many digits, so "7" is no month but "07" is. On failure the digits read
    // so far stay consumed.
    bool Number(int digits, int max, int& number) {
        for (number = 0; digits > 0; --digits) {
            if (!NextIsDigit()) return false;
            number = number * 10 + TakeDigit();
        }
        return number <= max;
    }

private:
    std::string_view _rest;
};

// Seconds may be missing. A point must have a digit after it.
bool ReadTime(DateReader& reader, std::int64_t& ticks) {
    int hour = 0, minute = 0, second = 0;
    if (!reader.Number(2, 23, hour) || !reader.Take(':') || !reader.Number(2, 59, minute)) return false;
    if (reader.Take(':') && !reader.Number(2, 59, second)) return false;
    ticks = hour * TimeSpan::TicksPerHour + minute * TimeSpan::TicksPerMinute + second * TimeSpan::TicksPerSecond;
    if (!reader.Take('.')) return true;
    if (!reader.NextIsDigit()) return false;
    // ".25" adds 2 * 1,000,000 and 5 * 100,000 ticks. After seven digits the unit is 0, so further
    // digits are consumed but add nothing.
    for (std::int64_t unit = TimeSpan::TicksPerSecond / 10; reader.NextIsDigit(); unit /= 10)
        ticks += reader.TakeDigit() * unit;
    return true;
}

}  // namespace

TimeSpan TimeSpan::FromMilliseconds(double milliseconds) { return SpanOf(milliseconds, TicksPerMillisecond); }
TimeSpan TimeSpan::FromSeconds(double seconds) { return SpanOf(seconds, TicksPerSecond); }
TimeSpan TimeSpan::FromMinutes(double minutes) { return SpanOf(minutes, TicksPerMinute); }
TimeSpan TimeSpan::FromHours(double hours) { return SpanOf(hours, TicksPerHour); }
TimeSpan TimeSpan::FromDays(double days) { return SpanOf(days, TicksPerDay); }

// The smallest number has no positive counterpart in 64 bits, so it becomes the largest.
TimeSpan TimeSpan::operator-() const { return TimeSpan(_ticks == MinSpan ? MaxSpan : -_ticks); }
TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(AddClamped(a._ticks, b._ticks)); }
TimeSpan operator-(TimeSpan a, TimeSpan b) { return a + -b; }

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) : _kind(kind) {
    if (!Exists(year, month, day)) throw OutOfRange("day");
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) throw OutOfRange("time");
    _ticks = TicksAt({year, month, day}, hour * TimeSpan::TicksPerHour + minute * TimeSpan::TicksPerMinute +
                                             second * TimeSpan::TicksPerSecond);
}

int DateTime::Year() const { return CalendarOf(_ticks).year; }
int DateTime::Month() const { return CalendarOf(_ticks).month; }
int DateTime::Day() const { return CalendarOf(_ticks).day; }
DayOfWeek DateTime::DayOfWeek() const {
    return static_cast<engine::DayOfWeek>((_ticks / TimeSpan::TicksPerDay + 1) %
                                          7);  // 1 January of year 1 was a Monday
}

DateTime DateTime::AddMonths(int count) const {
    auto [year, month, day] = CalendarOf(_ticks);
    // Months are counted from year 0 in 64 bits, so no count can overflow; January of year 1 is
    // 12. For 31 January 2024 and one month this is 24,289, which gives year 2024, month 2, and
    // the day drops to 29.
    std::int64_t months = std::int64_t{year} * 12 + month - 1 + count;
    if (months < 12) return DateTime(0, _kind);
    if (months >= 10'000 * 12) return DateTime(MaxTicks, _kind);
    year = static_cast<int>(months / 12);
    month = static_cast<int>(months % 12) + 1;
    return DateTime(TicksAt({year, month, std::min(day, DaysIn(year, month))}, TimeOfDay().Ticks()), _kind);
}
// Clamped first so that the product fits an int. 10,000 years leave the range from any date, so
// the result is the same.
DateTime DateTime::AddYears(int count) const { return AddMonths(std::clamp(count, -10'000, 10'000) * 12); }

DateTime DateTime::RoundDown(TimeSpan unit) const {
    // A unit of zero or less returns the date unchanged, which also avoids a division by zero.
    return unit.Ticks() > 0 ? DateTime(_ticks - _ticks % unit.Ticks(), _kind) : *this;
}

DateTime DateTime::ToUtc() const {
    if (_kind == DateTimeKind::Utc) return *this;
    // Subtraction keeps the old kind, so the result has to be relabelled.
    return (*this - Clock::OffsetAtLocal(*this)).WithKind(DateTimeKind::Utc);
}
DateTime DateTime::ToLocal() const {
    if (_kind == DateTimeKind::Local) return *this;
    return (*this + Clock::OffsetAt(*this)).WithKind(DateTimeKind::Local);
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    constexpr std::int64_t Most = MaxTicks / TimeSpan::TicksPerSecond;
    // Clamping before the multiplication prevents overflow. Most spans the whole range of dates,
    // so larger values end at Min or Max anyway.
    return UnixEpoch + TimeSpan(std::clamp(seconds, -Most, Most) * TimeSpan::TicksPerSecond);
}
DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
    constexpr std::int64_t Most = MaxTicks / TimeSpan::TicksPerMillisecond;
    return UnixEpoch + TimeSpan(std::clamp(milliseconds, -Most, Most) * TimeSpan::TicksPerMillisecond);
}
std::int32_t DateTime::ToUnixSeconds() const {
    // Each side is divided by itself so that moments before 1970 round down: half a second before
    // the epoch gives -1, where dividing the difference would give 0.
    std::int64_t seconds = _ticks / TimeSpan::TicksPerSecond - UnixEpoch._ticks / TimeSpan::TicksPerSecond;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(seconds, std::numeric_limits<std::int32_t>::min(),
                                                              std::numeric_limits<std::int32_t>::max()));
}
std::int64_t DateTime::ToUnixMilliseconds() const {
    return _ticks / TimeSpan::TicksPerMillisecond - UnixEpoch._ticks / TimeSpan::TicksPerMillisecond;
}

std::string DateTime::ToString() const {
    char text[48];
    auto [year, month, day] = CalendarOf(_ticks);
    int length = std::snprintf(text, sizeof(text), "%04d-%02d-%02dT%02d:%02d:%02d.%07d", year, month, day, Hour(),
                               Minute(), Second(), static_cast<int>(_ticks % TimeSpan::TicksPerSecond));
    std::string iso(text, static_cast<std::size_t>(length));
    // The point stops the search, so zeros of the seconds stay: "05:00.2500000" becomes
    // "05:00.25", and "05:00.0000000" becomes "05:00." and then loses its point.
    iso.erase(iso.find_last_not_of('0') + 1);
    if (iso.back() == '.') iso.pop_back();
    if (_kind == DateTimeKind::Utc) return iso + 'Z';
    if (_kind == DateTimeKind::Unspecified) return iso;
    TimeSpan offset = Clock::OffsetAtLocal(*this);
    // The sign comes from the whole span, because at an offset of minus 30 minutes the hours are 0
    // and would lose it.
    std::snprintf(text, sizeof(text), "%c%02d:%02d", offset < TimeSpan() ? '-' : '+', std::abs(offset.Hours()),
                  std::abs(offset.Minutes()));
    return iso + text;
}

// Writes `date` only on success. Without a time it is midnight, and without "Z" or an offset the
// kind stays Unspecified.
bool DateTime::TryParse(std::string_view text, DateTime& date) {
    DateReader reader(text);
    int year = 0, month = 0, day = 0;
    std::int64_t time = 0;
    if (!reader.Number(4, 9999, year) || !reader.Take('-') || !reader.Number(2, 12, month) || !reader.Take('-') ||
        !reader.Number(2, 31, day) || !Exists(year, month, day))
        return false;
    if (reader.Take('T') && !ReadTime(reader, time)) return false;
    DateTime read(TicksAt({year, month, day}, time));
    if (reader.Take('Z')) {
        read = read.WithKind(DateTimeKind::Utc);
    } else if (char sign = reader.Next(); sign == '+' || sign == '-') {
        int hours = 0, minutes = 0;
        reader.Take(sign);
        if (!reader.Number(2, 14, hours) || !reader.Take(':') || !reader.Number(2, 59, minutes)) return false;
        TimeSpan offset((hours * 60 + minutes) * TimeSpan::TicksPerMinute);
        // "10:00+02:00" is ahead of UTC, so the offset is subtracted, giving 08:00. The result is
        // then in the current zone, not the one in the text.
        read = (read + (sign == '-' ? offset : -offset)).WithKind(DateTimeKind::Utc).ToLocal();
    }
    if (!reader.AtEnd()) return false;
    date = read;
    return true;
}

DateTime DateTime::Parse(std::string_view text) {
    DateTime date;
    if (!TryParse(text, date)) throw FormatError("\"" + std::string(text) + "\" is no date.");
    return date;
}

// Two clamps work here: AddClamped to 64 bits, then the constructor to the range of dates.
DateTime operator+(DateTime date, TimeSpan span) { return DateTime(AddClamped(date._ticks, span.Ticks()), date._kind); }
DateTime operator-(DateTime date, TimeSpan span) { return date + -span; }

}  // namespace engine
