/*
 * Builds small prompt scenes from JSON and drives them through the desktop engine with taps and
 * the back key. Each test adds a scene, acts on it and then checks what is still on screen and
 * which platform calls the phone log has recorded.
 */
#include "engine/assets/SceneFile.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/PhoneLog.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/ads/RateAppScreenBase.h"

namespace game {
namespace {

class TestRateScreen final : public RateAppScreenBase<TestRateScreen> {
    void Start() override { ShowCloseButtonAfterDelay(1); }
};
REGISTER_TYPE(TestRateScreen)

class PublisherPromptsTest : public EconomyTest {
protected:
    static void Add(std::string_view scene) {
        engine::Scenes::Add("Prompt", engine::MakeObjects(engine::ReadJson(scene), "prompt"));
        Wait(0.3f);
    }
    static auto HasCall(const char* call) { return testing::Contains(testing::HasSubstr(call)); }
};

TEST_F(PublisherPromptsTest, ARatingPromptCannotBeLeftAtOnceAndLeadsToTheStorePage) {
    constexpr auto scene = R"([{ "use": "ui/Screen", "TestRateScreen": { "RateButton": "Rate", "CloseButton": "Later" },
        "children": [{ "use": "ui/Button", "name": "Rate" }, { "use": "ui/Button", "name": "Later" }] }])";
    Add(scene);
    // The first press comes about 0.3 seconds after opening, before the one second delay is over,
    // and must leave the screen open. The wait then passes the delay, and the second press closes
    // it.
    for (const int open : {1, 0}) {
        engine::Fingers::Back();
        Wait(1);
        EXPECT_EQ(ui::UIScreenLayout::Count(), open);
    }
    Add(scene);
    Press("Rate");
    EXPECT_THAT(engine::PhoneLog::Lines(), HasCall("market://details?id=com.dwellory.game"));
}

TEST_F(PublisherPromptsTest, ConsentCanBeRevokedOnceWhereGdprApplies) {
    constexpr auto scene = R"([{ "name": "Row", "rect": {}, "children": [
        { "use": "ui/Button", "RevokeGdprConsentButtonModule": { "ButtonHolder": "Row" } }] }])";
    Add(scene);
    EXPECT_FALSE(engine::Fingers::Find("Row"));
    // With the rule off the row was not to be found, so the same scene is added again under the
    // new setting.
    engine::DesktopPublisher::Current().ConsentRules = true;
    Add(scene);
    Press("Row/Button");
    EXPECT_FALSE(engine::Fingers::Find("Row"));
    EXPECT_THAT(engine::PhoneLog::Lines(), HasCall("RevokeConsent"));
}

}  // namespace
}  // namespace game
