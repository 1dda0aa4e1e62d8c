#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/controls/ButtonContainerBase.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

namespace game {

/// Pays the bonus with a rewarded video. Reports one offer to analytics each time it becomes the shown container.
class AdsButtonContainer final : public ButtonContainerBase {
public:
    void Initialize(const ComplexButtonConfig& config) override;
    void UpdatePriority(bool callback) override;
    void SetActive(bool active) override;

protected:
    void Awake() override;

private:
    void TrackAnalyticsEvent();

    engine::Ref<ui::RewardedVideoButtonModule> _button;
    bool _isActive = false;
    bool _isAnalyticsEventTracked = false;

    FIELDS(AdsButtonContainer, _button)
};

}  // namespace game
