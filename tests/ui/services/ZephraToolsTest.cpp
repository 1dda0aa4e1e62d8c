/*
 * Checks what AddZephraTools leaves in place once the host has run: a service the game bound
 * itself is kept, and sound and vibration follow the save data if there is any. Both tests
 * register everything on the builder first and look at the service instances only after Run().
 */
#include "ui/services/ZephraTools.h"

#include "framework/device/AdsService.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/PreferencesStore.h"
#include "framework/storage/StorageService.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "support/ProgramTest.h"

namespace ui {
namespace {

// Offers no adverts and drops every callback unused. The test needs only its address, to tell it
// from the default service.
struct NoAds : framework::IAdsService {
    bool IsInterstitialAvailable(const std::string&) override { return false; }
    void ShowInterstitial(const std::string&, Callback) override {}
    bool IsRewardedVideoAvailable(const std::string&) override { return false; }
    void ShowRewardedVideo(const std::string&, Callback) override {}
    void ShowBanner() override {}
    void HideBanner() override {}
};
struct Save : framework::ZephraGameSaveData {};

using ZephraToolsTest = ProgramTest;

TEST_F(ZephraToolsTest, KeepsWhatTheGameBroughtItself) {
    auto own = std::make_shared<NoAds>();
    framework::AppHostBuilder builder;
    // The action holds its own shared pointer to the service and binds it when the host runs,
    // ahead of the tools added below.
    builder.AddConfigureAction("own", [own] {
        framework::AppHost::Services().CreateService(own).ExclusivelyBindTo<framework::IAdsService>().AsSingleton();
    });
    AddZephraTools(builder);
    builder.Run();
    // Comparing addresses proves that this very object is in use, not merely one of the same type.
    EXPECT_EQ(framework::AdsService::Instance(), own.get());
    EXPECT_FALSE(framework::HapticService::Instance().IsEnabled()) << "without a save nobody has switched it on";
    EXPECT_FALSE(framework::AudioService::Instance().MuteSfx());
}

TEST_F(ZephraToolsTest, SetsSoundAndVibrationAsTheyWereLeft) {
    auto save = std::make_shared<Save>();
    save->MuteSfx = true;
    auto provider = std::make_shared<framework::ZephraGameSaveData::Provider>(
        std::make_unique<framework::PreferencesStore>("unused"), [save] { return save; });
    // The data and the provider are both set before Run(), so the saved choices are there when the
    // tools start.
    provider->SetData(save);
    framework::ZephraGameSaveData::SetDataProvider(provider);
    framework::AppHostBuilder builder;
    AddZephraTools(builder);
    builder.Run();
    EXPECT_TRUE(framework::AudioService::Instance().MuteSfx());
    // Only the effects were muted, so music staying on shows that the two settings are applied
    // separately.
    EXPECT_FALSE(framework::AudioService::Instance().MuteMusic());
    // The test never switches vibration on: a save with its defaults is enough, whereas without a
    // save it stays off.
    EXPECT_TRUE(framework::HapticService::Instance().IsEnabled());
}

}  // namespace
}  // namespace ui
