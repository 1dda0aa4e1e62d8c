/*
 * Takes the game from start-up to the level or location that the save calls for, and switches
 * between level, home and city afterwards. Init sets up the services and then resumes;
 * LoadLocation leaves a level and chooses home or city. Failures fall back in steps: from a level
 * to a location, from the home to the city, and from the city to a message that offers another
 * try. A restart runs Deinit and then Init again, so Init has to bear repeating. IsSettled
 * combines the state flags to tell when a restart may begin.
 */
#include "game/core/flow/GameManager.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/ScopeExit.h"
#include "engine/data/Types.h"
#include "engine/maths/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/services/Publisher.h"
#include "engine/time/Clock.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/effects/FXManager.h"
#include "game/core/flow/Progression.h"
#include "game/core/language/LocalizationServiceHandler.h"
#include "game/core/splash/SplashTransition.h"
#include "game/core/start/LocalNotificationsHelper.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/gifts/GiftsScreen.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/pins/PinManager.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/level/items/input/GameplayInputActions.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "game/level/stages/dating/DatingProgressBar.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/screen/MainCityScreen.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/screen/HomeScreen.h"
#include "ui/alerts/AlertsService.h"
#include "ui/screens/UICamera.h"
#include "ui/screens/UIScreenLayout.h"

#include <algorithm>

namespace game {

using engine::CancellationToken;
using engine::Task;

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

GameHudManager& GameManager::HudManager() const { return *_hudManager; }
TutorialController& GameManager::TutorialController() const { return *_tutorialController; }
FXManager& GameManager::FXManager() const { return *_fxManager; }
PinManager& GameManager::PinManager() const { return *_pinManager; }
EmojiManager& GameManager::EmojiManager() const { return *_emojiManager; }
EnergyController& GameManager::EnergyController() const { return *_energyController; }
events::SpecialEventsController& GameManager::SpecialEventsController() const { return *_specialEventsController; }

void GameManager::AttachLocalizationServiceHandler(std::shared_ptr<game::LocalizationServiceHandler> handler) {
    _languages = std::move(handler);
}

// Start-up.

Task<> GameManager::Init(CancellationToken token) {
    // A restart keeps the input object of the first run.
    if (!_input) _input = std::make_unique<GameInputActions>();
    _input->Set.Enable();
    _input->Player.Disable();
    SetDefaultLightEnabled(true);
    engine::Random::Seed(engine::Clock::LocalNow().Millisecond());
    SubscriptionHandler::Instance()->Init();

    GameSaveData& save = *GameSaveData::Instance();
    GameSettings& settings = GameSettings::Instance();
    // Init runs again on a restart. Without the removal the handler would be added twice and would
    // report each change twice. It is added before the starting amounts are set, so that it can
    // hear of those too.
    save.CurrencyChanged.Remove(this, &GameManager::OnCurrencyChanged);
    save.CurrencyChanged.Add(this, &GameManager::OnCurrencyChanged);
    if (save.NeedsStartingAmounts()) {
        save.Set(Currency::Gems, settings.StartingMoney, "starting_money");
        save.Set(Currency::Stars, settings.StartingStars, "starting_stars");
    }
    settings.InitializeLevelDictionaries();
    city::CharactersLibrary::Instance().BuildRuntimeCache();
    ItemsLibrary::Instance().Initialize(token);
    InitHud();
    EnergyController().Initialize();
    SpecialEventsController().Initialize();
    home::HomeUtils::MigrateHome1ProgressToHome2IfNeeded();

    // Stays set until ResumeAsync ends, which may be long after Init has returned if the gifts
    // screen comes first.
    _isResuming = true;
    // The game may have been closed between the end of a level and the next place.
    if (save.LevelIsPaid && !save.LevelStartsAgain) {
        // Done before resuming, because ResumeAsync looks up the save's level name to decide what
        // to load.
        Progression::MakeGiftProgressionStep();
        Progression::MoveToNextLevel();
    }
    // With gifts to give, Init doesn't wait: the screen's callback resumes the game later as a
    // task of its own. One box passes false as the first argument, two or more pass true.
    if (save.FreeGiftBoxes > 0 && GiftsScreen::IsAvailable())
        ShowGiftsScreen(save.FreeGiftBoxes > 1, nullptr,
                        [this] { Run(ResumeAsync(engine::CancellationSource::Global().Token())); });
    else
        co_await ResumeAsync(token);
    _isInited = true;
}

Task<> GameManager::ResumeAsync(CancellationToken token) {
    // Clears the flag on success, failure and cancellation alike; if it stayed set, IsSettled
    // would never be true again and a restart would wait forever.
    const engine::ScopeExit done([this] { _isResuming = false; });
    if (HasUncompletedLevel()) {
        HudManager().HideAllUI();
        try {
            co_await LoadLevelAsync(token);
            co_return;
        } catch (const engine::Cancelled&) {
            // Passed on, so that a cancelled start isn't taken for a broken level and doesn't go
            // on to open a location.
            throw;
        } catch (...) {
            // A level that fails to load must not keep the player out of the game.
            engine::ReportException("going on with level '" + GameSaveData::Instance()->LevelName + "'");
        }
    }
    // A finished level that can't start again counts all the same.
    if (GameSaveData::Instance()->LevelIsPaid) Progression::MoveToNextLevel();
    // Reached when there is no level to resume or when its load has failed. It has to stand
    // outside the handler above, where C++ doesn't allow co_await.
    co_await ShowLocationAsync(token);
}

void GameManager::InitHud() {
    const GameSaveData& save = *GameSaveData::Instance();
    if (!_isInited) {
        HudManager().Init();
        HudManager().DatingProgressBar().Initialize();
        // SetUiVisible hides the UI by setting the mask to 0 and needs this value to bring it
        // back. It is read only at the first Init, since a restart with the UI hidden would store
        // 0.
        _uiCullingMask = UiCamera().CullingMask;
    }
    // Hidden only for a player with no stars and no completed levels; a single one of either shows
    // the resources.
    HudManager().SetResourcesVisible(save.Get(Currency::Stars) > 0 || save.CompletedLevelsCount() > 0);
    ShowCurrencies();
    HudManager().DatingProgressBar().SetHearts(save.GetCompletedLevelsCount(LevelType::Dating));
    TutorialController().GameCamera = engine::Camera::Main();
}

void GameManager::ShowCurrencies() {
    for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets})
        HudManager().SetCurrency(currency, GameSaveData::Instance()->Get(currency));
}

