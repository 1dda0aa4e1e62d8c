/*
 * Tests the number helpers along with curves, random numbers, versions and text hashes. Most cases
 * sit at an edge: halves, values beyond the range of an integer, NaN, ranges whose ends are
 * crossed, and keys at the same time.
 */
#include "engine/maths/Numbers.h"

#include "engine/core/Hash.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Random.h"
#include "engine/text/Version.h"

#include <gtest/gtest.h>

#include <set>

namespace engine {
namespace {

TEST(Numbers, RoundHalvesToEven) {
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(RoundToInt(3.5f), 4);
    EXPECT_EQ(RoundToInt(-0.5f), 0);
    // Snaps to a grid of 0.5: 1.25 / 0.5 is 2.5, which rounds to 2 and gives 1.0.
    EXPECT_EQ(Round(1.25f / 0.5f) * 0.5f, 1.0f);
    EXPECT_EQ(FloorToInt(-0.1f), -1);
}

TEST(Numbers, StayInTheRangeOfWholeNumbers) {
    float nan = std::nanf(""), infinity = INFINITY;
    // Values beyond the range stop at its end, NaN becomes 0, and fractions are cut towards zero.
    EXPECT_EQ(ToInt(3e9), 2'147'483'647);
    EXPECT_EQ(ToInt(-infinity), -2'147'483'648);
    EXPECT_EQ(ToInt(nan), 0);
    EXPECT_EQ(ToInt(-1.9), -1);
    EXPECT_EQ(ToInt<std::int64_t>(9.3e18), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(AddClamped(2'147'483'000, 1'000), 2'147'483'647);
    EXPECT_EQ(AddClamped(-2'147'483'000, -1'000), -2'147'483'648);
}

TEST(Numbers, ClampTakesCrossedEnds) {
    EXPECT_EQ(Clamp(-1, 0, 10), 0);
    // Below the lower end gives the lower end, everything else above the upper end gives that.
    EXPECT_EQ(Clamp(3, 5, 1), 5);
    // The lower end is tested first: 3 is below 5 and gives 5, while 7 is not below 5 but above 1,
    // which gives 1.
    EXPECT_EQ(Clamp(7, 5, 1), 1);
    EXPECT_EQ(Clamp01(std::nanf("")), 0);
    // Lerp limits the part to 1 and stops at 4; the unclamped one goes on to 2 + 2 * 1.5 = 5.
    EXPECT_EQ(Lerp(2, 4, 1.5f), 4);
    EXPECT_EQ(LerpUnclamped(2, 4, 1.5f), 5);
}

// Adding 360 to so small a negative number rounds to exactly 360 in a float, which is already
// outside the range and has to become 0.
TEST(Numbers, RepeatStaysBelowItsLength) { EXPECT_EQ(Repeat(-1e-9f, 360), 0); }

TEST(Curve, IsSmoothBetweenItsKeysAndConstantOutside) {
    Curve eased;
    EXPECT_EQ(eased.At(-1), 0);
    // The default curve eases from 0 to 1 as 3t² - 2t³: at 0.25 that is 0.1875 - 0.03125.
    EXPECT_NEAR(eased.At(0.25f), 0.15625f, 1e-6f);
    EXPECT_NEAR(eased.At(0.5f), 0.5f, 1e-6f);
    EXPECT_EQ(eased.At(2), 1);
    EXPECT_NEAR(Curve::Linear(1, 10, 3, 30).At(1.5f), 15, 1e-4f);
    // Two keys at one time are a jump.
    Curve jump({{1, 5, 0, 0}, {0, 0, 0, 0}, {1, 9, 0, 0}});
    EXPECT_LT(jump.At(0.999f), 5.01f);
    EXPECT_EQ(jump.At(1), 9);
    EXPECT_EQ(Curve(std::vector<Curve::Key>()).At(1), 0);
}

// Each call uses up exactly one number of the row, even Int(3, 3), which has only one possible
// answer. The fourth number is therefore the same after three quite different calls.
TEST(Random, SameSeedSameRowWhateverIsAsked) {
    Random::Seed(7);
    Random::Int(0, 100);
    Random::Float(-5, 5);
    Random::Int(3, 3);
    int fourth = Random::Int(0, 1'000'000);
    Random::Seed(7);
    for (int i = 0; i < 3; ++i) Random::Int(-2'147'483'647, 2'147'483'647);
    EXPECT_EQ(Random::Int(0, 1'000'000), fourth);
}

TEST(Random, ReachesAllOfTheRangeAndNothingElse) {
    RandomSource source(1);
    std::set<int> dice;
    float lowest = 1, highest = 0;
    for (int i = 0; i < 1000; ++i) {
        // The upper end is left out for whole numbers, so a die asks for 1 to 7.
        dice.insert(source.Int(1, 7));
        float part = source.Float(0, 1);
        lowest = std::min(lowest, part);
        highest = std::max(highest, part);
    }
    EXPECT_EQ(dice, (std::set<int>{1, 2, 3, 4, 5, 6}));
    EXPECT_TRUE(lowest >= 0 && lowest < 0.01f && highest > 0.99f && highest <= 1) << lowest << " " << highest;
    EXPECT_EQ(source.Int(5, 5), 5);
    // An empty or crossed range gives its lower end.
    EXPECT_EQ(source.Int(5, 2), 5);
    // The width of this range does not fit into an int, so it must not be computed as one.
    int wide = source.Int(-2'147'483'648, 2'147'483'647);
    EXPECT_LT(wide, 2'147'483'647);
}

TEST(Version, ComparesNumberByNumber) {
    // A missing part ranks below a 0, so 1.2 comes before 1.2.0, and 10 counts as more than 2
    // although its text would sort earlier.
    const char* ascending[] = {"0.9", "1.2", "1.2.0", "1.2.0.0", "1.2.3", "1.10"};
    for (std::size_t i = 1; i < std::size(ascending); ++i)
        EXPECT_LT(Version::Parse(ascending[i - 1]), Version::Parse(ascending[i])) << ascending[i];
    for (const char* text : ascending) EXPECT_EQ(Version::Parse(text)->ToString(), text);
    // A version has two to four parts, each of plain digits and small enough for its number type;
    // no spaces are allowed.
    for (const char* text : {"", "1", "1.", "1..2", "1.2.3.4.5", "1.-2", "1.2 ", "a.b", "1.99999999999"})
        EXPECT_FALSE(Version::Parse(text)) << text;
}

// The expected results are fixed, so a change to the algorithm that shifts them fails here. Their
// top bit is set, which makes them negative as signed numbers.
TEST(StableHash, NeverChanges) {
    EXPECT_EQ(StableHash(""), 0);
    EXPECT_EQ(StableHash("a"), static_cast<std::int32_t>(0xe40c292c));
    EXPECT_EQ(StableHash("foobar"), static_cast<std::int32_t>(0xbf9cf968));
}

}  // namespace
}  // namespace engine
