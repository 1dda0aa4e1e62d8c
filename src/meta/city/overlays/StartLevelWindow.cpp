/*
 * Fills and animates the card that offers an order, and decides whether it starts by the plain
 * button or the pay button. Show runs from hidden to interactable: it fills the texts, picks the
 * button, staggers the elements in, and unlocks input once the last one has grown. Hide locks
 * input again before the card shrinks. The tweens carry this window as their id, so Show, Hide and
 * OnDestroy can each stop what is still running.
 */
#include "meta/city/overlays/StartLevelWindow.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "meta/city/orders/Order.h"
#include "meta/city/overlays/PopInCard.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

#include <algorithm>

namespace city {

using game::GameSettings;

static constexpr const char* paidStartPlacement = "ad_rewarded_premium_level";
static constexpr float heightWithoutRoomSize = 800;

static bool IsEnergyAvailable() { return game::GameManager::Instance()->EnergyController().IsEnergyAvailable(); }

void StartLevelWindow::Initialize(std::function<void()> startAction, std::function<void()> closeAction) {
    _startButton->Clicked.Add(this, startAction);
    _closeButton->Clicked.Add(this, std::move(closeAction));
    _paidStartButton->Initialize(paidStartPlacement, paidStartPlacement);
    // The start action is copied into this handler as well as into the plain button's, since both
    // buttons lead to the same start.
    _paidStartButton->UseCompleted.Add(this, [this, startAction](auto&, auto&, bool isPaid) {
        if (!isPaid) return;
        // The start can still fail for lack of energy, and the player must not pay twice. The level's start counts one
        // free sorting level down.
        if (_isSorting)
            game::GameSaveData::Instance()->FreeSortingLevelsNumber =
                std::max(GameSettings::Instance().PaidSortingLevelRecharge, 0) + 1;
        // The plain button replaces the pay button before the start is tried, so it is there for
        // another attempt if the start fails.
        ShowStartButton(false);
        startAction();
    });
    if (GameSettings::Instance().EnableQualityStars) RectTransform().SetHeight(heightWithoutRoomSize);
    Owner().SetActive(false);
}

// The canvas group's flag doubles as the window's open state: StartLevelControl reads it to ignore
// late starts and to report its window only while it can be used.
bool StartLevelWindow::IsInteractable() const { return _windowRoot->IsInteractable(); }
engine::RectTransform& StartLevelWindow::RectTransform() const { return engine::RectOf(*_windowRoot); }

void StartLevelWindow::Show(const Order& order) {
    const GameSettings& settings = GameSettings::Instance();
    // Stops a closing animation or the endless bounce from an earlier showing, which would work
    // against the new tweens on the same transforms.
    engine::Tweens::Kill(this);
    Owner().SetActive(true);
    _windowRoot->SetInteractable(false);
    _isSorting = order.IsSorting();
    Fill(order);
    // Sorting orders need payment only once the free ones are used up. An unfinished order gets
    // the plain button whatever its kind.
    const bool isPaid = order.IsVip() || (_isSorting && !settings.IsSortingLevelFree());
    engine::Transform& start = ShowStartButton(isPaid && !order.IsUnfinished());

    // The five elements take steps 2 to 6, which leaves step at 7 for the close button. That one
    // finishes last, so its completion marks the card as open.
    int step = 2;
    for (engine::Transform* element :
         {&_roomName->GetTransform(), _roomSizeRoot.Get(), _rewardIcon.Get(), _rewardRoot.Get(), &start})
        PopInCard::ShowElement(*element, step++, this);
    PopInCard::ShowElement(_closeButton->GetTransform(), step, this).OnComplete(this, &StartLevelWindow::OnOpened);
    PopInCard::Show(*_windowRoot, this);

    if (!game::GameSaveData::Instance()->Tutorials().TapToStart) return;
    game::TutorialController& tutorials = game::TutorialController::Current();
    tutorials.HideAll();
    // Matches the end of the close button's tween. With an element time of 0.3 and a delay of 0.1
    // it is 0.3 + 7 * 0.1 = 1.0, so the tutorial is given a delay of 2.0.
    const float openingTime = settings.OpenElementTime + static_cast<float>(step) * settings.OpenElementDelay;
    tutorials.ClickTutorial().ShowBindedToUiObject(start, {0, -40, 0}, openingTime + 1);
}

void StartLevelWindow::Fill(const Order& order) {
    const GameSettings& settings = GameSettings::Instance();
    const game::LevelSettings& level = *order.Level();
    const bool isUnfinished = order.IsUnfinished();
    const bool costsEnergy = IsEnergyAvailable() && !order.IsVip() && !isUnfinished;
    // The button is still hidden when the last order shown had to be paid for.
    _startButton->Owner().Below<ui::LocalizedTextModule>(true)->SetKey(isUnfinished ? "continue_key"
                                                                                    : "order_start_key");
    _energyIcon->SetActive(costsEnergy);
    // A price of 1 is shown by the icon alone; the number appears from 2 upwards.
    _energyPrice->Owner().SetActive(costsEnergy && order.OrderPrice > 1);
    _energyPrice->SetValue(engine::Fill("{0}", {order.OrderPrice}));
    _rewardAmount->SetValue(engine::Fill("{0}", {settings.GetLevelReward(level.Size).Gems}));
    _customerName->SetKey(order.Customer().NameKey(), true);
    _roomName->SetKey(level.Name, true);

    _roomSizeRoot->Owner().SetActive(!settings.EnableQualityStars);
    int size = level.Size;
    // Lights the first icons up to the level's size: with size 2 and three icons, the tests see 2,
    // 1 and 0, giving on, on, off.
    for (const auto& icon : _roomSizeIcons) icon->SetActive(size-- > 0);
}

engine::Transform& StartLevelWindow::ShowStartButton(bool isPaid) {
    _paidStartButton->Owner().SetActive(isPaid);
    _startButton->Owner().SetActive(!isPaid);
    return isPaid ? _paidStartButton->GetTransform() : _startButton->GetTransform();
}

void StartLevelWindow::OnOpened() {
    _windowRoot->SetInteractable(true);
    // The bounce never ends by itself, so it needs the window's id for Hide and the next Show to
    // stop it.
    ui::TweenExtensions::BounceInfinite(_startButton->GetTransform(), 0.05f, 0.3f).SetUnscaled().SetId(this);
}

engine::Tween StartLevelWindow::Hide(bool isStarting) {
    _windowRoot->SetInteractable(false);
    engine::Tweens::Kill(this);
    // The reference writes straight into the save data. A start ends the tutorial for good, while
    // a cancel leaves it pending for the next showing.
    if (bool& isTutorialPending = game::GameSaveData::Instance()->Tutorials().TapToStart; isTutorialPending) {
        isTutorialPending = !isStarting;
        game::TutorialController::Current().HideAll();
    }
    return PopInCard::Hide(*_windowRoot, this);
}

void StartLevelWindow::OnDestroy() { engine::Tweens::Kill(this); }

REGISTER_TYPE(StartLevelWindow)

}  // namespace city