void GameManager::OnCurrencyChanged(int currency, int total, int difference, const std::string& placement) {
    AnalyticsHelper::OnCurrencyChanged(currency, total, difference, placement);
}

// Turns the callback of LoadLocation into something to await. The callback is handed on through
// the fallbacks, so the wait also spans a failed home or city and the player's further tries.
Task<> GameManager::ShowLocationAsync(CancellationToken token) {
    // Shared with the callback, which may still come after a cancellation has ended this
    // coroutine.
    auto isShown = std::make_shared<bool>(false);
    LoadLocation(true, {}, [isShown] { *isShown = true; });
    co_await engine::WaitUntil([isShown] { return *isShown; }, token);
}

// The level must have settings and its scene must already be on the device. Otherwise ResumeAsync
// opens a location instead of starting a download.
bool GameManager::HasUncompletedLevel() const {
    const auto level = GameSettings::Instance().GetLevelSettings(GameSaveData::Instance()->LevelName);
    return level && AddressableSceneHandle(level->Scene()).IsDownloaded();
}

// Clears away screens, scenes and level state, so that Init can build the game anew. The Main
// scene stays loaded.
Task<> GameManager::Deinit(CancellationToken token) {
    SpecialEventsController().Deinit();
    for (ui::BaseUIScreen* screen : ui::UIScreenLayout::Screens()) ui::UIScreenLayout::RemoveScreen(*screen);
    // The index moves only past Main, because an unloaded scene leaves the list and the next one
    // takes its place. With Main, A and B, index 1 is first A and then B.
    for (int i = 0; i < engine::Scenes::Count();) {
        engine::Scene& scene = engine::Scenes::At(i);
        if (scene.Name() == "Main") {
            ++i;
            continue;
        }
        auto isUnloaded = std::make_shared<bool>(false);
        engine::Scenes::Unload(scene, [isUnloaded] { *isUnloaded = true; });
        // The scene must be gone before the loop looks again, or the same index would give the
        // same scene a second time.
        co_await engine::WaitUntil([isUnloaded] { return *isUnloaded; }, token);
    }
    // These belong to the scenes just unloaded and must not be used after them.
    _levelSceneHandle = nullptr;
    _currentLevel = nullptr;
    _isLevelRunning = false;
}

