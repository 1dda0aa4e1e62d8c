#pragma once

#include "engine/assets/Asset.h"
#include "engine/images/Sprite.h"
#include "game/core/data/Currency.h"

#include <string>
#include <utility>

namespace engine {
class Transform;
}

namespace game {

/// Adds an amount to the save and lets it fly from `source` into the HUD's counter. Amounts below 1 are ignored.
void GiveCurrency(Currency currency, int amount, const engine::Transform& source, const std::string& placement);
/// Only the flight, for an amount that the save has already.
void FlyCurrency(Currency currency, int amount, const engine::Transform& source);

/// A reward that can be displayed and granted.
class IReward {
public:
    virtual ~IReward() = default;
    virtual engine::Sprite* Sprite() const = 0;
    virtual std::string Text() const = 0;
    virtual void Give(const engine::Transform& rewardSource, const std::string& rewardPlacement) const = 0;
};

template <Currency Kind>
class CurrencyReward final : public IReward {
public:
    CurrencyReward(engine::Asset<engine::Sprite> icon, int amount) : _icon(std::move(icon)), _amount(amount) {}

    int Amount() const { return _amount; }  ///< unused
    engine::Sprite* Sprite() const override { return _icon.Get(); }
    std::string Text() const override { return (Kind == Currency::Gems ? "+" : "") + std::to_string(_amount); }
    void Give(const engine::Transform& rewardSource, const std::string& rewardPlacement) const override {
        GiveCurrency(Kind, _amount, rewardSource, rewardPlacement);
    }

private:
    engine::Asset<engine::Sprite> _icon;
    int _amount;
};

using GemsReward = CurrencyReward<Currency::Gems>;
using TicketsReward = CurrencyReward<Currency::Tickets>;

}  // namespace game
