/*
 * Plays a small made-up game on the real interface library, with its own home, windows and scenes,
 * in three languages and on two screen heights. The windows share the behaviour of Window, and
 * TourHome opens them and hands their answers on. Currencies live in the save, whose change event
 * moves the HUD. TourTest starts the engine and services and then walks the same round three
 * times. The steps of a round depend on each other: energy won in one is spent in the next, and
 * the last one changes the language.
 */
#include "engine/assets/Content.h"
#include "engine/assets/MemoryContent.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Types.h"
#include "engine/render/Drawing.h"
#include "engine/text/Culture.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/Currency.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/language/LanguageSelectionController.h"
#include "game/core/language/LocalizationServiceHandler.h"
#include "play/Fingers.h"
#include "play/GameTexts.h"
#include "support/TempFolder.h"
#include "ui/alerts/AlertsService.h"
#include "ui/animation/Confetti.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/CurrencyButtonModule.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"
#include "ui/controls/scrolling/CameraScrollArea.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/controls/values/UINumberValue.h"
#include "ui/screens/HudManager.h"
#include "ui/screens/UIScreen.h"
#include "ui/services/ZephraTools.h"

#include <gmock/gmock.h>

#include <filesystem>

/// Stand-ins for the game's screens, as simple as they can be. Their scenes lie in tests/play/tour.
namespace tour {

using engine::Ref;
using game::Currency;

// A negative amount spends, as PlayLevel does with -1 energy.
static void Earn(Currency currency, int amount) { game::GameSaveData::Instance()->Change(currency, amount, "tour"); }

/// Bounces in, and leaves by its button or the phone's.
template <class TScreen, class TParameters = ui::Nothing, class TResult = ui::Nothing>
class Window : public ui::UIScreen<TScreen, TParameters, TResult> {
    using Screen = ui::UIScreen<TScreen, TParameters, TResult>;

public:
    // Only the first call counts, so a second tap or the back button during the quarter second of
    // leaving does nothing. The base class closes the screen once the window has bounced out.
    void Close() override {
        if (std::exchange(_isLeaving, true)) return;
        this->ClosingStarted();
        engine::Tweens::Fade(*_shade, 0, 0.25f);
        ui::TweenExtensions::HideBounce(*_window, 0.25f).Fade.OnComplete(this, [this] { Screen::Close(); });
    }
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override {
        args.Hold();
        Close();
    }

protected:
    // Derived windows fill in their contents first and call this last, so the window is complete
    // when it begins to move.
    void OnLoaded() override {
        _closeButton->Clicked.Add(this, [this] { Close(); });
        // The alpha set in the scene is read as the goal before From puts the shade to 0, so each
        // window can have its own darkness.
        engine::Tweens::Fade(*_shade, _shade->Alpha(), 0.25f).From(0);
        ui::TweenExtensions::ShowBounce(*_window, 0.4f, 1.05f);
        Screen::OnLoaded();
    }

private:
    Ref<engine::CanvasGroup> _window;
    Ref<engine::Image> _shade;
    Ref<ui::ZephraButton> _closeButton;
    // Never set back: a window leaves once.
    bool _isLeaving = false;

