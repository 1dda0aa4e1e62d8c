#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Routine.h"
#include "framework/device/AdsService.h"
#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <string>

namespace ui {

/// Makes a button show a rewarded video. The button is interactable while a video is available; the handlers of the
/// result grant the reward.
class RewardedVideoButtonModule : public ComponentModule<ZephraButton> {
public:
    static constexpr bool OnePerObject = true;

    engine::Event<RewardedVideoButtonModule&> AdsImpressionStarting;
    /// Raised even if the button's screen is gone by then. To grant a reward in any case, add a handler without an
    /// owner.
    engine::Event<const framework::AdsImpressionResult&> AdImpressionCompleted;

    ZephraButton* Button() const { return MainComponent(); }
    bool IsAdsAvailable() const { return _isAdsAvailable; }  ///< unused
    const std::string& AdsPlacement() const { return _adsPlacement; }
    void SetAdsPlacement(std::string placement);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Routine UpdateStatus();
    void StartStatusUpdater();
    void StopStatusUpdater();
    void UpdateView();
    void OnButtonClicked();

    engine::Ref<engine::SceneObject> _adsLoadingView;
    engine::Ref<engine::SceneObject> _adsReadyView;
    std::string _adsPlacement;
    bool _isAdsAvailable = false;
    engine::RoutineHandle _statusUpdater;

    FIELDS(RewardedVideoButtonModule, _adsLoadingView, _adsReadyView, _adsPlacement)
};

}  // namespace ui
