#include "game/core/flow/GameManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/data/Types.h"
#include "engine/render/Light.h"
#include "engine/services/Publisher.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/LocalizationServiceHandler.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/SceneHandle.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/effects/FXManager.h"
#include "game/economy/IapServiceHelper.h"
#include "game/hud/GameHudManager.h"
#include "game/level/items/GameplayInputActions.h"
#include "game/level/stages/ItemsLibrary.h"
#include "meta/city/CityScreen.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/HomeScreen.h"
#include "ui/screens/UICamera.h"
#include "ui/screens/UIScreenLayout.h"

#include <algorithm>

namespace game {

using engine::CancellationToken;
using engine::Task;

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

GameHudManager& GameManager::Hud() const { return *_hudManager; }
FXManager& GameManager::FXManager() const { return *_fxManager; }
EmojiManager& GameManager::EmojiManager() const { return *_emojiManager; }

void GameManager::AttachLocalizationServiceHandler(std::shared_ptr<LocalizationServiceHandler> handler) {
    _languages = std::move(handler);
}

// ---- The start ------------------------------------------------------------------------------------------------------

Task<> GameManager::Init(CancellationToken token) {
    if (!_input) _input = std::make_unique<GameInputActions>();
    _input->Set.Enable();
    _input->Player.Disable();
    SetDefaultLightEnabled(true);
    engine::Random::Seed(engine::Clock::LocalNow().Millisecond());
    IapServiceHelper::FetchSubsciptions();

    GameSaveData& save = *GameSaveData::Instance();
    GameSettings& settings = GameSettings::Instance();
    save.CurrencyChanged.Remove(this, &GameManager::OnCurrencyChanged);
    save.CurrencyChanged.Add(this, &GameManager::OnCurrencyChanged);
    if (save.NeedsStartingAmounts()) {
        save.Set(Currency::Gems, settings.StartingMoney, "starting_money");
        save.Set(Currency::Stars, settings.StartingStars, "starting_stars");
    }
    Hud().SetResourcesVisible(save.Get(Currency::Stars) > 0);
    for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets})
        Hud().SetCurrency(currency, save.Get(currency));

    settings.InitializeLevelDictionaries();
    settings.UpdateLevelQueues();
    ItemsLibrary::Instance().Initialize(token);
    _uiCullingMask = ui::UICamera::Instance()->Camera().CullingMask;

    bool isInLevel = false;
    if (HasUncompletedLevel()) {
        Hud().HideAllUI();
        try {
            co_await LoadLevelAsync(token);
            isInLevel = true;
        } catch (const engine::Cancelled&) {
            throw;
        } catch (...) {
            // A level that can't be played any more must not keep the player out of all others.
            engine::ReportException("going on with level '" + save.LevelName + "'");
        }
    }
    if (!isInLevel) co_await ShowLocationAsync(token);
    _isInited = true;
}

void GameManager::OnCurrencyChanged(int currency, int total, int difference, const std::string& placement) {
    AnalyticsHelper::OnCurrencyChanged(currency, total, difference, placement);
}

Task<> GameManager::ShowLocationAsync(CancellationToken token) {
    auto isShown = std::make_shared<bool>(false);
    LoadLocation(true, {}, [isShown] { *isShown = true; });
    co_await engine::WaitUntil([isShown] { return *isShown; }, token);
}

bool GameManager::HasUncompletedLevel() const {
    const auto level = GameSettings::Instance().GetLevelSettings(GameSaveData::Instance()->LevelName);
    return level && AddressableSceneHandle(level->Scene()).IsDownloaded();
}

Task<> GameManager::Deinit(CancellationToken token) {
    for (ui::BaseUIScreen* screen : ui::UIScreenLayout::Screens()) ui::UIScreenLayout::RemoveScreen(*screen);
    for (int i = 0; i < engine::Scenes::Count();) {
        engine::Scene& scene = engine::Scenes::At(i);
        if (scene.Name() == "Main") {
            ++i;
            continue;
        }
        auto isUnloaded = std::make_shared<bool>(false);
        engine::Scenes::Unload(scene, [isUnloaded] { *isUnloaded = true; });
        co_await engine::WaitUntil([isUnloaded] { return *isUnloaded; }, token);
    }
    _levelSceneHandle = nullptr;
    _currentLevel = nullptr;
    _isLevelRunning = false;
}