// LoadLocation clears _isLevelRunning at once, while the level itself goes only later; a current
// level that isn't running is therefore one on its way in or out. _isInited is tested before the
// HUD is asked for its splash.
bool GameManager::IsSettled() const {
    const bool isLeavingLevel = Level::Current() && !_isLevelRunning;
    return _isInited && !_isResuming && !isLeavingLevel && !HudManager().LoadingSplash()->IsShown();
}

// The order matters: wait until nothing is loading, abandon the level, cover the screen, tear
// down, exchange the save, start again. The shadow is lifted only when Init has returned.
Task<> GameManager::ReapplyGameSaveAndRestartLevelAsync(CancellationToken token, std::function<void()> replaceSave) {
    // A load that ended after the restart would put its scene on top of the new game.
    co_await engine::WaitUntil([this] { return IsSettled(); }, token);
    if (Level* level = Level::Current()) level->Abandon();
    co_await HudManager().ShowTransitShadowAsync(token);
    TutorialController().HideAll();
    co_await Deinit(token);
    // Runs after the teardown, so the old scenes are gone when the save changes, and before the
    // new values are read below.
    if (replaceSave) replaceSave();
    const GameSaveData& save = *GameSaveData::Instance();
    if (save.VantorKitIsPremium) engine::Publisher::Current().SetPremium(true);
    if (save.HasRateAppImpressions()) engine::Publisher::Current().ShowRatingPopup(0);
    co_await Init(token);
    co_await HudManager().HideTransitShadowAsync(token);
}
void GameManager::ReapplyGameSaveAndRestartLevel(std::function<void()> callback) {
    // The callback is called after a failed restart as well as after a good one.
    Run(ReapplyGameSaveAndRestartLevelAsync(engine::CancellationSource::Global().Token()), std::move(callback));
}

void GameManager::OnApplicationPause(bool paused) {
    if (paused) LocalNotificationsHelper::OnEnterBackground();
}

// Lets a task run without anyone awaiting it. An error is logged, the callback is called whether
// or not the task failed, and after a failure a location is loaded without a transition. The
// callback comes before that recovery, so it can't count on a location being there.
void GameManager::Run(const Task<>& task, std::function<void()> callback) {
    (void)task.Then([this, callback = std::move(callback)](const Task<>& over) {
        if (over.IsFaulted()) engine::Log::Exception(over.Error());
        if (callback) callback();
        if (over.IsFaulted()) LoadLocation(false);
    });
}

// Locations: the home and the city.

/// Runs the task detached. `GameManager::Run` recovers by loading a location, which would never end for these.
static void OnFailure(const Task<>& task, std::function<void()> recover) {
    (void)task.Then([recover = std::move(recover)](const Task<>& over) {
        // Nothing is left to do after a success, as the task has called its own callbacks.
        if (!over.IsFaulted()) return;
        engine::Log::Exception(over.Error());
        recover();
    });
}

