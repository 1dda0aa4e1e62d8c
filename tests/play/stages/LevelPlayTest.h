#pragma once

#include "engine/assets/ContentFiles.h"
#include "engine/services/desktop/PhoneLog.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/RoomProgressPanel.h"
#include "play/LevelPlayer.h"
#include "play/PlayTest.h"

#include <gmock/gmock.h>

#include <fstream>
#include <set>
#include <string>
#include <vector>

namespace game {

/// Starts the game inside one level. Nothing may be logged, unless the test takes it out of `logged`.
class LevelPlayTest : public PlayTest {
public:
    /// Every scene with stages among the shipped levels and event levels, and `others`.
    static std::vector<std::string> ShippedLevels(std::set<std::string> others = {}) {
        std::error_code missing;
        for (const char* folder : {"content/scenes/levels", "content/scenes/events"}) {
            for (const auto& file : std::filesystem::recursive_directory_iterator(folder, missing)) {
                if (!file.is_regular_file()) continue;
                std::ifstream stream(file.path());
                const std::string text(std::istreambuf_iterator<char>(stream), {});
                if (text.find("Stage\"") != std::string::npos) others.insert(file.path().stem());
            }
        }
        return {others.begin(), others.end()};
    }

protected:
    using Fingers = engine::Fingers;
    static constexpr const char* WithoutPacking = R"("_disablePackingStage": true, )";

    void TearDown() override {
        if (GameSaveData::Instance() && Save().IsCompletedLevel(_scene)) EXPECT_TRUE(Fingers::Sees("Result/Panel"));
        EXPECT_THAT(logged, testing::IsEmpty());
    }

    /// `settings` are further members of the remote config, each followed by a comma. Quality stars are on.
    void StartLevel(const std::string& scene, const std::string& settings = "") {
        _scene = scene;
        const std::string save = R"({"LevelName": ")" + scene + R"(", "_tutorials": {"SkipTrashButton": false}})";
        Enter(settings, save.c_str());
    }

    /// Starts the stage in which items are placed, with the furniture of that cell, 1 to 3.
    void StartFurnishedLevel(const std::string& scene, int cell) {
        WithoutGraphics();
        ASSERT_NO_FATAL_FAILURE(StartLevel(scene, WithoutPacking));
        Level& level = *Level::Current();
        while (!level.CurrentStage()->Get<AbstractRatedStage>()) {
            level.CurrentStage()->ForDebugConsole_TryToAutoComplete(cell - 1, false);
            level.SkipCurrentStage();
        }
        Fingers::Wait(2);
        LevelPlayer::CloseScreens();
    }

    /// The phone ends the game, and the player starts it again.
    void Resume(const std::string& settings = "") {
        engine::Engine::Pause(true);
        Restart();
        Enter(settings, nullptr);
    }

    /// A level that only this test has.
    void AddScene(const std::string& name, std::string json) {
        _ownScene = std::make_shared<OneFile>("scenes/" + name + ".json", std::move(json));
    }

    /// For tests that take no picture.
    void WithoutGraphics() {
        display = engine::Display::Headless;
        Restart();
    }

    template <class T>
    static T& Named(std::string_view name) {
        for (T* one : Level::Current()->Owner().AllBelow<T>(true))
            if (one->Owner().Name() == name) return *one;
        throw std::runtime_error("the level has no " + std::string(name));
    }
    static std::string_view StageName() { return Level::Current()->CurrentStage()->StageName(); }
    static float Progress() { return GameHudManager::Instance()->Progress().TargetProgress(); }
    static LevelData& Record() { return *Level::Current()->SaveData(); }

    /// How many calls to the phone's services contain the text.
    static auto Reported(std::string_view text) {
        return std::ranges::count_if(engine::PhoneLog::Lines(),
                                     [text](const std::string& line) { return line.find(text) != std::string::npos; });
    }

    /// The stars that the finished level has earned; 0 when it doesn't finish.
    int Stars() const {
        (void)Fingers::WaitUntil([this] { return Save().IsCompletedLevel(_scene); });
        return Save().GetLevelStars(_scene);
    }

private:
    struct OneFile final : engine::ContentSource {
        OneFile(std::string path, std::string text) : Path(std::move(path)), Text(std::move(text)) {}
        std::vector<std::string> Paths() const override { return {Path}; }
        std::optional<std::vector<std::uint8_t>> Read(const std::string&) const override {
            return std::vector<std::uint8_t>(Text.begin(), Text.end());
        }
        std::string Path, Text;
    };

    void Enter(const std::string& settings, const char* save) {
        const bool saysStars = settings.find("_enableQualityStars") != std::string::npos;
        engine::DesktopPublisher::Current().RemoteConfigText =
            "{" + settings + (saysStars ? "" : R"("_enableQualityStars": true,)") +
            R"("_enableFirstLevelReward": false, )" + R"("_mainLevels": [{"_id": ")" + _scene + R"("}]})";
        if (save) engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::ReadJson(save)));
        if (_ownScene) engine::ContentFiles::Add(_ownScene);
        engine::Content::LoadScene("Main");
        ASSERT_TRUE(WaitForStart());
        ASSERT_TRUE(Level::Current()) << _scene;
    }

    std::string _scene;
    std::shared_ptr<OneFile> _ownScene;
};

}  // namespace game
