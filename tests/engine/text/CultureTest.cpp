/*
 * Looks up cultures by name and compares the texts they write for numbers and dates with fixed
 * expectations. Find returns a pointer, null for an unknown name, and the tests only read from
 * what it gives.
 */
#include "engine/text/Culture.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Culture, KnowsTheLanguagesOfTheGame) {
    for (const char* name :
         {"en-US", "ru-RU", "de-DE", "fr-FR", "es-ES", "it-IT", "pt-PT", "ja-JP", "zh-CN", "ko-KR", "hi", "ar"}) {
        const Culture* culture = Culture::Find(name);
        ASSERT_TRUE(culture) << name;
        EXPECT_EQ(culture->Name(), name);
        // The first two letters: "en-US" gives "en", and "hi" stays as it is.
        EXPECT_EQ(culture->Language(), std::string(name, 2));
        EXPECT_EQ(culture->IsRightToLeft(), culture->Language() == "ar");
        EXPECT_FALSE(culture->Date(DateTime(2024, 12, 5), "MMMM").empty());
    }
    EXPECT_FALSE(Culture::Find("xx-YY"));
    EXPECT_FALSE(Culture::Find(""));
}

TEST(Culture, WritesNumbers) {
    const Culture& english = *Culture::Find("en-US");
    const Culture& russian = *Culture::Find("ru-RU");
    // 0.1f shows its shortest digits, not 0.10000000149. Rounding carries over (59.96 to 60.0),
    // Hindi groups by two after the last three digits, and the width in Padded leaves out the
    // sign: -7 becomes -007.
    struct {
        std::string shown, expected;
    } cases[] = {
        {english.Number(0.1f), "0.1"},           {russian.Number(0.1), "0,1"},
        {english.Number(-100000.0), "-100000"},  {english.Number(std::int64_t{-5}), "-5"},
        {english.Number(1e300), "1e+300"},       {english.Fixed(59.96, 1), "60.0"},
        {russian.Fixed(-2, 2), "-2,00"},         {english.Grouped(1234567.8, 2), "1,234,567.80"},
        {russian.Grouped(-1234), "-1\u00a0234"}, {english.Grouped(999), "999"},
        {english.Grouped(-123456), "-123,456"},  {Culture::Find("hi")->Grouped(1234567), "12,34,567"},
        {english.Percent(0.5), "50%"},           {russian.Percent(1), "100\u00a0%"},
        {english.Padded(7, 3), "007"},           {english.Padded(-7, 3), "-007"},
        {english.Padded(1234, 3), "1234"},
    };
    for (const auto& one : cases) EXPECT_EQ(one.shown, one.expected);
}

TEST(Culture, WritesDates) {
    DateTime night(2024, 3, 5, 0, 7, 9);
    DateTime evening(2024, 11, 25, 18, 30, 0);
    const Culture& english = *Culture::Find("en-US");
    const Culture& german = *Culture::Find("de-DE");
    EXPECT_EQ(english.DateAndTime(night), "3/5/2024 12:07:09 AM");
    EXPECT_EQ(english.ShortTime(evening), "6:30 PM");
    EXPECT_EQ(german.DateAndTime(night), "05.03.2024 00:07:09");
    EXPECT_EQ(german.Date(night, "dd MMMM yyyy"), "05 März 2024");
    EXPECT_EQ(english.Date(evening, "yy-M 'day' d, H"), "24-11 day 25, 18");
    // A quote that is never closed takes the rest of the pattern as plain text.
    EXPECT_EQ(english.Date(evening, "d 'open"), "25 open");
}

}  // namespace
}  // namespace engine