// The way to a location from anywhere in the game. `transitShown` is called once the old level is
// unloaded, `shown` once the location stands, just before the shadow lifts.
void GameManager::LoadLocation(bool showTransition, std::function<void()> transitShown, std::function<void()> shown) {
    // Cleared first, so that IsSettled holds a restart back while the level is being left.
    _isLevelRunning = false;
    TutorialController().HideAll();
    if (Level* level = Level::Current()) level->Abandon();
    // An event that has ended is kept for as long as its screen has a reward to show.
    if (!SpecialEventsController().NextOwedReward()) SpecialEventsController().ClearCachedSpecialEventIfNeeded();
    // Holds its own copies of the callbacks, since the shadow may call it after this method has
    // returned. Home or city is chosen only then, by the state at that moment.
    const auto change = [this, transitShown = std::move(transitShown), shown = std::move(shown)] {
        // An active event location wins over the home, because it is opened by way of the city.
        if (home::HomeScreen::ShouldGoToHome() && !SpecialEventsController().IsSpecialEventLocationActive())
            SwitchToHome(transitShown, shown);
        else
            SwitchToCity(transitShown, shown);
    };
    if (showTransition)
        HudManager().ShowTransitShadow(change);
    else
        change();
}

void GameManager::SwitchToHome(std::function<void()> transitShown, std::function<void()> shown) {
    // `shown` is copied, because either the home or its fallback has to call it. `transitShown`
    // goes to the first attempt only, so it can't be called twice.
    OnFailure(SwitchToHomeAsync(std::move(transitShown), shown), [this, shown] { SwitchToCity({}, shown); });
}

void GameManager::SwitchToCity(std::function<void()> transitShown, std::function<void()> shown) {
    // The city is the last fallback, so its failure leads to a question to the player instead of
    // another automatic attempt.
    OnFailure(SwitchToCityAsync(std::move(transitShown), shown), [this, shown] { Run(OfferAnotherTry(shown)); });
}

Task<> GameManager::SwitchToHomeAsync(std::function<void()> transitShown, std::function<void()> shown) {
    HudManager().HideAllUI();
    // The level goes before the home is loaded, and `transitShown` is called only when it is gone.
    co_await UnloadLevelAsync({});
    if (transitShown) transitShown();
    HudManager().SetBackground(nullptr);
    HudManager().SetSettingsButtonMode(SettingsMode::Settings);
    HudManager().SetEnergyVisible(true);
    SetDefaultLightEnabled(true);
    const auto onShown = [this, shown](home::HomeScreen&) {
        ShowOwedEventRewards();
        if (shown) shown();
        // Hidden last, so the rewards and the caller's work begin while the screen is still
        // covered.
        HudManager().HideTransitShadow({}, 0.1f);
    };
    // Failures arrive in two ways: the screen reports one through the last callback, and a thrown
    // one reaches OnFailure in SwitchToHome. Both lead to the city.
    home::HomeScreen::ShowCurrentHome([this] { OnHomeClosed(); }, onShown,
                                      [this, shown] {
                                          // The player can start levels from the city, too.
                                          SwitchToCity({}, shown);
                                      });
}

void GameManager::OnHomeClosed() {
    const std::shared_ptr<LevelSettings> next = NextMainLevel();
    if (next && !SpecialEventsController().IsSpecialEventLocationActive()) {
        // SwitchToLevel takes no level, so the choice has to be stored first.
        city::CityScreenBase::SetCurrentLevel(next, false);
        SwitchToLevel();
    } else {
        // An event's location is opening, or the last level is done and only the city has more to play.
        SwitchToCity({}, {});
    }
}

