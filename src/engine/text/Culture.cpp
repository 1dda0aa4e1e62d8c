/*
 * Formats numbers, dates and times by constant tables, one per language and an invariant one,
 * chosen by culture name. Find builds its list of cultures once, with an entry for the device's
 * own name, and hands out pointers into that list. Numbers are written by std::to_chars, which
 * ignores the C locale, and then get the culture's signs. Dates and times go through one pattern
 * reader, Date.
 */
#include "engine/text/Culture.h"

#include "engine/core/StaticState.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <vector>

namespace engine {

// The date and time are patterns for Culture::Date. A time has to contain "mm", because LongTime
// puts the seconds behind it: "h:mm tt" becomes "h:mm:ss tt". The signs are texts, not single
// characters, since a no-break space takes two bytes in UTF-8.
struct CultureForms {
    std::string_view decimal, group, percent;
    std::string_view date, time;
    std::string_view morning, afternoon;
    std::array<std::string_view, 12> months;
    bool isRightToLeft = false;
    bool groupsByTwo = false;  ///< above the thousands: "12,34,567"
};

namespace {

constexpr std::string_view Space = "\u00a0";
constexpr std::array<std::string_view, 12> NumberedMonths = {"1月", "2月", "3月", "4月",  "5月",  "6月",
                                                             "7月", "8月", "9月", "10月", "11月", "12月"};
constexpr std::array<std::string_view, 12> EnglishMonths = {"January",   "February", "March",    "April",
                                                            "May",       "June",     "July",     "August",
                                                            "September", "October",  "November", "December"};

constexpr CultureForms InvariantForms = {".", ",", " %", "MM/dd/yyyy", "HH:mm", "AM", "PM", EnglishMonths};
constexpr CultureForms English = {".", ",", "%", "M/d/yyyy", "h:mm tt", "AM", "PM", EnglishMonths};
// The months are in the genitive, as they follow a day: "dd MMMM yyyy" gives "05 марта 2024".
constexpr CultureForms Russian = {",",
                                  Space,
                                  "\u00a0%",
                                  "dd.MM.yyyy",
                                  "H:mm",
                                  "AM",
                                  "PM",
                                  {"января", "февраля", "марта", "апреля", "мая", "июня", "июля", "августа", "сентября",
                                   "октября", "ноября", "декабря"}};
constexpr CultureForms German = {",",
                                 ".",
                                 "\u00a0%",
                                 "dd.MM.yyyy",
                                 "HH:mm",
                                 "AM",
                                 "PM",
                                 {"Januar", "Februar", "März", "April", "Mai", "Juni", "Juli", "August", "September",
                                  "Oktober", "November", "Dezember"}};
constexpr CultureForms French = {",",
                                 Space,
                                 "\u00a0%",
                                 "dd/MM/yyyy",
                                 "HH:mm",
                                 "AM",
                                 "PM",
                                 {"janvier", "février", "mars", "avril", "mai", "juin", "juillet", "août", "septembre",
                                  "octobre", "novembre", "décembre"}};
constexpr CultureForms Spanish = {",",
                                  ".",
                                  "\u00a0%",
                                  "d/M/yyyy",
                                  "H:mm",
                                  "a. m.",
                                  "p. m.",
                                  {"enero", "febrero", "marzo", "abril", "mayo", "junio", "julio", "agosto",
                                   "septiembre", "octubre", "noviembre", "diciembre"}};
constexpr CultureForms Italian = {",",
                                  ".",
                                  "%",
                                  "dd/MM/yyyy",
                                  "HH:mm",
                                  "AM",
                                  "PM",
                                  {"gennaio", "febbraio", "marzo", "aprile", "maggio", "giugno", "luglio", "agosto",
                                   "settembre", "ottobre", "novembre", "dicembre"}};
constexpr CultureForms Portuguese = {",",
                                     Space,
                                     "%",
                                     "dd/MM/yyyy",
                                     "HH:mm",
                                     "da manhã",
                                     "da tarde",
                                     {"janeiro", "fevereiro", "março", "abril", "maio", "junho", "julho", "agosto",
                                      "setembro", "outubro", "novembro", "dezembro"}};
constexpr CultureForms Japanese = {".", ",", "%", "yyyy/MM/dd", "H:mm", "午前", "午後", NumberedMonths};
constexpr CultureForms Chinese = {".", ",", "%", "yyyy/M/d", "HH:mm", "上午", "下午", NumberedMonths};
constexpr CultureForms Korean = {
    ".",       ",",    "%",    "yyyy. M. d.",
    "tt h:mm", "오전", "오후", {"1월", "2월", "3월", "4월", "5월", "6월", "7월", "8월", "9월", "10월", "11월", "12월"}};
// The values go by position, so isRightToLeft must be spelled out as false before groupsByTwo can
// be set.
constexpr CultureForms Hindi = {
    ".",       ",",
    "%",       "d/M/yyyy",
    "h:mm tt", "am",
    "pm",      {"जनवरी", "फ़रवरी", "मार्च", "अप्रैल", "मई", "जून", "जुलाई", "अगस्त", "सितंबर", "अक्तूबर", "नवंबर", "दिसंबर"},
    false,     true};
constexpr CultureForms Arabic = {
    ".",
    ",",
    "%",
    "d/M/yyyy",
    "H:mm",
    "ص",
    "م",
    {"يناير", "فبراير", "مارس", "أبريل", "مايو", "يونيو", "يوليو", "أغسطس", "سبتمبر", "أكتوبر", "نوفمبر", "ديسمبر"},
    true};

/// "de-DE" from the system's "de_DE.UTF-8".
std::string DeviceCultureName() {
    // LC_ALL overrides LC_MESSAGES, which overrides LANG, as in POSIX. "C" and "C.UTF-8" name no
    // language: they are one letter long after the cut, so the search goes on with the next
    // variable, as it does for "POSIX".
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        std::string name(value);
        name.erase(std::min(name.find_first_of(".@"), name.size()));
        std::replace(name.begin(), name.end(), '_', '-');
        if (name.size() >= 2 && name != "POSIX") return name;
    }
    return "en-US";
}

template <class Number, class... Format>
std::string Digits(Number number, Format... format) {
    // A sign, the point and the 100 decimals that callers allow at most bring this to 411
    // characters, so the error of the result needs no check.
    char text[512];  // the longest double in full has 309 digits before its point
    return std::string(text, std::to_chars(text, text + sizeof(text), number, format...).ptr);
}

// Gives plain digits from 0.00001 up to, but not including, 1e15, and an exponent beyond: 1e15 is
// "1e+15". A float stays a float here, because 0.1f widened to double would come out as
// 0.10000000149011612. NaN fails the comparisons and takes the scientific branch, which writes
// "nan".
template <class Number>
std::string ShortestDigits(Number number) {
    auto size = std::abs(number);
    bool isHandy = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    return Digits(number, isHandy ? std::chars_format::fixed : std::chars_format::scientific);
}

}  // namespace

