/*
 * Shortens numbers in two ways: by powers of 1000 with letters, rounded down, or by the units of a
 * sorted table, rounded. Both scale the value, round it to the wanted digits, let the current
 * culture write it and append the suffix.
 */
#include "ui/controls/values/NumberFormatter.h"

#include "engine/core/Errors.h"
#include "engine/maths/Numbers.h"
#include "engine/text/Culture.h"

#include <algorithm>
#include <cmath>

namespace ui {

static std::string Write(double number) { return engine::Culture::Current().Number(number); }

std::string AANotationNumberFormatter::FormatNumber(double value, int fractionalDigits) const {
    // NaN fails this comparison and is caught by the next check.
    if (std::abs(value) < 1) return "0";
    // Infinity must not reach the loop: unit would grow until it is infinite too, and the quotient
    // would become NaN.
    if (!std::isfinite(value)) return Write(value);
    int thousands = 0;
    double unit = 1;
    // Not by logarithms, which round some exact powers of 1000 down.
    for (; std::abs(value) / unit >= 1000; unit *= 1000) ++thousands;

    int digits = std::min(fractionalDigits < 0 ? FractionalDigits : fractionalDigits, 15);
    double precision = digits < 1 ? 1 : std::pow(10, digits);
    // Floor goes towards negative infinity: with one digit, 1999 becomes 1.9K and -1950 becomes
    // -2K.
    std::string text = Write(std::floor(precision * (value / unit)) / precision);
    if (thousands == 0) return text;
    if (thousands <= 4) return text + (UpperCase ? "KMBT" : "kmbt")[thousands - 1];
    // 1e15 has five thousands and gives 0, so AA; 1e18 gives AB, and 26 steps after AA comes BA.
    // The largest double ends at DT, so both letters stay within the alphabet.
    int letters = thousands - 5;
    char first = UpperCase ? 'A' : 'a';
    return text + static_cast<char>(first + letters / 26) + static_cast<char>(first + letters % 26);
}

UnitsTableNumberFormatter::UnitsTableNumberFormatter(std::vector<UnitsTableRecord> table) : _table(std::move(table)) {
    // GetRecord searches by halves, which needs this order.
    std::ranges::sort(_table, {}, &UnitsTableRecord::DecimalMultiplier);
}

const UnitsTableRecord* UnitsTableNumberFormatter::GetRecord(double value) const {
    double size = std::abs(value);
    // Written this way round, the test turns away NaN as well as zero.
    if (!(size > 0)) return nullptr;
    auto above = std::ranges::upper_bound(_table, size, {}, &UnitsTableRecord::DecimalMultiplier);
    // The last unit that is not above the size, or the smallest one if all are above it. In the SI
    // table 0.5 gets 1e-3 and is written as 500m.
    const UnitsTableRecord* record = above == _table.begin() ? _table.data() : &*(above - 1);
    // Only what is itself a fraction is written in fractions of a unit.
    bool isSameKind = !_table.empty() && (record->DecimalMultiplier < 1) == (size < 1);
    // 50 also finds 1e-3, but is not a fraction itself, so it gets no unit. Below the smallest
    // unit, a fraction still uses that unit.
    return isSameKind && (size < 1 || record->DecimalMultiplier <= size) ? record : nullptr;
}

std::string UnitsTableNumberFormatter::FormatNumber(double value, int fractionalDigits) const {
    int digits = fractionalDigits < 0 ? FractionalDigits : fractionalDigits;
    if (digits > 15) throw engine::OutOfRange("fractionalDigits");
    const UnitsTableRecord* record = GetRecord(value);
    // Without a unit the number of digits is not applied.
    if (!record) return Write(value);
    double precision = std::pow(10, digits);
    double rounded = engine::Round(value / record->DecimalMultiplier * precision) / precision;
    return Write(rounded) + record->Symbol;
}

// There is no entry between 1e-3 and 1e3, so numbers from 1 up to 1000 are written without a
// prefix.
SINumberFormatter::SINumberFormatter()
    : UnitsTableNumberFormatter({{1e-24, "y"},
                                 {1e-21, "z"},
                                 {1e-18, "a"},
                                 {1e-15, "f"},
                                 {1e-12, "p"},
                                 {1e-9, "n"},
                                 {1e-6, "μ"},
                                 {1e-3, "m"},
                                 {1e3, "k"},
                                 {1e6, "M"},
                                 {1e9, "G"},
                                 {1e12, "T"},
                                 {1e15, "P"},
                                 {1e18, "E"},
                                 {1e21, "Z"},
                                 {1e24, "Y"}}) {}

}  // namespace ui
