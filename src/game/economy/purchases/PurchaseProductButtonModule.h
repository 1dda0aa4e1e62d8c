#pragma once

#include "engine/core/Event.h"
#include "game/economy/purchases/PurchaseOptions.h"
#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <string>

namespace engine {
class Text;
}

namespace game {

/// Makes a button buy one product. It waits until the store knows the product, then shows the store's price. The
/// listeners of `PurchaseCompleted` grant the goods.
class PurchaseProductButtonModule : public ui::ComponentModule<ui::ZephraButton> {
public:
    static constexpr bool OnePerObject = true;

    enum class State {
        None,     ///< no product is set
        Loading,  ///< waiting for the store's product data
        Ready,
        Purchasing,
        Complete  ///< an owned non-consumable
    };

    engine::Event<State> StateChanged;
    engine::Event<const engine::Product&> ProductDataLoaded;
    /// Raised for every outcome, before `PurchaseComplete`.
    engine::Event<PurchaseProductButtonModule&, const PurchaseProductResult&> PurchaseCompleted;
    engine::Event<const PurchaseProductResult&> PurchaseComplete;

    ui::ZephraButton* Button() const { return MainComponent(); }
    /// `PurchaseProductOperationAlerts` flags.
    int Alerts() const { return _alerts; }            ///< unused
    void SetAlerts(int alerts) { _alerts = alerts; }  ///< unused
    const std::string& ProductId() const { return _productId; }
    void SetProductId(const std::string& productId);
    bool IsProductAvailable() const;

protected:
    void Start() override;
    void Update() override;

    virtual void OnStateChanged(State state) { StateChanged(state); }
    virtual void OnProductDataLoaded(const engine::Product& product);
    virtual void OnPurchaseComplete(const PurchaseProductResult& result);

private:
    void SetState(State state, bool force = false);
    void OnClicked();

    // One of them is shown at a time.
    engine::Ref<engine::SceneObject> _loadingStateContent;
    engine::Ref<engine::SceneObject> _readyStateContent;
    engine::Ref<engine::SceneObject> _completeStateContent;
    engine::Ref<engine::Text> _price;  ///< optional
    std::string _productId;
    bool _showPrice = true;
    int _alerts = PurchaseProductOperationAlerts::Default;

    State _state = State::None;

    FIELDS(PurchaseProductButtonModule, _loadingStateContent, _readyStateContent, _completeStateContent, _price,
           _productId, _showPrice, _alerts)
};

}  // namespace game
