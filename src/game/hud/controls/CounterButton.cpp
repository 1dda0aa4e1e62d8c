/*
 * Asks `CanOpenStore` again at each tap and every frame, so the tap and the plus sign follow the
 * same rule without any event.
 */
#include "game/hud/controls/CounterButton.h"

#include "engine/data/Types.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/store/StoreRules.h"

namespace game {

void CounterButton::Awake() {
    if (!_clickButton) return;
    _clickButton->Clicked.Add(this, [] {
        if (CanOpenStore()) GameManager::ShowStoreScreen();
    });
}

void CounterButton::Update() {
    if (_plusSign) _plusSign->SetActive(CanOpenStore());
}

REGISTER_TYPE(CounterButton)

}  // namespace game
