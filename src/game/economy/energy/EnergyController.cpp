/*
 * Keeps the player's energy in the save and regenerates it from a saved timestamp, not from
 * counted frames, so the time spent paused or closed is credited on the next update. `Initialize`
 * must run first: it copies the settings and starts a routine that calls `UpdateRestoreTime` each
 * frame. Regeneration and level prices both go through `ChangeEnergy`, which saves the amount,
 * raises the event and recomputes the countdown.
 */
#include "game/economy/energy/EnergyController.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/time/Clock.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/energy/EnergyScreen.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/SubscriptionHandler.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(EnergyController)

void EnergyController::Initialize() {
    const GameSettings& settings = GameSettings::Instance();
    if (!settings.IsEnergyAvailable) return;
    _isInitialized = true;
    _isSubscriptionActive = IapServiceHelper::HasAnySubsciption();
    _config = settings.EnergyConfig;

    GameSaveData& save = *GameSaveData::Instance();
    // Only a save whose clock hasn't started gets the starting amount, so initializing again
    // doesn't grant it twice.
    if (!save.IsEnergyClockStarted()) {
        save.Set(Currency::Energy, std::max(EnergyStartAmount(), 0), StartEnergyPlacement);
        save.UpdateEnergyRestoredTime();
    }
    EnergyAmountChanged(EnergyAmount(), {});
    UpdateRestoreTime();
    TryReStartEnergyUpdate();
    AvailabilityChanged(IsEnergyAvailable());

    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance()) {
        // Removing first keeps a repeated `Initialize` from subscribing twice.
        subscription->SubscriptionStateChanged.Remove(this, &EnergyController::OnSubscriptionStateChanged);
        subscription->SubscriptionStateChanged.Add(this, &EnergyController::OnSubscriptionStateChanged);
    }
}

bool EnergyController::IsEnergyAvailable() const {
    return _isInitialized && GameSettings::Instance().IsEnergyAvailable && !_isSubscriptionActive;
}

int EnergyController::EnergyAmount() const {
    const GameSaveData* save = GameSaveData::Instance();
    return save ? save->Get(Currency::Energy) : 0;
}

void EnergyController::ChangeEnergy(int amount, const EnergyUpdateOptions& options) {
    GameSaveData& save = *GameSaveData::Instance();
    const int before = EnergyAmount();
    // The subtraction is done in double so that it can't overflow an int. Above the capacity
    // nothing is missing: with a capacity of 5, a limited +3 adds 1 at 4 and 0 at 7. A negative
    // amount passes `std::min` unchanged, so the limit never cuts spending.
    const int missing = std::max(engine::ToInt(static_cast<double>(EnergyCapacity()) - before), 0);
    const int after =
        save.Change(Currency::Energy, options.limited ? std::min(amount, missing) : amount, options.placement);
    // The restore clock doesn't run while energy is full.
    if (before >= EnergyCapacity() && after < EnergyCapacity()) save.UpdateEnergyRestoredTime();
    EnergyAmountChanged(after, options);
    UpdateRestoreTime();
}

void EnergyController::TryStartLevel(int levelPrice, bool isVip, const std::function<void(bool)>& callback) {
    const bool isCharged = IsEnergyAvailable() && !isVip && levelPrice > 0;
    const bool mayStart = !isCharged || EnergyAmount() >= levelPrice;
    if (!mayStart)
        ShowEnergyScreen();
    else if (isCharged)
        ChangeEnergy(-levelPrice, {.placement = EnergySpentToStartLevelPlacement});
    // Runs after the charge, so the callback already sees the reduced amount.
    if (callback) callback(mayStart);
}

void EnergyController::ShowEnergyScreen() { EnergyScreen::ShowOnce(); }

void EnergyController::UpdateRestoreTime() {
    GameSaveData& save = *GameSaveData::Instance();
    const auto due =
        EnergyRules::Regenerate(_config, EnergyAmount(), save.EnergyRestoredTime(), engine::Clock::UtcNow());
    _restoreTime = due.RestoreTime;
    if (due.Units == 0) return;
    // The clock must move before the energy changes: `ChangeEnergy` calls this method again, and
    // with the old time the same units could be due a second time.
    save.UpdateEnergyRestoredTime(due.ClockAdvance);
    ChangeEnergy(due.Units, {.limited = true, .placement = RestoredEnergyPlacement});
}

engine::Routine EnergyController::EnergyUpdate() {
    for (;; co_yield engine::NextFrame{}) UpdateRestoreTime();
}

void EnergyController::TryReStartEnergyUpdate() {
    // Stopping first leaves at most one loop running, whichever event restarts it.
    StopEnergyUpdate();
    if (IsEnergyAvailable()) _energyUpdateRoutine = StartRoutine(this, EnergyUpdate());
}

void EnergyController::StopEnergyUpdate() { StopRoutine(_energyUpdateRoutine); }

void EnergyController::OnApplicationPause(bool paused) {
    if (!paused) TryReStartEnergyUpdate();
}

void EnergyController::OnSubscriptionStateChanged(bool active) {
    _isSubscriptionActive = active;
    AvailabilityChanged(IsEnergyAvailable());
    TryReStartEnergyUpdate();
}

}  // namespace game
