#include "game/hud/controls/CounterButton.h"

#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"

namespace game {

static bool CanOpenStore() {
    const GameSaveData* save = GameSaveData::Instance();
    return save && engine::Publisher::Current().ArePurchasesEnabled() && save->HasRateAppImpressions();
}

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
