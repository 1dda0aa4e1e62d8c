#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/controls/IZephraUi.h"
#include "ui/controls/values/CurrencyControl.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine
namespace ui {
class RewardedVideoButtonModule;
}

namespace game {

class ComplexButton;

/// Shows an amount of a currency, and below it a pulsing button that multiplies the amount. It only shows; its screen
/// listens to the button and pays.
class BaseRewardControl : public engine::Component, public ui::IZephraUi {
public:
    const ui::CurrencyDefinition* Currency() const { return _currency ? _currency.Get() : _currencyDefinition.Get(); }
    void SetCurrency(const ui::CurrencyDefinition& currency);
    int Reward() const { return _reward; }  ///< unused
    void SetReward(int reward);
    int RewardMultiplier() const { return _rewardMultiplier; }  ///< unused
    void SetRewardMultiplier(int multiplier);

    engine::Text& RewardText() const;
    engine::Text& RewardValueText() const;

    bool IsVisible() const { return _isVisible; }
    // In unscaled time. The button follows the amount by 0.1 seconds.
    void Show(bool animate, float duration = 0, float delay = 0);
    void Hide(bool animate, float duration = 0, float delay = 0);

    float Alpha() const override;
    void SetAlpha(float alpha) override;
    engine::Transform& GetTransform() const override { return Component::GetTransform(); }

protected:
    virtual engine::Component& MultiplyButton() const = 0;
    void Start() override { Refresh(); }

private:
    void Refresh();
    void StartPulse();

    engine::Ref<engine::CanvasGroup> _rootGroup;
    engine::Ref<engine::RectTransform> _rewardHolder;
    engine::Ref<engine::Text> _rewardText, _rewardValueText;
    // One icon and one text for each way of paying.
    std::vector<engine::Ref<engine::Image>> _rewardIcons;
    std::vector<engine::Ref<engine::Text>> _multiplierTexts, _multipliedRewardTexts;
    engine::Asset<ui::CurrencyDefinition> _currencyDefinition;
    int _rewardMultiplier = 3;

    engine::Ref<const ui::CurrencyDefinition> _currency;  ///< replaces that of the scene
    int _reward = 0;
    bool _isVisible = true;

    FIELDS(BaseRewardControl, _rootGroup, _rewardHolder, _rewardText, _rewardValueText, _rewardIcons, _multiplierTexts,
           _multipliedRewardTexts, _currencyDefinition, _rewardMultiplier)
};

/// The reward is multiplied through the pay button.
class TicketCurrencyRewardControl final : public BaseRewardControl {
public:
    ComplexButton& Button() const;

private:
    engine::Component& MultiplyButton() const override;

    engine::Ref<ComplexButton> _button;

    FIELDS(TicketCurrencyRewardControl, _button)
};

/// The reward is multiplied by a rewarded video only.
class CurrencyRewardControl final : public BaseRewardControl {
public:
    ui::RewardedVideoButtonModule& Button() const;  ///< unused

private:
    engine::Component& MultiplyButton() const override;

    engine::Ref<ui::RewardedVideoButtonModule> _button;

    FIELDS(CurrencyRewardControl, _button)
};

}  // namespace game
