/*
 * While the button is enabled, a routine asks the ads service every half second of real time
 * whether a video is ready, and UpdateView passes changes on to the button and its two views. A
 * click stops this polling, announces the impression and shows the video. The result callback
 * starts polling again, reports the result and saves after a watched video.
 */
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

#include "engine/data/Types.h"
#include "framework/storage/ZephraGameSaveData.h"

namespace ui {

using framework::AdsService;

REGISTER_TYPE(RewardedVideoButtonModule)
REGISTER_ALIAS("RewardedVideoZephraButtonModule", RewardedVideoButtonModule)

void RewardedVideoButtonModule::OnEnable() {
    ComponentModule::OnEnable();
    if (!Button()) return;
    Button()->Clicked.Add(this, &RewardedVideoButtonModule::OnButtonClicked);
    StartStatusUpdater();
    // The routine refreshes the view only when availability changes, so the first state is shown
    // here.
    UpdateView();
}

void RewardedVideoButtonModule::OnDisable() {
    if (Button()) Button()->Clicked.Remove(this, &RewardedVideoButtonModule::OnButtonClicked);
    StopStatusUpdater();
}

void RewardedVideoButtonModule::SetAdsPlacement(std::string placement) {
    if (placement == _adsPlacement) return;
    _adsPlacement = std::move(placement);
    // An empty handle means that nothing is polling; the next start will use the new placement
    // anyway. Otherwise the restart checks it without waiting out the current pause.
    if (!_statusUpdater) return;
    StopStatusUpdater();
    StartStatusUpdater();
}

void RewardedVideoButtonModule::StartStatusUpdater() {
    if (!_statusUpdater && IsWorking()) _statusUpdater = StartRoutine(this, UpdateStatus());
}
void RewardedVideoButtonModule::StopStatusUpdater() {
    StopRoutine(_statusUpdater);
    // StartStatusUpdater starts nothing while a handle is held, so it must be emptied here.
    _statusUpdater = {};
}

engine::Routine RewardedVideoButtonModule::UpdateStatus() {
    while (true) {
        auto* ads = AdsService::Instance();
        const bool isAvailable = ads && ads->IsRewardedVideoAvailable(_adsPlacement);
        // exchange stores the new answer and returns the old one.
        if (std::exchange(_isAdsAvailable, isAvailable) != isAvailable) UpdateView();
        co_yield engine::RealSeconds{0.5f};
    }
}

void RewardedVideoButtonModule::UpdateView() {
    Button()->SetInteractable(_isAdsAvailable);
    if (_adsReadyView) _adsReadyView->SetActive(_isAdsAvailable);
    if (_adsLoadingView) _adsLoadingView->SetActive(!_isAdsAvailable);
}

void RewardedVideoButtonModule::OnButtonClicked() {
    auto* ads = AdsService::Instance();
    if (!_isAdsAvailable || !ads) return;
    StopStatusUpdater();
    AdsImpressionStarting(*this);
    auto completed = [module = engine::Ref(this), report = AdImpressionCompleted.Share()](const auto& result) {
        if (module) module->StartStatusUpdater();
        // Handlers grant the reward in this call, so the save has to follow it.
        report(result);
        // A watched video can't be given back: its reward must outlive a game that is killed.
        if (result.IsWatched) framework::ZephraGameSaveData::SaveInBackground("saving a video's reward");
    };
    ads->ShowRewardedVideo(_adsPlacement, completed);
}

}  // namespace ui