// Returned pointers stay valid because the list doesn't change once it is built. The name must
// match exactly; the comparison by language below serves just the device's entry.
const Culture* Culture::Find(std::string_view name) {
    static const std::vector<Culture> all = [] {
        std::vector<Culture> known = {{"en-US", English},    {"ru-RU", Russian},  {"de-DE", German},
                                      {"fr-FR", French},     {"es-ES", Spanish},  {"it-IT", Italian},
                                      {"pt-PT", Portuguese}, {"ja-JP", Japanese}, {"zh-CN", Chinese},
                                      {"ko-KR", Korean},     {"hi", Hindi},       {"ar", Arabic}};
        std::string device = DeviceCultureName();
        auto find = [&](auto same) { return std::find_if(known.begin(), known.end(), same); };
        if (find([&](const Culture& c) { return c._name == device; }) == known.end()) {
            // "de-AT" gets the German forms under its own name, and "nl-NL" the English ones. Both
            // sides of the choice below are lvalues of one type, so the new culture points to the
            // table itself and not to a temporary.
            auto relative = find([&](const Culture& c) { return c.Language() == device.substr(0, 2); });
            known.push_back({device, relative == known.end() ? English : *relative->_forms});
        }
        return known;
    }();
    auto found = std::find_if(all.begin(), all.end(), [name](const Culture& culture) { return culture._name == name; });
    return found == all.end() ? nullptr : &*found;
}

const Culture& Culture::Invariant() {
    static const Culture invariant("", InvariantForms);
    return invariant;
}

// Find lists the device's name on its first call, so the result isn't null as long as the
// environment still gives that name.
const Culture& Culture::OfDevice() { return *Find(DeviceCultureName()); }

static const Culture*& CurrentCulture() {
    static StaticState<const Culture*> current;
    return *current;
}
const Culture& Culture::Current() { return CurrentCulture() ? *CurrentCulture() : OfDevice(); }
// Keeps the address, so the culture must outlive its use here. Those from Find and Invariant are
// static and last until the program ends.
void Culture::SetCurrent(const Culture& culture) { CurrentCulture() = &culture; }

bool Culture::IsRightToLeft() const { return _forms->isRightToLeft; }

