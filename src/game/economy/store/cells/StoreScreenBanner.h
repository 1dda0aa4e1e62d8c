#pragma once

#include "engine/core/Event.h"
#include "game/economy/data/IAPStoreSettings.h"
#include "game/economy/store/cells/StoreScreenCell.h"

namespace engine {
class Text;
}

namespace game {

/// Base of the wide cells, which stand alone in a row and give tickets. Each is initialized only once.
class StoreScreenBanner : public StoreScreenCell {
public:
    bool IsInitialized() const { return _isInitialized; }
    /// Pops the cell in.
    void Show(float duration, float delay);
    void UpdatePurchaseState() override {}

protected:
    void InitializeOnce(const std::string& productId, int tickets, bool showsPlus);

private:
    engine::Ref<engine::Text> _amountText;
    bool _isInitialized = false;

    FIELDS(StoreScreenBanner, _amountText)
};

/// A single ticket pack.
class StoreScreenTicketPack final : public StoreScreenBanner {
public:
    void Initialize(const StorePackSettings& settings) {
        InitializeOnce(settings.ProductId, settings.Reward.Amount, true);
    }
};

/// Sells the removal of ads. Its tickets are given once per save.
class StoreScreenNoAdsPack final : public StoreScreenBanner {
public:
    engine::Event<> CompleteStoreNoAdsPack;

    /// In the store the tickets read "+30", elsewhere "30".
    void Initialize(bool isStore);

private:
    void OnPaid(const std::string& productId) override;
};

}  // namespace game
