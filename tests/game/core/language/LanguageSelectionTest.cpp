/*
 * Checks that the language row walks round the languages it can show, that the choice outlives a
 * restart, and that the row can be switched off. Open plays the start of the program and may be
 * called again to stand for the next run, reading what SaveAll stored. Clicks go through the real
 * buttons, and the service tells which culture they led to.
 */
#include "game/core/language/LanguageSelectionController.h"

#include "engine/assets/Resources.h"
#include "engine/text/Culture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/storage/StorageService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/language/LocalizationServiceHandler.h"
#include "support/ProgramTest.h"
#include "ui/localization/InMemoryLocalizationProvider.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

using engine::Culture;
using testing::IsEmpty;

class LanguageSelectionTest : public ProgramTest {
protected:
    /// The program begins, and the player opens the settings.
    void Open() {
        Start();
        GameSaveData::Open();
        // Storage runs before the localization service, so that the saved choice is there when the
        // config is modified.
        framework::StorageService::Instance().Run();
        auto texts = std::make_shared<ui::InMemoryLocalizationProvider>();
        for (const char* culture : {"en-US", "de-DE", "ru-RU", "ar"}) texts->AddCulture(*Culture::Find(culture));
        auto& config = *new ui::LocalizationServiceConfig;
        config.LocalizationProvider = texts;
        // Only the starting point: the handler may put the saved culture in its place through the
        // callback below, before the service runs.
        config.CurrentCulture = Culture::Find("en-US");
        handler = std::make_shared<LocalizationServiceHandler>();
        Service().SetConfig(&config, [this](auto& late) { handler->ModifyLocalizationServiceConfigIfNeeded(late); });
        Service().Run();

        engine::SceneObject& canvas = engine::SceneObject::New("Canvas");
        canvas.Add<engine::RectTransform>();
        canvas.Add<engine::Canvas>();
        selector = &engine::Clone(*engine::Resources::Load<engine::SceneObject>("ui/LanguageSelector"), &canvas);
        selector->Get<LanguageSelectionController>()->Initialize(handler);
    }
    void Click(const char* button) {
        selector->GetTransform().FindPath(button)->Owner().Get<engine::Button>()->Clicked();
        // Gives the row time to finish its slide, so that positions can be compared afterwards.
        engine::Engine::Steps(25);
    }
    static ui::LocalizationService& Service() { return ui::LocalizationService::Instance(); }
    static std::string Current() { return Service().CurrentCulture().Name(); }

    std::shared_ptr<LocalizationServiceHandler> handler;
    engine::SceneObject* selector;
};

TEST_F(LanguageSelectionTest, TheRowTurnsRoundAndTheChoiceStays) {
    Open();
    // Starting from English, three clicks to the right come back to it: German has a culture here
    // but is passed over.
    for (const char* next : {"ru-RU", "ar", "en-US"}) {
        Click("Right");
        EXPECT_EQ(Current(), next) << "German has no picture";
    }
    Click("Left");
    EXPECT_EQ(Current(), "ar");
    // Kept to show that after a restart the row stands in the same place for Arabic, however it
    // was reached.
    const float atArabic = selector->GetTransform().FindPath("View/Row")->LocalPosition().x;
    // Replaces the data under the running handler. The next click must write into the new data, or
    // the choice would be missing from what is stored.
    GameSaveData::Instance()->LocalizationServiceData = {};  // a save from the cloud
    Click("Left");
    framework::StorageService::Instance().SaveAll();

    Open();
    EXPECT_EQ(Current(), "ru-RU");
    Click("Right");
    EXPECT_EQ(Current(), "ar");
    EXPECT_FLOAT_EQ(selector->GetTransform().FindPath("View/Row")->LocalPosition().x, atArabic);
    EXPECT_THAT(logged, IsEmpty());

    GameSettings::Instance().LocalizationServiceSettings.IsCurrentCultureSwitchAvailable = false;
    // Initialized again because the setting has changed since the last time; the row then hides
    // itself.
    selector->Get<LanguageSelectionController>()->Initialize(handler);
    EXPECT_FALSE(selector->IsActive());
    ui::LocalizationServiceConfig config;
    handler->ModifyLocalizationServiceConfigIfNeeded(config);
    // With switching off, the handler leaves the culture unset even though a choice has been
    // saved.
    EXPECT_EQ(config.CurrentCulture, nullptr);
}

}  // namespace
}  // namespace game
