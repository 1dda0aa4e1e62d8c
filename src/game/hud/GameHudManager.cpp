#include "game/hud/GameHudManager.h"

#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/feedbacks/Announcer.h"
#include "game/core/splash/SplashTransition.h"
#include "game/economy/StoreScreens.h"
#include "game/level/items/StuffBadges.h"
#include "ui/controls/CurrencyControl.h"
#include "ui/controls/UIShadow.h"

namespace game {

GameHudManager* GameHudManager::Instance() { return dynamic_cast<GameHudManager*>(ui::HudManager::Instance()); }

void GameHudManager::Awake() {
    HudManager::Awake();
    _completeButton->Clicked.Add(this, [this] { CompleteClicked(); });
    _hintButton->Clicked.Add(this, [this] { HintClicked(); });
    for (const Currency currency : {Currency::Gems, Currency::Tickets})
        GetCurrencyControl(static_cast<int>(currency))
            .Get<engine::Button>()
            ->Clicked.Add(&StorePrompts::ShowStoreScreen);
    HideAllUI();
    SetBackground(nullptr);
}

void GameHudManager::ShowTransitShadow(std::function<void()> callback, float delay) {
    _loadingSplash->Show(std::move(callback), delay, 0.2f);
}
void GameHudManager::HideTransitShadow(std::function<void()> callback, float delay) {
    _loadingSplash->Hide(std::move(callback), delay);
}

engine::Task<> GameHudManager::ShowTransitShadowAsync(engine::CancellationToken token) {
    auto isShown = std::make_shared<bool>(false);
    ShowTransitShadow([isShown] { *isShown = true; });
    co_await engine::WaitUntil([isShown] { return *isShown; }, token);
}
engine::Task<> GameHudManager::HideTransitShadowAsync(engine::CancellationToken token) {
    auto isHidden = std::make_shared<bool>(false);
    HideTransitShadow([isHidden] { *isHidden = true; });
    co_await engine::WaitUntil([isHidden] { return *isHidden; }, token);
}

void GameHudManager::SetResourcesVisible(bool visible) {
    if (_resources) _resources->SetActive(visible);
}
void GameHudManager::SetCurrency(Currency currency, int amount, float duration) {
    GetCurrencyControl(static_cast<int>(currency)).SetValueTo(amount, duration);
}
void GameHudManager::HideAllUI() { SetLevelControlsVisible(false); }
void GameHudManager::SetLevelControlsVisible(bool visible) { _levelControls->SetActive(visible); }
void GameHudManager::SetBackground(engine::Sprite* picture) {
    if (!_background) return;
    _background->SetSprite(picture);
    _background->Owner().SetActive(picture != nullptr);
}

REGISTER_TYPE(GameHudManager)

}  // namespace game
