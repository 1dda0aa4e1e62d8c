#pragma once

#include "ui/screens/UIScreen.h"

#include <memory>

namespace city {
class Order;
class StartLevelWindow;
}  // namespace city

namespace game {

struct VipLevelOfferInput {
    std::shared_ptr<const city::Order> Order;
};

struct VipLevelOfferOutput {
    bool VipLevelOfferAccepted = false;
};

/// Offers a VIP level on the city's start-level card, outside the city.
class VipLevelOfferScreen final : public ui::UIScreen<VipLevelOfferScreen, VipLevelOfferInput, VipLevelOfferOutput> {
public:
    void Close() override;
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override { CloseOnBackButton(args); }

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::CanvasGroup> _shade;
    engine::Ref<city::StartLevelWindow> _vipWindow;
    bool _isClosing = false;

    FIELDS(VipLevelOfferScreen, _shade, _vipWindow)
};

}  // namespace game
