/*
 * Takes the cloud save controls on the console's Misc page through sign-in, upload, a check that
 * finds nothing newer and a check that fails. The test steps the engine itself while it waits for
 * tasks, and reads the state of the upload button to tell whether the controls are unlocked.
 */
#include "cloud/backend/NakamaService.h"
#include "cloud/data/GameSaveMetadata.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "engine/data/Records.h"
#include "engine/time/Clock.h"
#include "play/console/ConsolePlayTest.h"

namespace devconsole {
namespace {

using cloud::NakamaService;

class CloudWindowTest : public ConsolePlayTest {
protected:
    static bool IsUnlocked() { return Beside<ConsoleButton>("Upload save").InteractableInHierarchy(); }
    [[nodiscard]] static bool StepUntil(const std::function<bool()>& isTrue) {
        // Each look at the condition first steps the engine once, so that the awaited work can
        // move on.
        return engine::StepUntil([&] {
            engine::Engine::Steps(1);
            return isTrue();
        });
    }
    template <class T>
    static T Await(const engine::Task<T>& task) {
        EXPECT_TRUE(StepUntil([&] { return task.IsOver(); }));
        return task.Result();
    }
};

TEST_F(CloudWindowTest, ItFollowsTheSessionAndUnlocksAfterEveryOutcome) {
    StartGame(R"({"_cloudSaveSettings": {"_firstLaunchAction": 0}})", R"({"LevelName": "Bathroom"})");
    OpenAt(Misc);
    EXPECT_TRUE(FindLabel("No session"));
    EXPECT_FALSE(IsUnlocked());
    ASSERT_TRUE(Await(cloud::CloudSavesHelper::EnableCloudSavesAsync({})));
    // Leaves the window a little over a second to pick up the new session.
    Fingers::Wait(1.1f);
    EXPECT_TRUE(FindLabel("Ready"));
    EXPECT_TRUE(FindLabel(NakamaService::Instance().UserId().substr(0, 20) + "..."));

    TapLabel("Upload save");
    ASSERT_TRUE(StepUntil(IsUnlocked));
    // Asks the server itself, since an unlocked button doesn't prove that the save arrived.
    EXPECT_FALSE(Await(NakamaService::Instance().GetGameSaveHeadersAsync()).empty());

    TapLabel("Check cloud save");
    EXPECT_FALSE(Console().IsOpen());
    EXPECT_TRUE(StepUntil([] {
        return std::ranges::any_of(engine::FindAll<engine::Text>(), [](const engine::Text* text) {
            return text->Value() == "Local save is newer or equal to cloud save.";
        });
    }));
    EXPECT_THAT(logged, testing::IsEmpty());

    // A newer save whose version can't be read makes the check fail.
    const cloud::GameSaveMetadata broken{.CloudSaveTime = engine::Clock::UtcNow().AddSeconds(3600), .GameVersion = "?"};
    // Sent past the console straight to the service. An hour ahead, it counts as newer than the
    // local save.
    Await(NakamaService::Instance().UploadGameSave("{}", engine::WriteRecord(broken)));
    OpenAt(Misc);
    TapLabel("Check cloud save");
    ASSERT_TRUE(StepUntil([this] { return !logged.empty(); }));
    // The check has closed the console, so it is opened again to look at the button.
    OpenAt(Misc);
    EXPECT_TRUE(IsUnlocked());
}

}  // namespace
}  // namespace devconsole
