#include "game/core/content/AddressableHelper.h"

#include "engine/assets/Content.h"
#include "engine/assets/Resources.h"
#include "engine/core/Errors.h"
#include "engine/images/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/PhoneLog.h"
#include "game/core/content/AddressableUtils.h"
#include "game/core/content/DownloadOperation.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "support/ContentServer.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

namespace game {
namespace {

using engine::CancellationSource;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// Writes down what it is told to show.
struct WordsOfAView : IProgressView {
    void ShowDescription(const std::string&, const std::string& key, bool) override { words.push_back(key); }
    void HideDescription() override { words.emplace_back(); }
    void ShowProgressBar(bool) override { words.emplace_back("bar"); }
    void HideProgressBar(bool) override { words.emplace_back("no bar"); }
    void SetProgress(float value) override { progress = value; }
    void ShowLoadingIndicator(bool) override { words.emplace_back("wheel"); }
    void HideLoadingIndicator(bool) override { words.emplace_back("no wheel"); }
    void ShowError(const std::string&, const std::string& key, bool) override { words.push_back(key); }
    void HideError(bool) override { words.emplace_back("no error"); }

    std::vector<std::string> words;
    float progress = 0;
};

/// The game as a phone has it. One of its levels is still on the server.
class AddressableHelperTest : public ProgramTest {
protected:
    AddressableHelperTest() {
        content = server.ProgramFolder();
        isDevelopmentBuild = true;
        Begin(server.Address());
    }
    void Begin(const std::string& address) {
        Start();
        engine::DesktopPublisher::Current().ContentAddressText = address;
        (void)AddressableHelper::Initialize({});
    }
    template <class T>
    static void Finish(const engine::Task<T>& task) {
        EXPECT_TRUE(engine::StepUntil([&] {
            engine::Engine::Step(0.1f);
            return task.IsOver();
        }));
    }

