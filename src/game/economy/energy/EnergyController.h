#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "game/economy/data/EnergyConfig.h"
#include "game/economy/energy/EnergyRules.h"

#include <functional>
#include <string>

// Energy is the currency that starting a level costs.
//
// Capacity:       regeneration stops here. Bought energy may exceed it.
// Restore clock:  the moment, kept in the save, from which the next unit is counted. It also runs while the game is
//                 closed.
// Available:      energy is switched on and the player has no subscription. Otherwise all levels are free.
//
// The controller changes the save and raises events. `EnergyCounter` and `EnergyScreen` follow the events.

namespace engine {
class RectTransform;
}

namespace game {

/// Describes one change of the amount.
struct EnergyUpdateOptions {
    bool limited = false;   ///< an increase stops at the capacity
    std::string placement;  ///< the reason, for analytics
    bool dynamic = false;   ///< the HUD shows the increase as particles that fly from `source`
    engine::Ref<engine::RectTransform> source;
};

/// Regenerates energy and charges the price of levels. The game manager holds it.
class EnergyController final : public engine::Component {
public:
    static constexpr const char* StartEnergyPlacement = "starting_energy";
    static constexpr const char* RestoredEnergyPlacement = "restored_energy";
    static constexpr const char* EnergySpentToStartLevelPlacement = "start_level";

    /// Raised when `IsEnergyAvailable` may have changed.
    engine::Event<bool> AvailabilityChanged;
    /// Raised with the new amount.
    engine::Event<int, const EnergyUpdateOptions&> EnergyAmountChanged;

    /// At start-up, and again after the save was replaced. Does nothing while the settings switch energy off.
    void Initialize();
    bool IsEnergyAvailable() const;

    /// The settings as `Initialize` found them.
    const game::EnergyConfig& EnergyConfig() const { return _config; }
    int EnergyCapacity() const { return _config.energyCapacity; }
    int EnergyStartAmount() const { return _config.energyStartAmount; }
    int EnergyAmount() const;
    /// Seconds to the next unit; negative at or above the capacity.
    float RestoreTime() const { return _restoreTime; }

    void ChangeEnergy(int amount, const EnergyUpdateOptions& options = {});
    /// Charges the price, or opens the energy screen if the player lacks it. VIP levels are free. The callback hears at
    /// once whether the level may start.
    void TryStartLevel(int levelPrice, bool isVip, const std::function<void(bool)>& callback = {});
    static void ShowEnergyScreen();
    void StopEnergyUpdate();

protected:
    void OnApplicationPause(bool paused) override;

private:
    void OnSubscriptionStateChanged(bool active);
    void TryReStartEnergyUpdate();
    engine::Routine EnergyUpdate();
    void UpdateRestoreTime();

    bool _isInitialized = false;
    bool _isSubscriptionActive = false;
    engine::RoutineHandle _energyUpdateRoutine;
    game::EnergyConfig _config;
    float _restoreTime = EnergyRules::NotRestoring;
};

}  // namespace game
