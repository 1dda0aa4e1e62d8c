/*
 * Passes the video button's events on as those of a payment container and reports offers to
 * analytics. The owner's listeners hear only `UseStarting` and `UseCompleted`, where a video not
 * watched to the end counts as unpaid.
 */
#include "game/hud/controls/AdsButtonContainer.h"

#include "engine/data/Types.h"
#include "game/core/analytics/AnalyticsHelper.h"

namespace game {

constexpr int adsPriority = 5;

void AdsButtonContainer::Awake() {
    _button->AdsImpressionStarting.Add(this, [this](ui::RewardedVideoButtonModule&) { UseStarting(*this); });
    _button->AdImpressionCompleted.Add(
        this, [this](const framework::AdsImpressionResult& result) { UseCompleted(*this, result.IsWatched); });
}

void AdsButtonContainer::Initialize(const ComplexButtonConfig& config) {
    ButtonContainerBase::Initialize(config);
    _button->SetAdsPlacement(config.adsPlacement);
    // A container that is already active reports again here, now for the new placement.
    _isAnalyticsEventTracked = false;
    TrackAnalyticsEvent();
}

// The priority is constant, so there is no change to announce.
void AdsButtonContainer::UpdatePriority(bool) { SetPriority(adsPriority, false); }

void AdsButtonContainer::SetActive(bool active) {
    ButtonContainerBase::SetActive(active);
    _isActive = active;
    TrackAnalyticsEvent();
}

void AdsButtonContainer::TrackAnalyticsEvent() {
    // Hiding rearms the report: active, active, hidden, active gives two offers, not three.
    if (_isAnalyticsEventTracked) {
        _isAnalyticsEventTracked = _isActive;
    } else if (_isActive && !Config().adsPlacement.empty()) {
        _isAnalyticsEventTracked = true;
        AnalyticsHelper::TrackRewardedVideoOffer(Config().adsPlacement);
    }
}

REGISTER_TYPE(AdsButtonContainer)

}  // namespace game
