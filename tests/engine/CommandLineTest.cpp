/*
 * Parses argument lists and checks the resulting settings, or the message in Mistake when a list
 * is wrong; an empty Mistake means that the line was accepted.
 */
#include "engine/CommandLine.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

TEST(CommandLineTest, ReadsFlagsTextsAndNumbers) {
    const auto line = CommandLine::Parse(std::vector<std::string>{"--dev", "--data", "phone 2", "--frames", "30"});
    EXPECT_EQ(line.Mistake, "");
    EXPECT_TRUE(line.Development && !line.OffScreen);
    EXPECT_EQ(line.DataFolder, "phone 2");
    EXPECT_EQ(line.Frames, 30);
    EXPECT_EQ(line.Scene, "Main");
}

TEST(CommandLineTest, NamesTheFirstMistake) {
    // The texts are fragments of the full messages. The first case holds two mistakes, an unknown
    // option and a missing value, and the earlier one is named. An option standing where a value
    // belongs isn't taken as that value.
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"--fast", "--pack"}, "Unknown option \"--fast\""},
        {{"--dev", "Kitchen"}, "Unknown option \"Kitchen\""},
        {{"--pack"}, "--pack needs a value."},
        {{"--scene", "--dev"}, "--scene needs a value."},
        {{"--frames", "3x"}, "positive whole number"},
        {{"--frames", "-3"}, "positive whole number"},
        {{"--frames", "99999999999"}, "positive whole number"},
        {{"--cloud", "shared"}, "goes with --dev"},
        {{"--commit", "4f0c2a"}, "go with --pack"},
    };
    for (const auto& [arguments, mistake] : cases)
        EXPECT_THAT(CommandLine::Parse(arguments).Mistake, testing::HasSubstr(mistake));
}

}  // namespace
}  // namespace engine
