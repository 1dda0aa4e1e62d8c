/*
 * Runs the game's texts, alerts and a small settings panel in an off-screen engine, and goes
 * through three languages by tapping the selector's arrow. Each pass checks the panel's title,
 * takes pictures of the screen and of a message, and closes that message with a tap. Log messages
 * of any level but Info are gathered along the way, and a single one fails the test at the end.
 */
#include "engine/assets/SceneFile.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/text/Culture.h"
#include "engine/ui/Text.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/language/LanguageSelectionController.h"
#include "game/core/language/LocalizationServiceHandler.h"
#include "play/Fingers.h"
#include "play/GameTexts.h"
#include "support/ProgramTest.h"
#include "ui/alerts/AlertsService.h"
#include "ui/services/ZephraTools.h"

namespace game {
namespace {

using engine::Fingers;

// Only the text of settings_title_key is compared with an expected string; the other keys are
// there for the pictures.
constexpr std::string_view settingsScreen = R"([
    { "name": "Events", "EventSystem": {} },
    { "name": "Settings", "layer": "UI", "rect": {}, "Canvas": { "Mode": "Overlay" }, "CanvasScaler": {}, "CanvasRaycaster": {}, "children": [
        { "name": "Wall", "rect": "fill", "Image": { "Sprite": "frames/Backdrop" } },
        { "use": "ui/Panel", "rect": { "size": [920, 1000] }, "children": [
            { "use": "ui/text/Title", "rect": { "anchor": "top", "at": [0, -60], "size": [840, 100] }, "LocalizedTextModule": { "_key": "settings_title_key" } },
            { "use": "ui/text/Heading", "rect": { "anchor": "top", "at": [0, -220], "size": [800, 70] }, "Text": { "Alignment": "MiddleLeft" },
              "LocalizedTextModule": { "_key": "language_key" } },
            { "use": "ui/LanguageSelector", "rect": { "anchor": "top", "at": [0, -320], "size": [420, 130] } },
            { "use": "ui/text/Body", "rect": { "anchor": "top", "at": [0, -500], "size": [800, 200] }, "Text": { "Alignment": "UpperLeft" },
              "LocalizedTextModule": { "_key": "loading_hint1_key" } },
            { "use": "ui/GoButton", "rect": { "anchor": "bottom", "at": [0, 60], "size": [420, 140] }, "children": [
                { "name": "Top", "children": [{ "name": "Label", "LocalizedTextModule": { "_key": "close_key" } }] } ] } ] } ] }
])";

/// The player tries the languages on a small settings screen, and reads what the game has to say in each.
TEST(LanguagesTest, TheGameSpeaksAllOfThem) {
    engine::Engine::Start({.Display = engine::Display::OffScreen, .Width = 540, .Height = 960});
    std::vector<std::string> complaints;
    // Added before the sound, texts and services are loaded, so that their warnings count too. The
    // listener refers to the local list, which outlives the engine's Stop below.
    engine::Log::Message.Add([&](std::string_view text, std::string_view, engine::LogLevel level) {
        if (level != engine::LogLevel::Info) complaints.emplace_back(text);
    });
    engine::Clone(*engine::Resources::Load<engine::SceneObject>("Sound"));
    UseGameTexts();
    framework::AppHostBuilder builder;
    ui::AddZephraTools(builder);
    builder.Run();
    engine::Engine::Steps(3);

    engine::Scenes::Add("Settings", engine::MakeObjects(engine::ReadJson(settingsScreen), "settings"));
    engine::Engine::Steps(2);
    engine::FindFirst<LanguageSelectionController>()->Initialize(std::make_shared<LocalizationServiceHandler>());
    // The first title is expected before any tap, so the game has to start in English, and the
    // order here has to be the one in which the arrow goes through the languages.
    for (const char* title : {"SETTINGS", "НАСТРОЙКИ", "الإعدادات"}) {
        const std::string language = ui::LocalizationService::Instance().CurrentCulture().Name();
        EXPECT_EQ(Fingers::Find("Panel/Title")->Get<engine::Text>()->Value(), title);
        Fingers::Picture("Settings " + language);
        auto alert = ui::AlertsService::Instance().ShowMessage({}, "not_enough_stars");
        engine::Engine::Steps(6, 0.1f);
        Fingers::Picture("Message " + language);
        // 270 is half of the display's width of 540. The message has to be gone before the arrow
        // is tapped.
        Fingers::Tap({270, 100});
        engine::Engine::Steps(6, 0.1f);
        EXPECT_FALSE(alert);
        Fingers::Tap(*Fingers::Find("Languages/Right"));
        engine::Engine::Steps(6, 0.1f);
    }
    // The last pass has tapped the arrow as well, so this picture is in whatever language follows
    // Arabic.
    ui::AlertsService::Instance().ShowLoadingIndicator({}, "iap_please_wait");
    engine::Engine::Steps(6, 0.1f);
    Fingers::Picture("Waiting");
    EXPECT_THAT(complaints, testing::IsEmpty());
    engine::Engine::Stop();
}

}  // namespace
}  // namespace game
