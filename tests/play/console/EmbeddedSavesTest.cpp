/*
 * Checks that the console can swap the player's save for one shipped with the game, and also plays
 * a new game to produce such a save. Replacing or deleting a save stops the engine, so a test has
 * to restart before it can look at the result. A replaced save is kept as a backup file.
 */
#include "devconsole/game/EmbeddedSavesRepository.h"
#include "engine/assets/Resources.h"
#include "meta/city/screen/CityScreenBase.h"
#include "play/console/ConsolePlayTest.h"
#include "play/home/StoryPlayer.h"
#include "support/ExportSave.h"

#include <filesystem>

namespace devconsole {
namespace {

using game::Currency;

class EmbeddedSavesTest : public ConsolePlayTest {
protected:
    // 4242 serves as a marker: finding it in the copied text later proves that this save is still
    // in place.
    static constexpr const char* OwnSave = R"({"LevelName": "Bathroom", "_currencies": [4242, 0, 0, 5]})";

    static void Do(const std::string& action) {
        OpenAt(Misc);
        Pick("Do", action);
        TapLabel("Do");
    }
};

TEST_F(EmbeddedSavesTest, EachReplacesTheSaveAndStartsTheGame) {
    const std::vector<std::string> paths = EmbeddedSavesRepository::GetAllLevels();
    ASSERT_FALSE(paths.empty());
    StartGame("{}", OwnSave);
    for (const std::string& path : paths) {
        SCOPED_TRACE(path);
        game::GameSaveData embedded;
        engine::LoadRecord(embedded, engine::ReadJson(engine::Resources::Load<engine::TextFile>(path)->Text()));
        // Changed in the running game just before the swap, so the backup must hold the latest
        // state and not the one from the start.
        Save().Set(Currency::Gems, 4321, "");
        // The menu shows what follows the last slash: Saves/InTheCity is listed as InTheCity.
        Do(path.substr(path.rfind('/') + 1));
        ASSERT_FALSE(engine::Engine::IsRunning());
        game::GameSaveData backup;
        engine::LoadRecord(backup, engine::ReadBinaryJson(engine::Files::ReadAll("gamesave.bak.json")));
        EXPECT_EQ(backup.Get(Currency::Gems), 4321);

        Restart();
        StartGame();
        EXPECT_GT(Save().CompletedLevelsCount(), 0);
        EXPECT_EQ(Save().CompletedLevelsCount(), embedded.CompletedLevelsCount());
        EXPECT_EQ(Save().Get(Currency::Gems), embedded.Get(Currency::Gems));
        EXPECT_EQ(Save().SpecialEvent != nullptr, embedded.SpecialEvent != nullptr) << "its event has expired";
        EXPECT_TRUE(Fingers::WaitUntil([] { return ui::UIScreenLayout::Count() > 0; }));
    }
}

TEST_F(EmbeddedSavesTest, ACorruptOrMissingOneChangesNothingAndDeletingStartsOver) {
    // The test writes into the content below, so it works on a copy.
    CopyContent();
    // Both kinds of line ending are accepted, and the blank line ends the list, so Saves/Unlisted
    // is left out.
    engine::Files::WriteText(content + "/texts/Saves/_EmbeddedSavesRepository.txt",
                             "Saves/Corrupt\r\nSaves/Missing\n\nSaves/Unlisted\n");
    engine::Files::WriteText(content + "/texts/Saves/Corrupt.json", R"({"LevelNumber": )");
    Restart();
    EXPECT_THAT(EmbeddedSavesRepository::GetAllLevels(), testing::ElementsAre("Saves/Corrupt", "Saves/Missing"));
    StartGame("{}", OwnSave);
    Do("Missing");
    Do("Corrupt");
    ASSERT_TRUE(engine::Engine::IsRunning());
    // One line for the two attempts together.
    EXPECT_EQ(std::exchange(logged, {}).size(), 1u);
    TapLabel("Copy current save");
    EXPECT_THAT(ConsoleUtils::Clipboard(), testing::HasSubstr("4242"));

    Do("Delete current save");
    EXPECT_FALSE(engine::Engine::IsRunning());
    EXPECT_FALSE(std::filesystem::exists(folder + "/gamesave.json"));
}

/// Plays a new game with the shipped settings, and leaves saves for the console to embed in build/saves/.
class EmbeddedSavesRecording : public home::StoryPlayer {
protected:
    EmbeddedSavesRecording() {
        display = engine::Display::Headless;
        Restart();
    }
    // Does nothing between levels, so it can be called at each check of PlayUntil.
    static void FinishRunningLevel() {
        if (!game::GameManager::Instance()->IsLevelRunning()) return;
        game::FinishLevel();
        game::CloseResult();
    }
};

TEST_F(EmbeddedSavesRecording, ANewPlayerReachesTheCity) {
    StartGame();
    ASSERT_TRUE(PlayUntil([] {
        FinishRunningLevel();
        // A fatal failure ends the playing too; otherwise the loop would go on after a level that
        // couldn't be finished. The assertion below then stops the test before anything is
        // exported.
        return HasFatalFailure() || ui::UIScreenLayout::FindScreen<city::CityScreenBase>();
    })) << "stuck at "
        << CurrentStep() << " after " << Save().CompletedLevelsCount() << " levels";
    ASSERT_FALSE(HasFatalFailure());
    Wait(2);
    game::ExportSave("InTheCity");
}

}  // namespace
}  // namespace devconsole
