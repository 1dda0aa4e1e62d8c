#include "game/hud/GameHudManager.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/services/Publisher.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/effects/EmojiManager.h"
#include "game/core/feedbacks/Announcer.h"
#include "game/core/flow/GameManager.h"
#include "game/core/splash/SplashTransition.h"
#include "game/economy/energy/EnergyCounter.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/pins/PinManager.h"
#include "game/hud/screens/SettingsScreen.h"
#include "game/level/items/hints/StuffBadges.h"
#include "game/level/stages/dating/DatingProgressBar.h"
#include "meta/events/offers/SpecialEventIcons.h"
#include "ui/animation/UIAnimationExtensions.h"
#include "ui/controls/images/UIShadow.h"
#include "ui/controls/values/CurrencyControl.h"

namespace game {

GameHudManager* GameHudManager::Instance() { return dynamic_cast<GameHudManager*>(ui::HudManager::Instance()); }

void GameHudManager::Awake() {
    HudManager::Awake();
    _completeButton->Clicked.Add(this, [this] {
        HideCompleteButton();
        CompleteClicked();
    });
    HideCompleteButton();
    _hintButton->Clicked.Add(this, [this] { HintClicked(); });
    for (const Currency currency : {Currency::Gems, Currency::Tickets})
        GetCurrencyControl(static_cast<int>(currency))
            .Get<engine::Button>()
            ->Clicked.Add(&GameManager::ShowStoreScreen);
    _settingButton->Clicked.Add([] { SettingsScreen::ShowOnce({.Parameters = {SettingsMode::Settings}}); });
    _pauseButton->Clicked.Add([] { SettingsScreen::ShowOnce({.Parameters = {SettingsMode::Pause}}); });
    SetSettingsButtonMode(SettingsMode::Settings);
    SetLevelControlsVisible(false);
    SetEnergyVisible(false);
    SetSpecialEventIndicatorVisible(false);
    SetSpecialEventProposalVisible(false);
    SetBackground(nullptr);
}

void GameHudManager::Init() {
    UpdateTicketsCounterState();
    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Add(this, [this](bool) { UpdateTicketsCounterState(); });
}

void GameHudManager::UpdateTicketsCounterState() {
    const GameSaveData* save = GameSaveData::Instance();
    GetCurrencyControl(static_cast<int>(Currency::Tickets))
        .Owner()
        .SetActive(save && save->Get(Currency::Tickets) > 0 && !IapServiceHelper::HasAnySubsciption() &&
                   engine::Publisher::Current().ArePurchasesEnabled());
}

DatingProgressBar& GameHudManager::DatingProgressBar() const { return *_datingProgressBar; }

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
    if (currency == Currency::Tickets) UpdateTicketsCounterState();
}

void GameHudManager::HideAllUI() {
    SetLevelControlsVisible(false);
    HideCompleteButton();
    SetSpecialEventProposalVisible(false);
    if (const GameManager* game = GameManager::Instance()) {
        game->PinManager().FreeAllPins();
        game->EmojiManager().FreeAllEmojies();
    }
}
void GameHudManager::SetLevelControlsVisible(bool visible) { _levelControls->SetActive(visible); }
void GameHudManager::ShowCompleteButton() {
    engine::SceneObject& button = _completeButton->Owner();
    if (button.IsActive()) return;
    button.SetActive(true);
    button.GetTransform().SetLocalScale(engine::Vector3::Zero);
    ui::UIAnimationExtensions::ShowTransform(button.GetTransform(), 0.5f);
}
void GameHudManager::HideCompleteButton() {
    engine::Tweens::Kill(_completeButton->GetTransform());
    _completeButton->Owner().SetActive(false);
}
void GameHudManager::SetSettingsButtonMode(SettingsMode mode) {
    _settingButton->Owner().SetActive(mode == SettingsMode::Settings);
    _pauseButton->Owner().SetActive(mode == SettingsMode::Pause);
}
void GameHudManager::SetEnergyVisible(bool visible) { _energyCounter->SetVisible(visible); }
void GameHudManager::SetSpecialEventIndicatorVisible(bool visible) { _specialEventIndicator->SetVisible(visible); }
void GameHudManager::SetSpecialEventProposalVisible(bool visible) { _specialEventProposal->SetVisible(visible); }
void GameHudManager::SetBackground(engine::Sprite* picture) {
    if (!_background) return;
    _background->SetSprite(picture);
    _background->Owner().SetActive(picture != nullptr);
}

REGISTER_TYPE(GameHudManager)

}  // namespace game
