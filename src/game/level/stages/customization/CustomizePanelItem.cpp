/*
 * Drives one cell: it turns button presses into the OnSelect and OnApply events and decides which
 * button the cell shows. SetCustomizable works out whether the cell must be paid for, and
 * ShowState combines that with the selection and the subscription. The panel must therefore call
 * SetCustomizable before it selects.
 */
#include "game/level/stages/customization/CustomizePanelItem.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/level/stages/customization/ICustomizable.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <algorithm>

namespace game {

void CustomizePanelItem::Awake() {
    _bgButton->Clicked.Add(this, [this] { OnSelect(*this); });
    _selectButton->Clicked.Add(this, &CustomizePanelItem::SelectAndApply);
    _applyButton->Clicked.Add(this, [this] { OnApply(*this); });
    _adButton->UseCompleted.Add(this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) {
        // An unpaid end leaves the cell locked. Otherwise the grant is saved and the flag cleared
        // before selecting, so that ShowState no longer offers the pay button.
        if (!isPaid) return;
        GameSaveData::Instance()->SaveCustomizeRewardedWasShown(_rewardWasGrantedKey);
        _showRewardButton = false;
        SelectAndApply();
    });
}

void CustomizePanelItem::SelectAndApply() {
    // The order matters: the panel applies the variant on OnSelect and closes on OnApply.
    OnSelect(*this);
    OnApply(*this);
}

bool CustomizePanelItem::IsRewardedFor(const ICustomizable& owner) const {
    const GameSettings& settings = GameSettings::Instance();
    // Outside furniture boxes just cell 3 is rewarded. For a box, cell 2 depends on a setting for
    // the level and cell 3 on a general one, while cell 1 is free.
    if (!owner.IsFurnitureBox()) return _vIndex == 3;
    return _vIndex == 2 ? settings.IsBoxRewardedV2Enabled(owner.LevelName())
                        : _vIndex == 3 && settings.EnableBoxRewardedV3;
}

void CustomizePanelItem::SetCustomizable(const ICustomizable& owner) {
    _rewardWasGrantedKey = owner.RewardWasShownSaveKey();
    // Cell 3 uses the owner's key as it is, while cell 2 appends "_vkey2". Saved grants are found
    // by these keys, so a changed format would lock paid cells again.
    if (_vIndex != 3) _rewardWasGrantedKey += "_vkey" + std::to_string(_vIndex);
    _showRewardButton =
        IsRewardedFor(owner) && !GameSaveData::Instance()->IsCustomizeRewardedWasShown(_rewardWasGrantedKey);
    if (_showRewardButton) _adButton->Initialize(owner.RewardedPlacement(), owner.RewardedPlacement());
}

void CustomizePanelItem::ShowState(bool isSelected) {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    // A subscription frees a cell only once it is selected; until then a rewarded cell keeps its
    // pay button.
    const bool isFree = isSelected && subscription && subscription->HasAnySubscription();
    const bool asksForPay = _showRewardButton && !isFree;
    _bg->SetColor(isSelected ? _selectedColor : _defaultColor);
    // The three conditions exclude each other, so exactly one of these buttons is active.
    _adButton->Owner().SetActive(asksForPay);
    _selectButton->Owner().SetActive(!asksForPay && !isSelected);
    _applyButton->Owner().SetActive(!asksForPay && isSelected);
}

void CustomizePanelItem::Show(float duration, float delay) {
    Owner().SetActive(true);
    // Ends a tween left from an earlier opening, which would otherwise compete for the same scale.
    engine::Tweens::Kill(GetTransform());
    engine::Tweens::Scale(GetTransform(), 1, duration).From(0.0f).SetEase(engine::Ease::OutBack).SetDelay(delay);
}

void CustomizePanelItem::Clear() {
    for (engine::Transform* icon : _content->Children()) Destroy(&icon->Owner());
}

// A background of 200 by 150 gives 135, nine tenths of the shorter side.
float CustomizePanelItem::ContentSize() const { return 0.9f * std::min(_bg->Rect().Width(), _bg->Rect().Height()); }

REGISTER_TYPE(CustomizePanelItem)

}  // namespace game
