#pragma once

#include <string>
#include <vector>

namespace ui {

/// Abbreviates long numbers, following the current culture.
class NumberFormatter {
public:
    virtual ~NumberFormatter() = default;
    /// A negative `fractionalDigits` means the formatter's default.
    virtual std::string FormatNumber(double value, int fractionalDigits = -1) const = 0;
};

/// 1.5K, 2.3M, and after the trillions 1AA, 1AB. It always rounds down, so it never shows more than the player has.
class AANotationNumberFormatter final : public NumberFormatter {
public:
    int FractionalDigits = 1;
    bool UpperCase = true;

    std::string FormatNumber(double value, int fractionalDigits = -1) const override;
};

struct UnitsTableRecord {
    double DecimalMultiplier;
    std::string Symbol;
};

/// Writes numbers in the units of a table, rounded.
class UnitsTableNumberFormatter : public NumberFormatter {
public:
    int FractionalDigits = 3;  ///< at most 15

    explicit UnitsTableNumberFormatter(std::vector<UnitsTableRecord> table);
    std::string FormatNumber(double value, int fractionalDigits = -1) const override;

private:
    const UnitsTableRecord* GetRecord(double value) const;

    std::vector<UnitsTableRecord> _table;  ///< the smallest unit first
};

/// 1.2k, 500m: SI prefixes.
class SINumberFormatter final : public UnitsTableNumberFormatter {
public:
    SINumberFormatter();
};

}  // namespace ui