    FIELDS(Window, _window, _shade, _closeButton)
};

struct TourSettings : Window<TourSettings> {
    void OnLoaded() override {
        Languages->Initialize(std::make_shared<game::LocalizationServiceHandler>());
        Window::OnLoaded();
    }
    Ref<game::LanguageSelectionController> Languages;
    FIELDS(TourSettings, Languages)
};
REGISTER_TYPE(TourSettings)

/// Offers a level, and answers whether it is played.
struct TourStart : Window<TourStart, int, bool> {
    // Parameters is the number of the level to show. The play button answers true, which is what
    // TourHome waits for.
    void OnLoaded() override {
        Number->SetValue(std::to_string(Parameters));
        Play->Clicked.Add(this, [this] { CloseWith(true); });
        Window::OnLoaded();
    }
    Ref<engine::Text> Number;
    Ref<ui::ZephraButton> Play;
    FIELDS(TourStart, Number, Play)
};
REGISTER_TYPE(TourStart)

/// A video gives back some energy.
struct TourFail : Window<TourFail> {
    void OnLoaded() override {
        // Energy is given only for a video watched to the end of its condition, while the second
        // handler closes the window in either case.
        Video->AdImpressionCompleted.Add([](const auto& result) {
            if (result.IsWatched) Earn(Currency::Energy, 1);
        });
        Video->AdImpressionCompleted.Add(this, [this](const auto&) { Close(); });
        Window::OnLoaded();
    }
    Ref<ui::RewardedVideoButtonModule> Video;
    FIELDS(TourFail, Video)
};
REGISTER_TYPE(TourFail)

struct TourResult : Window<TourResult, int> {
    void OnLoaded() override {
        Gems->AnimateTo(Parameters, 0.8f);
        Confetti->Show();
        Window::OnLoaded();
    }
    Ref<ui::UIIntTextValue> Gems;
    Ref<ui::Confetti> Confetti;
    FIELDS(TourResult, Gems, Confetti)
};
REGISTER_TYPE(TourResult)

struct TourGifts : Window<TourGifts> {
    void OnLoaded() override {
        // Prices grow fourfold from one button to the next: 50, 200, 800. The tour relies on the
        // player affording the first but not the later ones.
        int price = 50;
        for (auto* gift : Carousel->Owner().AllBelow<ui::CurrencyButtonModule>()) {
            gift->Init(static_cast<int>(Currency::Gems), price);
            gift->NotEnough.Add([](int) { ui::AlertsService::Instance().ShowHint({}, "not_enough_money", 2); });
            price *= 4;
        }
        Window::OnLoaded();
    }
    // The grid has to be measured before the carousel can snap to its first cell.
    void Start() override {
        Carousel->UpdateGridDimensions();
        Carousel->SnapToCell({0, 0}, false);
    }
    Ref<ui::ScrollRectGridSnapping> Carousel;
    FIELDS(TourGifts, Carousel)
};
REGISTER_TYPE(TourGifts)

/// The map, from which everything else opens.
struct TourHome : ui::UIScreen<TourHome> {
    void OnLoaded() override {
        Settings->Clicked.Add(this, [] { TourSettings::Show(); });
        Gifts->Clicked.Add(this, [] { TourGifts::Show(); });
        // The level is always number 7. Closing the window without playing changes nothing.
        Play->Clicked.Add(this, [this] {
            TourStart::Show({.Parameters = 7, .Owner = this, .Closed = [this](bool plays) {
                                 if (plays) PlayLevel();
                             }});
        });
        UIScreen::OnLoaded();
    }
    // Without energy the player gets the video offer instead of a level. Otherwise one energy is
    // spent at once, and the level itself is skipped in favour of its result.
    void PlayLevel() {
        if (game::GameSaveData::Instance()->Get(Currency::Energy) == 0) return TourFail::Show();
        Earn(Currency::Energy, -1);
        // The gems are added when the result closes, not when it opens, so the amount stays the
        // same while the window counts up to 80.
        TourResult::Show({.Parameters = 80, .Closed = [] { Earn(Currency::Gems, 80); }, .ShowTransitShadow = true});
    }
    Ref<ui::ZephraButton> Play, Settings, Gifts;
    FIELDS(TourHome, Play, Settings, Gifts)
};
REGISTER_TYPE(TourHome)

using engine::Fingers;

class TourTest : public testing::Test {
protected:
    // The order matters: the log is watched from before the first scene, the scenes are added
    // before one is loaded, and the save is opened by StartServices before its change event gets a
    // listener.
    void SetUp() override {
        engine::Engine::Start({.Display = engine::Display::OffScreen, .PersistentFolder = folder.Path});
        engine::Drawing::DrawOnDemand();
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level != engine::LogLevel::Info) complaints.emplace_back(text);
        });
        AddScenes("tests/play/tour");
        engine::Content::LoadScene("TourMain");
        engine::Engine::Steps(3);
        StartServices();
        game::GameSaveData::Instance()->CurrencyChanged.Add([](int currency, int amount, int, const std::string&) {
            ui::HudManager::Instance()->GetCurrencyControl(currency).SetValueTo(amount, 0.5f);
        });
    }
    // The log is judged before the engine stops, so messages from stopping do not count.
    void TearDown() override {
        EXPECT_THAT(complaints, testing::IsEmpty());
        engine::Engine::Stop();
    }

    // Each file is stored under its path relative to the folder, so tests/play/tour/a/b becomes
    // a/b. The folder is itself relative, so the tests must run from the directory that contains
    // it.
    static void AddScenes(const std::string& folder) {
        std::map<std::string, std::string> files;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            if (file.is_regular_file())
                files[file.path().lexically_relative(folder)] =
                    engine::Files::ReadText(std::filesystem::absolute(file.path()).string());
        engine::MemoryContent::Add(std::move(files));
    }
    static void StartServices() {
        game::GameSaveData::Open();
        game::UseGameTexts();
        framework::AppHostBuilder builder;
        ui::AddZephraTools(builder);
        builder.Run();
        engine::Engine::Steps(3);
    }

    /// Of this language and step.
    void Picture(const std::string& name) {
        Fingers::Picture("tour/" + ui::LocalizationService::Instance().CurrentCulture().Name() + " " +
                         std::to_string(++step) + " " + name);
    }

    /// In long frames, which end as well.
    static void Wait(float seconds) { engine::Engine::Steps(engine::RoundToInt(seconds * 20), 0.05f); }
    // The path must exist, since the result of Find is used unchecked. The wait outlasts both the
    // 0.4 seconds of a window's entrance and the 0.25 of its exit.
    static void Tap(std::string_view path) {
        Fingers::Tap(*Fingers::Find(path));
        Wait(0.6f);
    }
    static int Amount(Currency currency) { return game::GameSaveData::Instance()->Get(currency); }

    void LookAround() {
        const auto& map = *engine::FindFirst<ui::CameraScrollArea>();
        Picture("home");
        // Spreading the fingers from 300 to 600 doubles the zoom, hence the 2 expected below. The
        // reverse pinch and drag at the end undo this for the steps that follow.
        Fingers::Pinch({540, 900}, 300, 600);
        Fingers::Drag({540, 700}, {640, 1100}, 0.2f, true);
        const engine::Vector3 released = map.FocusPoint();
        Wait(1);
        EXPECT_EQ(map.Zoom(), 2);
        EXPECT_GT(Distance(map.FocusPoint(), released), 0.5f) << "it glides on";
        Picture("nearer");
        Fingers::Pinch({540, 900}, 600, 300);
        Fingers::Drag({640, 1100}, {540, 700});
    }

    // Needs an energy of 0 on entry. The video brings it to 1, which PlayALevel spends, so the
    // next round begins with 0 again.
    void PlayWithoutEnergy() {
        Tap("Screen/Safe/Play");
        Picture("level");
        Tap("Panel/Play");
        ASSERT_TRUE(ui::UIScreenLayout::FindScreen<TourFail>());
        Wait(0.5f);
        Picture("no energy");
        Tap("Panel/Video");
        EXPECT_EQ(Amount(Currency::Energy), 1);
        // Only the home is left: the video must also have closed the window.
        EXPECT_EQ(ui::UIScreenLayout::Count(), 1);
    }

    void PlayALevel() {
        const int gems = Amount(Currency::Gems);
        Tap("Screen/Safe/Play");
        // Taps without the usual wait, because the picture has to catch the transition after
        // exactly 0.45 seconds.
        Fingers::Tap(*Fingers::Find("Panel/Play"));
        Wait(0.45f);
        Picture("dusk");
        Wait(1.8f);
        Picture("result");
        Tap("Panel/Next");
        Wait(0.5f);
        EXPECT_EQ(Amount(Currency::Gems), gems + 80);
    }

    // Gems go from 60 to 140 with the level won just before, and to 90 after the first gift. The
    // later rounds end at 120 and 150, always below the 200 that a second gift costs at least, so
    // buying it must fail each time.
    void LookAtGifts() {
        const int gems = Amount(Currency::Gems);
        Tap("Screen/Safe/Gifts");
        Tap("Week/Buy");
        EXPECT_EQ(Amount(Currency::Gems), gems - 50);
        Fingers::Drag({800, 900}, {200, 900}, 0.2f, true);
        Wait(0.6f);
        Tap("Month/Buy");
        EXPECT_EQ(Amount(Currency::Gems), gems - 50);
        Picture("gifts");
        // The hint about missing money lies on top, so the first press takes away the hint and the
        // second one the window.
        Fingers::Back();
        Wait(0.6f);
        EXPECT_TRUE(ui::UIScreenLayout::FindScreen<TourGifts>()) << "only the hint is gone";
        Fingers::Back();
        Wait(0.6f);
        EXPECT_FALSE(ui::UIScreenLayout::FindScreen<TourGifts>());
    }

    // Takes the title expected after the change, which shows that the open window is translated at
    // once. Numbering then restarts for the new language.
    void ChangeLanguage(const std::string& settings) {
        Tap("Screen/Safe/Settings");
        Picture("settings");
        Tap("Languages/Right");
        EXPECT_EQ(Fingers::Find("Panel/Title")->Get<engine::Text>()->Value(), settings);
        Tap("Panel/Close");
        step = 0;
    }

    // Holds the saves of this test alone. As a member it outlives the engine, which TearDown stops
    // before the fixture is destroyed.
    engine::TempFolder folder;
    std::vector<std::string> complaints;
    int step = 0;
};

TEST_F(TourTest, ThroughAllScreensInAllLanguages) {
    // Just enough for the first gift, and no energy, so the first attempt at a level has to fail.
    Earn(Currency::Gems, 60);
    TourHome::Show();
    Wait(1);
    // Each round names the title of the language after it, and the last one leads back to English.
    // The third also tries a taller screen, whose safe height is 2340 less 100, or 2240.
    const struct {
        int height;
        float notch;
        const char* nextSettings;  ///< their title in the next language
    } rounds[] = {{1920, 0, "НАСТРОЙКИ"}, {1920, 0, "الإعدادات"}, {2340, 100, "SETTINGS"}};
    for (const auto& [height, notch, nextSettings] : rounds) {
        engine::Screen::SetSize(1080, height, {0, 0, 1080, static_cast<float>(height) - notch});
        Wait(0.1f);
        LookAround();
        PlayWithoutEnergy();
        PlayALevel();
        LookAtGifts();
        ChangeLanguage(nextSettings);
    }
}

}  // namespace tour
