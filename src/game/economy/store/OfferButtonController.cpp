/*
 * Holds a button back until Update finds the publisher, the store and the save ready, then ties it
 * to subscription events. UpdateView asks IsOffered only once that wait is over.
 */
#include "game/economy/store/OfferButtonController.h"

#include "engine/scene/SceneObject.h"
#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/SubscriptionHandler.h"

namespace game {

void OfferButtonController::UpdateView() { _container->SetActive(_isReady && IsOffered()); }

void OfferButtonController::Update() {
    if (_isReady || !engine::Publisher::Current().IsInitialized() || !IapService::Instance().IsReady()) return;
    const GameSaveData* save = GameSaveData::Instance();
    if (!save || !save->HasRateAppImpressions()) return;
    // UpdateView needs this to show the container; it also makes later frames return early, so the
    // handlers are added once.
    _isReady = true;
    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance()) {
        subscription->SubscriptionHandlerInitialized.Add(this, [this] { UpdateView(); });
        subscription->SubscriptionStateChanged.Add(this, [this](bool) { UpdateView(); });
    }
    OnReady();
    UpdateView();
}

}  // namespace game