// Replaces the first point, so the text must not have group separators yet. In German "1.5e-07"
// becomes "1,5e-07"; a text without a point stays as it is.
std::string Culture::Localize(std::string invariant) const {
    if (auto point = invariant.find('.'); point != std::string::npos) invariant.replace(point, 1, _forms->decimal);
    return invariant;
}

std::string Culture::Number(std::int64_t number) const { return Digits(number); }
std::string Culture::Number(double number) const { return Localize(ShortestDigits(number)); }
std::string Culture::Number(float number) const { return Localize(ShortestDigits(number)); }
std::string Culture::Fixed(double number, int decimals) const {
    return Localize(Digits(number, std::chars_format::fixed, std::clamp(decimals, 0, 100)));
}

// Inserts separators from the right, starting at the point. -1234567.8 with two decimals is
// "-1234567.80" at first; end moves from 8 to 5 and then 2, which gives "-1,234,567.80".
std::string Culture::Grouped(double number, int decimals) const {
    std::string text = Digits(number, std::chars_format::fixed, std::clamp(decimals, 0, 100));
    std::size_t first = text.starts_with('-') ? 1 : 0;
    std::size_t end = std::min(text.find('.'), text.size());
    // The decimals are localized before the groups are added: the German group sign is itself a
    // point, which Localize would take for the decimal one.
    std::string grouped = Localize(text.substr(end));
    // The first group has three digits, and later ones have two where groupsByTwo is set:
    // "1234567" gives "12,34,567". The comparison leaves out the sign and prevents a separator
    // before the leading digit, so "-123" stays whole. Infinity and NaN are written in letters and
    // aren't grouped.
    for (std::size_t size = 3; end > first + size && std::isfinite(number); size = _forms->groupsByTwo ? 2 : 3) {
        end -= size;
        grouped.insert(0, std::string(_forms->group) + text.substr(end, size));
    }
    return text.substr(0, end) + grouped;
}

std::string Culture::Percent(double share) const { return Grouped(share * 100) + std::string(_forms->percent); }

// The sign isn't counted in the digits: -5 with 3 digits becomes "-005". A longer number isn't
// cut.
std::string Culture::Padded(std::int64_t number, int digits) const {
    std::string text = Digits(number);
    std::size_t sign = number < 0 ? 1 : 0;
    std::size_t wanted = static_cast<std::size_t>(std::clamp(digits, 0, 100)) + sign;
    if (text.size() < wanted) text.insert(sign, wanted - text.size(), '0');
    return text;
}

std::string Culture::ShortDate(DateTime date) const { return Date(date, _forms->date); }
std::string Culture::ShortTime(DateTime date) const { return Date(date, _forms->time); }
std::string Culture::LongTime(DateTime date) const {
    std::string pattern(_forms->time);
    pattern.insert(pattern.find("mm") + 2, ":ss");
    return Date(date, pattern);
}
std::string Culture::DateAndTime(DateTime date) const { return ShortDate(date) + " " + LongTime(date); }

// Takes a run of equal characters at a time from the front of the pattern, and the length of the
// run picks the form. For 5 March 2024, "d" gives "5", "dd" gives "05" and "yy" gives "24". The
// sum for "h" turns the hours 0 and 12 into 12, and 13 into 1. Other characters, the bytes of
// UTF-8 letters included, are copied.
std::string Culture::Date(DateTime date, std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        char letter = pattern.front();
        std::size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        int digits = count > 1 ? 2 : 1;
        if (letter == '\'') {
            // The count is set anew to cover both quotes: in "'de' d" the closing one is at 3, so
            // 4 characters are removed. Without a closing quote, the rest of the pattern is plain
            // text.
            std::size_t close = pattern.find('\'', 1);
            text += pattern.substr(1, close == pattern.npos ? close : close - 1);
            count = std::min(close, pattern.size() - 1) + 1;
        } else if (letter == 'd')
            text += Padded(date.Day(), digits);
        else if (letter == 'M' && count > 3)
            text += _forms->months[static_cast<std::size_t>(date.Month() - 1)];
        else if (letter == 'M')
            text += Padded(date.Month(), digits);
        else if (letter == 'y')
            text += count > 2 ? Padded(date.Year(), 4) : Padded(date.Year() % 100, 2);
        else if (letter == 'H')
            text += Padded(date.Hour(), digits);
        else if (letter == 'h')
            text += Padded((date.Hour() + 11) % 12 + 1, digits);
        else if (letter == 'm')
            text += Padded(date.Minute(), digits);
        else if (letter == 's')
            text += Padded(date.Second(), digits);
        else if (letter == 't')
            text += date.Hour() < 12 ? _forms->morning : _forms->afternoon;
        else
            text += pattern.substr(0, count);
        pattern.remove_prefix(count);
    }
    return text;
}

}  // namespace engine
