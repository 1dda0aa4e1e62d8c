/*
 * Checks the text helpers: cuts in UTF-16 units, conversion to and from UTF-8, placeholders,
 * number parsing and letter case. Fill writes numbers in the current culture, which is shared
 * state, so the test that changes it sets the device's again.
 */
#include "engine/text/Culture.h"
#include "engine/text/Text.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {
namespace {

TEST(Text, CountsAndCutsInUtf16Units) {
    std::string text = "a\u00e9\u4e16\U0001f600z";
    // The smile takes a pair of units: 1 + 1 + 1 + 2 + 1 = 6.
    EXPECT_EQ(Length16(text), 6);
    EXPECT_EQ(Cut16(text, 3), "a\u00e9\u4e16");
    EXPECT_EQ(Cut16(text, 4), "a\u00e9\u4e16");  // half of the smile
    EXPECT_EQ(Cut16(text, 5), "a\u00e9\u4e16\U0001f600");
    EXPECT_EQ(Cut16(text, 99), text);
    EXPECT_EQ(Cut16(text, 0), "");
}

TEST(Text, ConvertsEveryCharacterBothWays) {
    for (char32_t character = 1; character <= 0x10ffff; ++character) {
        // Halves of surrogate pairs are no characters and have no valid UTF-8 form.
        if (character >= 0xd800 && character < 0xe000) continue;
        std::string bytes;
        Append(bytes, character);
        std::u16string units = ToUtf16(bytes);
        ASSERT_EQ(ToUtf8(units), bytes) << std::uint32_t{character};
        std::string_view rest = bytes;
        ASSERT_EQ(TakeCharacter(rest), character);
        ASSERT_TRUE(rest.empty());
    }
}

TEST(Text, ReplacesWhatIsNoText) {
    // A lone follower, a cut character, one written too long, half a pair, one beyond the last.
    for (std::string_view broken : {"\x80", "\xe4\xb8", "\xc0\xaf", "\xed\xa0\x80", "\xf4\x90\x80\x80", "\xff"}) {
        std::u16string units = ToUtf16(std::string(broken) + "a");
        // One replacement for each broken byte, plus the a: the bytes e4 b8 give three units.
        EXPECT_EQ(units.size(), broken.size() + 1);
        EXPECT_EQ(units.front(), u'\ufffd');
        EXPECT_EQ(units.back(), u'a');
    }
    EXPECT_EQ(ToUtf8(std::u16string{0xd83d, u'a', 0xde00}), "\ufffda\ufffd");
}

TEST(Text, FillsPlaceholdersAndKeepsTheRest) {
    Culture::SetCurrent(*Culture::Find("de-DE"));
    EXPECT_EQ(Fill("{1} of {0}, {1}", {10, 2.5f}), "2,5 of 10, 2,5");
    // Filled in one pass, so a placeholder inside an argument stays as it is.
    EXPECT_EQ(Fill("{0}", {"{1}", "x"}), "{1}");
    EXPECT_EQ(Fill("{0} {2} {0:D2} {} { {0", {"a", "b"}), "a {2} {0:D2} {} { {0");
    EXPECT_EQ(Fill("{99999999999999999999}{-1}", {"a"}), "{99999999999999999999}{-1}");
    Culture::SetCurrent(Culture::OfDevice());
}

TEST(Text, ReadsNumbersStrictly) {
    EXPECT_EQ(ParseInt(" -12\t"), -12);
    EXPECT_EQ(ParseInt("+2147483647"), 2147483647);
    EXPECT_EQ(ParseInt64("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(ParseFloat(" 1.5e3 "), 1500.0f);
    EXPECT_EQ(ParseDouble(".5"), 0.5);
    // 2147483648 is one too many for an int and is refused, not wrapped.
    for (const char* text : {"", " ", "-", "+-1", "1 2", "1,5", "0x10", "12a", "2147483648", "1.5"})
        EXPECT_FALSE(ParseInt(text)) << text;
    // 1e99 is beyond a float and gives nothing rather than infinity.
    for (const char* text : {"", "nan", "-inf", "1e", "1,5", "1e99"}) EXPECT_FALSE(ParseFloat(text)) << text;
}

TEST(Text, ChangesLettersOfEveryAlphabet) {
    EXPECT_EQ(ToUpper("Grün, привет 1"), "GRÜN, ПРИВЕТ 1");
    EXPECT_TRUE(EqualsIgnoringCase("ÉTÉ", "été"));
    EXPECT_FALSE(EqualsIgnoringCase("été", "ete"));
}

}  // namespace
}  // namespace engine
