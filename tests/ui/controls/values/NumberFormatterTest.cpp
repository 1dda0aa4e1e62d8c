/*
 * Compares two ways of shortening numbers: one with letters that cuts downwards, and one with SI
 * units that rounds. The tables give a value and the text expected for the default and for two
 * explicit numbers of digits. The culture is global and decides on the decimal sign, so it is set
 * before each test and reset afterwards.
 */
#include "ui/controls/values/NumberFormatter.h"

#include "engine/core/StaticState.h"
#include "engine/text/Culture.h"

#include <gtest/gtest.h>

#include <limits>

namespace ui {
namespace {

class NumberFormatterTest : public testing::Test {
protected:
    void SetUp() override { engine::Culture::SetCurrent(*engine::Culture::Find("en-US")); }
    void TearDown() override { engine::ResetStaticState(); }
};

// The last column is for two digits in the first table and for one in the second.
struct Case {
    double value;
    const char *plain, *noDigits, *moreDigits;
};

TEST_F(NumberFormatterTest, ShortensForButtonsAndNeverRoundsUp) {
    const AANotationNumberFormatter formatter;
    // Cutting goes towards the smaller number, so 1550 becomes 1.5K but -1550 becomes -1.6K;
    // values between -1 and 1 become 0. Zeros at the end are dropped. From 1e15 on, letter pairs
    // count in thousands: 1e93 is (93 - 15) / 3 = 26 steps after AA, which gives BA.
    for (const Case& one : {Case{0.75, "0", "0", "0"},
                            {-0.5, "0", "0", "0"},
                            {12.34, "12.3", "12", "12.34"},
                            {999.99, "999.9", "999", "999.99"},
                            {1000, "1K", "1K", "1K"},
                            {1099, "1K", "1K", "1.09K"},
                            {1550, "1.5K", "1K", "1.55K"},
                            {999999, "999.9K", "999K", "999.99K"},
                            {1e6, "1M", "1M", "1M"},
                            {2.5e9, "2.5B", "2B", "2.5B"},
                            {1e15, "1AA", "1AA", "1AA"},
                            {3e17, "300AA", "300AA", "300AA"},
                            {1e18, "1AB", "1AB", "1AB"},
                            {1e93, "1BA", "1BA", "1BA"},
                            {-1550, "-1.6K", "-2K", "-1.55K"},
                            {-12345, "-12.4K", "-13K", "-12.35K"}}) {
        EXPECT_EQ(formatter.FormatNumber(one.value), one.plain);
        EXPECT_EQ(formatter.FormatNumber(one.value, 0), one.noDigits);
        EXPECT_EQ(formatter.FormatNumber(one.value, 2), one.moreDigits);
    }
    EXPECT_EQ(formatter.FormatNumber(std::numeric_limits<double>::infinity()), "inf");
}

TEST_F(NumberFormatterTest, RoundsInUnits) {
    const SINumberFormatter formatter;
    // Halves go to the even digit: 1.25 becomes 1.2, 1.35 becomes 1.4 and 2.5 becomes 2. Without a
    // unit the number stays as it is, so 999.95 ignores the digits. Beyond the last units nothing
    // changes but the number: 3e27 is 3000Y, and 1e-30 is too small even for y and leaves 0.
    for (const Case& one : {Case{0, "0", "0", "0"},
                            {999.95, "999.95", "999.95", "999.95"},
                            {1250, "1.25k", "1k", "1.2k"},
                            {1350, "1.35k", "1k", "1.4k"},
                            {2500, "2.5k", "2k", "2.5k"},
                            {1234567, "1.235M", "1M", "1.2M"},
                            {-2500, "-2.5k", "-2k", "-2.5k"},
                            {0.5, "500m", "500m", "500m"},
                            {0.0012, "1.2m", "1m", "1.2m"},
                            {0.00099, "990μ", "990μ", "990μ"},
                            {1e-30, "0y", "0y", "0y"},
                            {3e27, "3000Y", "3000Y", "3000Y"}}) {
        EXPECT_EQ(formatter.FormatNumber(one.value), one.plain);
        EXPECT_EQ(formatter.FormatNumber(one.value, 0), one.noDigits);
        EXPECT_EQ(formatter.FormatNumber(one.value, 1), one.moreDigits);
    }
}

TEST_F(NumberFormatterTest, WritesAsThePlayerDoes) {
    // German writes a decimal comma. The unit letter stays the same.
    engine::Culture::SetCurrent(*engine::Culture::Find("de-DE"));
    EXPECT_EQ(AANotationNumberFormatter().FormatNumber(1500), "1,5K");
}

}  // namespace
}  // namespace ui
