#pragma once

#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

#include <ostream>
#include <string>
#include <utility>
#include <vector>

namespace game {

/// What a save holds of earned and bought things. An unopened free gift box counts as the gift in it.
struct Balance {
    int Gems = 0;
    int Stars = 0;
    int Tickets = 0;
    int Gifts = 0;

    static Balance Of(const GameSaveData& save) {
        return {save.Get(Currency::Gems), save.Get(Currency::Stars), save.Get(Currency::Tickets),
                static_cast<int>(save.CollectedStuff().size()) + save.FreeGiftBoxes};
    }
    bool operator==(const Balance&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Balance& balance) {
        return out << balance.Gems << " gems, " << balance.Stars << " stars, " << balance.Tickets << " tickets, "
                   << balance.Gifts << " gifts";
    }
};

/// Follows what the running game pays and charges, and finds what doesn't add up.
class Accounts {
public:
    /// Call it after each start of the game.
    void Open() {
        Save().CurrencyChanged.Add([this](int currency, int, int difference, const std::string& placement) {
            OnCurrencyChanged(static_cast<Currency>(currency), difference, placement);
        });
        _starsAtStart = StarsOfLevels();
        _starsPaid = 0;
        Check();
    }
    /// Call it between the touches.
    void Check() {
        if (StarsOfLevels() - _starsAtStart > _starsPaid) Faults.emplace_back("a level's stars were not paid");
        _gifts = Balance::Of(Save()).Gifts;
        _isLevelWon = Save().IsCompletedLevel(Save().LevelName) && !Save().ReusedLevels().contains(Save().LevelName);
    }
    /// Whether the player has paid something since the last call.
    bool TakeHasPaid() { return std::exchange(_hasPaid, false); }

    std::vector<std::string> Faults;

private:
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    static int StarsOfLevels() {
        const GameSettings& settings = GameSettings::Instance();
        int stars = 0;
        for (const auto* levels : {&settings.MainLevels, &settings.SortingLevels, &settings.VipLevels})
            for (const auto& level : *levels) stars += Save().GetLevelStars(level->Id);
        return stars;
    }

    void OnCurrencyChanged(Currency currency, int difference, const std::string& placement) {
        _hasPaid |= difference < 0;
        if (placement == "result" && currency == Currency::Stars) _starsPaid += difference;
        if (placement == "result" && currency == Currency::Gems && _isLevelWon && !Save().LevelReplay)
            Faults.push_back(Save().LevelName + " pays twice");
        if (placement == "ad_rewarded_gift_box" && Balance::Of(Save()).Gifts == _gifts)
            Faults.emplace_back("a paid gift box gave nothing");
    }

    bool _hasPaid = false;
    bool _isLevelWon = false;  ///< the level in play is one that was paid before
    int _gifts = 0;
    int _starsAtStart = 0;
    int _starsPaid = 0;
};

}  // namespace game
