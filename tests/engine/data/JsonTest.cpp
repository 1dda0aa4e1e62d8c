/*
 * Checks the text and binary forms of JSON by exact output, round trips and error messages. Values
 * go through WriteJson or WriteBinaryJson and come back through the matching reader as a
 * DataValue. For broken input, Problem turns the FormatError into its message, which lets one loop
 * go through a whole table of cases.
 */
#include "engine/data/Json.h"

#include "engine/core/Errors.h"

#include <gmock/gmock.h>

#include <limits>
#include <random>

namespace engine {
namespace {

using testing::HasSubstr;

// An empty result means that the read succeeded; any exception other than a FormatError passes
// through and fails the test.
std::string Problem(const std::function<void()>& read) {
    try {
        read();
        return "";
    } catch (const FormatError& error) {
        return error.Message();
    }
}

TEST(Json, QuotesWhatWouldBreakATextAndKeepsTheRest) {
    // The explicit length of 3 keeps the leading zero byte, which would otherwise end the string
    // at once. Byte 0x7f stays as it is, while U+0085, U+2028 and U+2029 are escaped.
    const std::pair<std::string, std::string> cases[] = {
        {"Grüße, 世界 🐈/", R"("Grüße, 世界 🐈/")"},
        {"\"\\\b\f\n\r\t", R"("\"\\\b\f\n\r\t")"},
        {std::string("\0\x1f\x7f", 3), "\"\\u0000\\u001f\x7f\""},
        {"\u0085\u2028\u2029", R"("\u0085\u2028\u2029")"},
    };
    for (const auto& [text, quoted] : cases) {
        EXPECT_EQ(Quote(text), quoted);
        EXPECT_EQ(Unquote(quoted), text);
    }
    // The four-byte character lacks its last byte, and each of the three bytes left becomes a
    // U+FFFD of its own.
    EXPECT_EQ(Quote("cut \xf0\x9f\x90"), "\"cut \uFFFD\uFFFD\uFFFD\"") << "a save must never hold broken text";
}

TEST(Json, WritesTheShortestNumberThatReadsBackEqual) {
    // JSON has no infinity or NaN, so both are written as 0, and minus zero loses its sign.
    const std::pair<DataValue, std::string_view> cases[] = {
        {0.1f, "0.1"},
        {0.1, "0.1"},
        {1.0, "1"},
        {-0.0, "0"},
        {1e21, "1e+21"},
        {std::numeric_limits<double>::infinity(), "0"},
        {std::numeric_limits<float>::quiet_NaN(), "0"},
        {std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(WriteJson(value), text);

    std::mt19937 random(1);
    for (int i = 0; i < 100'000; ++i) {
        // Random bit patterns also reach tiny and huge floats. Infinities and NaN are skipped, as
        // they would read back as 0.
        auto value = std::bit_cast<float>(static_cast<std::uint32_t>(random()));
        if (!std::isfinite(value)) continue;
        auto read = ReadJson(WriteJson(value));
        // A value written without a fraction may not come back as a double; its text is converted
        // instead.
        double number = read.As<double>() ? *read.As<double>() : std::stod(*read.ToText());
        ASSERT_EQ(static_cast<float>(number), value) << WriteJson(value);
    }
}

TEST(Json, RefusesBrokenText) {
    const std::pair<std::string, std::string_view> cases[] = {
        {"{\n\"a\": 1,\n}", "remote can't be read: parse error at line 3"},
        {R"({"a": "b)", "missing closing quote"},
        {"{} {}", "expected end of input"},
        {"\"\xff\"", "ill-formed UTF-8"},
        {"1e999", "number overflow"},
        {std::string(65, '['), "remote can't be read: it is nested deeper than 64"},
        {std::string(1'000'000, '['), "nested deeper than 64"},
    };
    for (const auto& [text, problem] : cases)
        EXPECT_THAT(Problem([&] { ReadJson(text, "remote"); }), HasSubstr(problem)) << text.substr(0, 80);
    // The limit is inclusive: 64 nested lists are read, 65 are refused. Count is 1 because the
    // outermost list holds just the next one.
    EXPECT_EQ(ReadJson(std::string(64, '[') + std::string(64, ']')).Count(), 1u);
    EXPECT_TRUE(ReadJson("").IsNull());
    EXPECT_TRUE(ReadJson(" null ").IsNull());
}

TEST(BinaryJson, KeepsEveryKindOfValue) {
    DataValue document;
    document["none"] = nullptr;
    document["flag"] = true;
    document["int"] = 7;
    document["long"] = std::int64_t{7};
    document["double"] = 0.1;
    // The length is 4 because ü takes two bytes in UTF-8; the zero byte inside must survive as
    // well.
    document["text"] = std::string("a\0ü", 4);
    document["bytes"] = DataValue::Bytes{1, 2, 3};
    document["guid"] = Guid::Parse("00112233-4455-6677-8899-aabbccddeeff");
    document["list"] = DataValue::Array{1, "two", DataValue::Object{{"three", 3}}};
    std::vector<std::uint8_t> bytes = WriteBinaryJson(document);
    EXPECT_EQ(ReadBinaryJson(bytes), document);

    // The first three groups are stored with their lowest byte first, so 00112233 becomes 33 22 11
    // 00. From 88 on the bytes keep their printed order.
    const std::uint8_t guid[] = {0x33, 0x22, 0x11, 0x00, 0x55, 0x44, 0x77, 0x66, 0x88, 0x99};
    EXPECT_NE(std::search(bytes.begin(), bytes.end(), std::begin(guid), std::end(guid)), bytes.end())
        << "its first groups are stored the other way round";
}

TEST(BinaryJson, StoresDatesAsUtcMilliseconds) {
    const std::pair<DateTime, std::string_view> cases[] = {
        {DateTime(2024, 2, 29, 8, 5, 1, DateTimeKind::Utc), "2024-02-29T08:05:01Z"},
        {DateTime::Min.WithKind(DateTimeKind::Utc), "0001-01-01T00:00:00Z"},
        {DateTime::Max.WithKind(DateTimeKind::Utc), "9999-12-31T23:59:59.999Z"},
    };
    for (const auto& [date, text] : cases) {
        DataValue read = ReadBinaryJson(WriteBinaryJson(DataValue::Object{{"date", date}}));
        EXPECT_EQ(read["date"].As<DateTime>()->ToString(), text);
    }
}

TEST(BinaryJson, RefusesWhatIsCutOffOrChanged) {
    DataValue document{DataValue::Object{{"list", DataValue::Array{1, "two"}}, {"text", "three"}}};
    std::vector<std::uint8_t> whole = WriteBinaryJson(document);
    // Length 0 is left out; each shorter piece from one byte up must raise a FormatError.
    for (std::size_t length = 1; length < whole.size(); ++length)
        EXPECT_NE(Problem([&] { ReadBinaryJson(std::span(whole).first(length), "save"); }), "") << length;

    DataValue deep{DataValue::Object{}};
    // The starting object is one level and each turn wraps another around it: with a limit of 64
    // that makes 65, one too many.
    for (int i = 0; i < DeepestDocument; ++i) deep = DataValue::Object{{"a", deep}};
    EXPECT_EQ(Problem([&] { ReadBinaryJson(WriteBinaryJson(deep), "save"); }), "save is nested deeper than 64");
}

}  // namespace
}  // namespace engine
