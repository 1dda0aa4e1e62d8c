#pragma once

#include "engine/time/DateTime.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

struct CultureForms;

/// How one language formats numbers and dates for players. Data, ids and the log use Invariant.
class Culture {
public:
    /// None for a name that the game doesn't know: it may come from a save.
    static const Culture* Find(std::string_view name);
    static const Culture& Invariant();
    /// The device's culture, which may be one that the game doesn't support.
    static const Culture& OfDevice();
    /// The culture for formatting numbers and dates; initially the device's.
    static const Culture& Current();
    static void SetCurrent(const Culture& culture);

    const std::string& Name() const { return _name; }  ///< "pt-PT"
    std::string Language() const { return _name.substr(0, 2); }
    bool IsRightToLeft() const;

    /// The shortest form that reads back as the same number: 0.1 is "0.1".
    std::string Number(std::int64_t number) const;
    std::string Number(int number) const { return Number(std::int64_t{number}); }
    std::string Number(double number) const;
    std::string Number(float number) const;
    std::string Fixed(double number, int decimals) const;
    /// With thousands separators: "1,234,567.80".
    std::string Grouped(double number, int decimals = 0) const;
    /// A fraction as a whole percentage: 0.5 is "50%".
    std::string Percent(double share) const;
    /// Zero-padded to `digits`; the sign comes before the zeros.
    std::string Padded(std::int64_t number, int digits) const;

    std::string ShortDate(DateTime date) const;
    std::string ShortTime(DateTime date) const;
    std::string LongTime(DateTime date) const;  ///< with seconds
    std::string DateAndTime(DateTime date) const;
    /// By a pattern of d, M, y, H, h, m, s and tt: "dd MMMM yyyy" is "05 March 2024". Letters between ' are kept.
    std::string Date(DateTime date, std::string_view pattern) const;

    bool operator==(const Culture& other) const { return _name == other._name; }

private:
    Culture(std::string name, const CultureForms& forms) : _name(std::move(name)), _forms(&forms) {}
    std::string Localize(std::string invariant) const;

    std::string _name;
    const CultureForms* _forms;
};

}  // namespace engine
