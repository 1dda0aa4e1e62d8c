/*
 * Takes the first JSON example out of the room guide and plays it, so the guide can't drift from
 * the game.
 */
#include "engine/data/Files.h"
#include "play/stages/LevelPlayTest.h"

#include <filesystem>
#include <string>

namespace game {
namespace {

using GuidesTest = LevelPlayTest;

TEST_F(GuidesTest, TheFirstLevelOfTheGuideCanBePlayed) {
    const std::string guide = engine::Files::ReadText(std::filesystem::absolute("docs/rooms.md").string());
    const std::string fence = "```json";
    const std::size_t start = guide.find(fence) + fence.size();
    WithoutGraphics();
    // The length is the closing fence's position minus start, which leaves both fences out.
    AddScene("GuideExample", guide.substr(start, guide.find("```", start) - start));
    ASSERT_NO_FATAL_FAILURE(StartLevel("GuideExample"));
    LevelPlayer{}.PlayLevel();
    EXPECT_EQ(Stars(), 3);
}

}  // namespace
}  // namespace game