    engine::ContentServer server;
    const std::string level = "Kitchen";
};

TEST_F(AddressableHelperTest, TakesContentOnlyFromSafeAddresses) {
    struct {
        const char* address;
        bool isSafe, isSafeInDevelopment;
    } cases[] = {
        {"https://content.example/v1", true, true},
        {"http://content.example", false, false},
        {"http://127.0.0.1:8080", false, true},
        {"http://127.0.0.1:8080@content.example", false, false},
    };
    for (const auto& [address, isSafe, isSafeInDevelopment] : cases)
        for (const bool isDevelopment : {false, true}) {
            logged.clear();
            isDevelopmentBuild = isDevelopment;
            Begin(address);
            const bool isTaken = AddressableHelper::Endpoint() == address;
            EXPECT_EQ(isTaken, isDevelopment ? isSafeInDevelopment : isSafe) << address;
            EXPECT_EQ(logged.empty(), isTaken) << address;
        }
    logged.clear();
    Begin("");
    EXPECT_THAT(logged, IsEmpty()) << "the build's own address holds";
}

TEST_F(AddressableHelperTest, TheSplashGoesHoweverTheDownloadEnds) {
    engine::SceneObject& hud = engine::Clone(*engine::Resources::Load<engine::SceneObject>("GameHud"));
    const auto& cover = engine::Find<SplashTransitionBackground>(hud, "LoadingSplash/Pattern");
    const auto download = [&](const engine::CancellationToken& token) {
        engine::Task<bool> task = AddressableHelper::TryDownloadIfRequiredAsync(level, true, token);
        engine::Engine::Steps(3, 0.1f);
        return task;
    };

    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    EXPECT_FALSE(download({}).Result());
    EXPECT_FALSE(cover.IsEnabled()) << "it isn't even shown without a connection";
    engine::DesktopDevice::Current().Network = engine::Reachability::LocalNetwork;

    CancellationSource source;
    engine::Task<bool> task = download(source.Token());
    EXPECT_TRUE(cover.IsEnabled());
    source.Cancel();
    Finish(task);
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_FALSE(cover.IsEnabled());

    server.Spoil = [](const auto&, auto& answer) { answer = {.Status = 404}; };
    Finish(task = download({}));
    EXPECT_FALSE(task.Result());
    EXPECT_FALSE(cover.IsEnabled());
    EXPECT_EQ(server.RequestCount(), 3);

    server.Spoil = {};
    Finish(task = download({}));
    EXPECT_TRUE(task.Result());
    EXPECT_FALSE(cover.IsEnabled());
    EXPECT_TRUE(AddressableUtils::IsDownloaded(level));
}

TEST_F(AddressableHelperTest, InTheBackgroundNothingIsTriedWithoutAConnection) {
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    EXPECT_FALSE(AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(level, {}).Result());
    EXPECT_THAT(engine::PhoneLog::Lines(), IsEmpty());

    engine::DesktopDevice::Current().Network = engine::Reachability::CarrierData;
    engine::Task<bool> task =
        AddressableHelper::TryDownloadInBackgroundIfRequiredAsync(engine::AssetRef(level), "corner", {});
    Finish(task);
    EXPECT_TRUE(task.Result());
    EXPECT_THAT(engine::PhoneLog::Lines(), ElementsAre(HasSubstr(R"(\"target\":\"corner\")"), HasSubstr("completed")));
}

TEST_F(AddressableHelperTest, ASceneIsLoadedOnceAndLeftOnce) {
    auto scene = std::make_shared<AddressableSceneHandle>(level);
    EXPECT_TRUE(scene->ReleaseAsync(nullptr, {}).IsDone()) << "there is nothing to leave";
    for (int time = 0; time < 2; ++time) {
        Finish(AddressableHelper::LoadSceneAsync(scene, nullptr, {}));
        ASSERT_TRUE(scene->Scene());
        EXPECT_THROW(scene->LoadAsync(nullptr, {}).Result(), engine::InvalidOperation);
        Finish(scene->ReleaseAsync(nullptr, {}));
        EXPECT_FALSE(scene->Scene());
    }
    EXPECT_EQ(engine::PhoneLog::Lines().size(), 2) << "what is there is not downloaded again";
}

TEST_F(AddressableHelperTest, TheViewFollowsASceneThatHasToBeDownloaded) {
    WordsOfAView view;
    auto scene = std::make_shared<AddressableSceneHandle>(engine::AssetRef(level));
    for (const bool isThere : {false, true}) {
        view.words.clear();
        Finish(AddressableHelper::LoadSceneAsync(scene, &view, {}));
        if (isThere)
            EXPECT_THAT(view.words, IsEmpty());
        else
            EXPECT_THAT(view.words,
                        ElementsAre("downloading_key", "bar", "", "no bar", "loading_key", "wheel", "", "no wheel"));
        Finish(scene->ReleaseAsync(&view, {}));
    }
    EXPECT_THAT(view.words, ElementsAre("cleanup_key", "wheel", "", "no wheel"));
    EXPECT_EQ(view.progress, 1);
}

TEST_F(AddressableHelperTest, NothingIsNoKey) {
    EXPECT_THROW((void)AddressableUtils::IsDownloaded(""), engine::ArgumentNull);
    EXPECT_THROW((void)AddressableUtils::IsReachable(engine::AssetRef()), engine::ArgumentNull);
    EXPECT_THROW(AddressableSceneHandle(""), engine::ArgumentNull);
    EXPECT_THROW(DownloadOperation(nullptr, nullptr), engine::ArgumentNull);
    EXPECT_EQ(AddressableSceneHandle("Attic").ToString(),
              "AddressableSceneHandle AssetKey: 'Attic'; SceneName: 'Attic';");
}

TEST_F(AddressableHelperTest, ASceneThatIsOpenAlreadyCanOnlyBeLeft) {
    engine::Scenes::Add("Attic", {});
    engine::Engine::Step(0);
    PreloadedSceneHandle scene(*engine::Scenes::Find("Attic"));
    EXPECT_EQ(scene.SceneName(), "Attic");
    EXPECT_TRUE(scene.IsDownloaded());
    EXPECT_THROW(scene.LoadAsync(nullptr, {}).Result(), engine::NotImplemented);
    Finish(scene.ReleaseAsync(nullptr, {}));
    EXPECT_EQ(engine::Scenes::Find("Attic"), nullptr);
    EXPECT_TRUE(scene.ReleaseAsync(nullptr, {}).IsDone());
}

TEST_F(AddressableHelperTest, AnAssetThatCantBeLoadedIsNone) {
    engine::AssetRef picture("GameSettings");
    auto task = AddressableUtils::LoadAssetAsync<engine::Texture>(picture, {});
    Finish(task);
    EXPECT_FALSE(task.Result());
    EXPECT_THAT(logged, ElementsAre(HasSubstr("GameSettings")));
}

}  // namespace
}  // namespace game