// Follows the same steps as the home, but with the event's background if there is one, the event
// indicator shown and the default light off.
Task<> GameManager::SwitchToCityAsync(std::function<void()> transitShown, std::function<void()> shown) {
    HudManager().HideAllUI();
    co_await UnloadLevelAsync({});
    if (transitShown) transitShown();
    HudManager().SetBackground(GetLocationBackground());
    HudManager().SetSettingsButtonMode(SettingsMode::Settings);
    HudManager().SetEnergyVisible(true);
    HudManager().SetSpecialEventIndicatorVisible(true);
    SetDefaultLightEnabled(false);
    // Taken once and captured, so LocationLoaded reports the place that was requested even if the
    // event's state changes during the load.
    const std::string name = GetLocationName();
    const auto onShown = [this, name, shown](city::CityScreenBase&) {
        SpecialEventsController().LocationLoaded(name);
        // The event's own screen presents its rewards as part of its progress animation.
        if (!SpecialEventsController().IsSpecialEventLocationActive()) ShowOwedEventRewards();
        if (shown) shown();
        HudManager().HideTransitShadow({}, 0.1f);
    };
    // A failure reported here and one thrown above both end in OfferAnotherTry.
    city::LocationSelector::LoadLocation(name, onShown, [this, shown] { Run(OfferAnotherTry(shown)); });
}

Task<> GameManager::OfferAnotherTry(std::function<void()> shown) {
    const auto message = ui::AlertsService::Instance().ShowMessage("This place can't be opened.\nTap to try again.",
                                                                   "location_failed_msg");
    // The handle turns false when the message is gone, which is what lets the next attempt start.
    co_await engine::WaitUntil([message] { return !message; }, engine::CancellationSource::Global().Token());
    // Chooses between home and city afresh, so the next try may lead elsewhere than the failed
    // one.
    LoadLocation(false, {}, std::move(shown));
}

// Uses the same test as GetLocationBackground, so that name and background belong to the same
// place.
std::string GameManager::GetLocationName() const {
    return SpecialEventsController().IsSpecialEventLocationActive() ? city::CityScreenBase::ScreenName
                                                                    : city::MainCityScreen::ScreenName;
}
engine::Sprite* GameManager::GetLocationBackground() const {
    const events::SpecialEventViewContent* content = SpecialEventsController().ActiveEventViewContent();
    // Null without an active event location, which leaves the city without a background sprite
    // from here.
    return content && SpecialEventsController().IsSpecialEventLocationActive() ? content->background.Get() : nullptr;
}

// A failed load is logged by Run, which then goes to a location.
void GameManager::SwitchToLevel() { Run(SwitchToLevelAsync()); }
Task<> GameManager::SwitchToLevelAsync() {
    SetDefaultLightEnabled(true);
    HudManager().SetBackground(nullptr);
    co_await LoadLevelAsync(engine::CancellationSource::Global().Token());
    // Lifted only after the load, so the player doesn't see the level being built.
    HudManager().HideTransitShadow({}, 0.1f);
}

std::shared_ptr<LevelSettings> GameManager::NextMainLevel() const {
    const auto& levels = GameSettings::Instance().MainLevels;
    // Takes the first match in list order. With A completed and B damaged, C is next. Skipping
    // damaged levels keeps OnHomeClosed from choosing one of them again; when nothing is left, the
    // result is null and the city opens.
    const auto next = std::ranges::find_if(levels, [this](const auto& level) {
        return !GameSaveData::Instance()->IsCompletedLevel(level->Id) && !_damagedLevels.contains(level->Id);
    });
    return next == levels.end() ? nullptr : *next;
}

// Light and UI visibility.

bool GameManager::DefaultLightEnabled() const { return _defaultLight && _defaultLight->Owner().IsActive(); }
void GameManager::SetDefaultLightEnabled(bool enabled) {
    if (_defaultLight) _defaultLight->Owner().SetActive(enabled);
}

engine::Camera& GameManager::UiCamera() const { return ui::UICamera::Instance()->Camera(); }
// The camera's mask is the only record of visibility, so there is no separate flag to keep in
// step.
bool GameManager::UiVisible() const { return UiCamera().CullingMask != 0; }
void GameManager::SetUiVisible(bool visible) {
    // Without a change there is no event, so listeners hear only of real switches.
    if (visible == UiVisible()) return;
    UiCamera().CullingMask = visible ? _uiCullingMask : 0;
    UiVisibilityChanged(visible);
}

REGISTER_TYPE(GameManager)

}  // namespace game
