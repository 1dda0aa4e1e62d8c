#include "engine/text/Text.h"
#include "engine/core/Guid.h"
#include "engine/time/DateTime.h"

#include <cstdlib>

using namespace engine;

static void Expect(bool holds) {
    if (!holds) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    std::string_view text(reinterpret_cast<const char*>(data), size);

    // Whatever comes in, what is read of it is text, and stays the same from then on.
    std::u16string units = ToUtf16(text);
    std::string clean = ToUtf8(units);
    Expect(ToUtf16(clean) == units);
    Expect(Length16(text) == static_cast<int>(units.size()));
    int half = static_cast<int>(units.size() / 2);
    int cut = Length16(Cut16(clean, half));
    Expect(cut == half || cut == half - 1);

    if (DateTime date; DateTime::TryParse(text, date)) Expect(DateTime::Parse(date.ToString()) == date);
    if (Guid guid; Guid::TryParse(text, guid)) Expect(Guid::Parse(guid.ToString()) == guid);
    if (auto number = ParseInt64(text)) Expect(ParseInt64(std::to_string(*number)) == number);
    ParseDouble(text);
    return 0;
}
