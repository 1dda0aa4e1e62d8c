/*
 * Moves a button through states: Update polls the store during Loading, OnProductDataLoaded turns
 * that into Ready or Complete, a click starts Purchasing, and the result leads to Complete or back
 * to Loading. Each change goes through SetState, which also picks the visible content and whether
 * the button can be pressed.
 */
#include "game/economy/purchases/PurchaseProductButtonModule.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/economy/purchases/IapService.h"

namespace game {

REGISTER_TYPE(PurchaseProductButtonModule)

void PurchaseProductButtonModule::Start() {
    if (Button()) Button()->Clicked.Add(this, &PurchaseProductButtonModule::OnClicked);
    // Forced because an empty product id turns Loading into None, which is already the initial
    // state; without it the contents and the button would not be updated.
    SetState(State::Loading, true);
}

void PurchaseProductButtonModule::Update() {
    if (_state == State::Loading && IsProductAvailable())
        OnProductDataLoaded(*IapService::Instance().GetProduct(_productId));
}

bool PurchaseProductButtonModule::IsProductAvailable() const {
    return IapService::Instance().IsProductAvailable(_productId);
}

void PurchaseProductButtonModule::SetProductId(const std::string& productId) {
    if (productId == _productId) return;
    _productId = productId;
    // A running purchase keeps its state, and its result moves the button on.
    if (_state != State::Purchasing) SetState(State::Loading);
}

void PurchaseProductButtonModule::SetState(State state, bool force) {
    if (_productId.empty()) state = State::None;
    if (!force && state == _state) return;
    _state = state;

    const auto show = [this](const engine::Ref<engine::SceneObject>& content, const std::string& field, bool shown) {
        if (content)
            content->SetActive(shown);
        else
            engine::Log::Error("Missing reference to object " + field, this);
    };
    TryAssignMainComponent();
    if (Button()) Button()->SetInteractable(state == State::Ready);
    show(_loadingStateContent, "_loadingStateContent", state != State::Ready && state != State::Complete);
    show(_readyStateContent, "_readyStateContent", state == State::Ready);
    show(_completeStateContent, "_completeStateContent", state == State::Complete);
    OnStateChanged(state);
}

void PurchaseProductButtonModule::OnProductDataLoaded(const engine::Product& product) {
    SetState(IapService::Instance().IsProductPurchased(product.Id) ? State::Complete : State::Ready);
    if (_price) {
        _price->SetValue(product.PriceText);
        _price->Owner().SetActive(_showPrice);
    }
    ProductDataLoaded(product);
}

void PurchaseProductButtonModule::OnClicked() {
    if (_state != State::Ready) return;
    // Set before the request, so that a result delivered during the call isn't overwritten by
    // Purchasing.
    SetState(State::Purchasing);
    IapService::Instance().PurchaseProduct(
        {.Alerts = _alerts, .ProductId = _productId, .Owner = this, .Callback = [this](const auto& result) {
             OnPurchaseComplete(result);
         }});
}

void PurchaseProductButtonModule::OnPurchaseComplete(const PurchaseProductResult& result) {
    // Consumables, failures and deferred purchases go back to Loading, so the next Update that
    // finds the product available reads its data afresh.
    SetState(result.IsSucceeded() && !result.IsConsumable() ? State::Complete : State::Loading);
    PurchaseCompleted(*this, result);
    PurchaseComplete(result);
}

}  // namespace game