Task<> GameManager::ReapplyGameSaveAndRestartLevelAsync(CancellationToken token) {
    // The first start may still wait for a download.
    co_await engine::WaitUntil([this] { return _isInited; }, token);
    const GameSaveData& save = *GameSaveData::Instance();
    if (save.VantorKitIsPremium) engine::Publisher::Current().SetPremium(true);
    if (save.HasRateAppImpressions()) engine::Publisher::Current().ShowRatingPopup(0);
    co_await Hud().ShowTransitShadowAsync(token);
    co_await Deinit(token);
    co_await Init(token);
    co_await Hud().HideTransitShadowAsync(token);
}
void GameManager::ReapplyGameSaveAndRestartLevel(std::function<void()> callback) {
    Run(ReapplyGameSaveAndRestartLevelAsync(engine::CancellationSource::Global().Token()), std::move(callback));
}

void GameManager::Run(const Task<>& task, std::function<void()> callback) {
    (void)task.Then([this, callback = std::move(callback)](const Task<>& over) {
        if (over.IsFaulted()) engine::Log::Exception(over.Error());
        if (callback) callback();
        if (over.IsFaulted()) LoadLocation(false);
    });
}

// ---- Places between the levels --------------------------------------------------------------------------------------

void GameManager::LoadLocation(bool showTransition, std::function<void()> transitShown, std::function<void()> shown) {
    _isLevelRunning = false;
    const auto change = [this, transitShown = std::move(transitShown), shown = std::move(shown)] {
        if (home::HomeScreen::ShouldGoToHome())
            (void)SwitchToHome(transitShown, shown);
        else
            (void)SwitchToCity(transitShown, shown);
    };
    if (showTransition)
        Hud().ShowTransitShadow(change);
    else
        change();
}

Task<> GameManager::SwitchToHome(std::function<void()> transitShown, std::function<void()> shown) {
    Hud().HideAllUI();
    co_await UnloadLevelAsync({});
    if (transitShown) transitShown();
    home::HomeScreen::ShowCurrentHome([this] { OnHomeClosed(); },
                                      [this, shown = std::move(shown)](home::HomeScreen&) {
                                          if (shown) shown();
                                          Hud().HideTransitShadow({}, 0.1f);
                                      });
}

void GameManager::OnHomeClosed() {
    if (const std::shared_ptr<LevelSettings> next = NextMainLevel()) {
        city::CityScreen::SetCurrentLevel(next, false);
        SwitchToLevel();
    } else {
        // The last level is behind the player. There is still something to do in the city.
        (void)SwitchToCity({}, {});
    }
}

Task<> GameManager::SwitchToCity(std::function<void()> transitShown, std::function<void()> shown) {
    Hud().HideAllUI();
    co_await UnloadLevelAsync({});
    if (transitShown) transitShown();
    Hud().SetBackground(nullptr);
    SetDefaultLightEnabled(false);
    const char* name =
        events::SpecialEventsController::IsSpecialEventLocationActive() ? "EventCityScreen" : "CityScreen";
    city::LocationSelector::LoadLocation(name, [this, shown = std::move(shown)](city::CityScreen&) {
        if (shown) shown();
        Hud().HideTransitShadow({}, 0.1f);
    });
}

void GameManager::SwitchToLevel() { Run(SwitchToLevelAsync()); }
Task<> GameManager::SwitchToLevelAsync() {
    SetDefaultLightEnabled(true);
    Hud().SetBackground(nullptr);
    co_await LoadLevelAsync(engine::CancellationSource::Global().Token());
    Hud().HideTransitShadow({}, 0.1f);
}

std::shared_ptr<LevelSettings> GameManager::NextMainLevel() const {
    const auto& levels = GameSettings::Instance().MainLevels;
    const auto next = std::ranges::find_if(levels, [this](const auto& level) {
        return !GameSaveData::Instance()->IsCompletedLevel(level->Id) && !_damagedLevels.contains(level->Id);
    });
    return next == levels.end() ? nullptr : *next;
}

// ---- What is seen ---------------------------------------------------------------------------------------------------

bool GameManager::DefaultLightEnabled() const { return _defaultLight && _defaultLight->Owner().IsActive(); }
void GameManager::SetDefaultLightEnabled(bool enabled) {
    if (_defaultLight) _defaultLight->Owner().SetActive(enabled);
}

bool GameManager::UiVisible() const { return ui::UICamera::Instance()->Camera().CullingMask != 0; }
void GameManager::SetUiVisible(bool visible) {
    if (visible == UiVisible()) return;
    ui::UICamera::Instance()->Camera().CullingMask = visible ? _uiCullingMask : 0;
    UiVisibleChanged(visible);
}

REGISTER_TYPE(GameManager)

}  // namespace game
