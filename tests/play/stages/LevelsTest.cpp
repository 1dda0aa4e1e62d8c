#include "play/stages/LevelPlayTest.h"

#include <fstream>
#include <regex>
#include <set>

namespace game {
namespace {

/// The demo levels, and every scene with stages among the shipped levels and event levels.
std::vector<std::string> AllLevels() {
    std::set<std::string> levels{"DemoLevel", "DemoSorting", "DemoDate"};
    std::error_code missing;
    for (const char* folder : {"content/scenes/levels", "content/scenes/events"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder, missing)) {
            if (!file.is_regular_file()) continue;
            std::ifstream stream(file.path());
            const std::string text(std::istreambuf_iterator<char>(stream), {});
            if (text.find("Stage\"") != std::string::npos) levels.insert(file.path().stem());
        }
    }
    return {levels.begin(), levels.end()};
}

class LevelsTest : public LevelPlayTest, public testing::WithParamInterface<std::string> {
protected:
    LevelsTest() {
        isDevelopmentBuild = true;  // it logs items that are put together wrongly
        Restart();
    }
};

TEST_P(LevelsTest, FingersEarnThreeStars) {
    ASSERT_NO_FATAL_FAILURE(StartLevel(GetParam()));
    LevelPlayer player{.Pictures = "levels/" + GetParam()};
    player.PlayLevel();
    if (HasFatalFailure()) return player.Picture("stuck");
    EXPECT_THAT(player.Misplaced, testing::IsEmpty());
    EXPECT_EQ(Stars(), 3);
}
INSTANTIATE_TEST_SUITE_P(, LevelsTest, testing::ValuesIn(AllLevels()), [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
