#pragma once

#include "engine/ui/Button.h"
#include "ui/screens/UIScreen.h"

namespace game {

/// The shops have opened, but their goods are still on the way.
template <class TScreen>
class EmptyStoreScreen : public ui::UIScreen<TScreen> {
public:
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override {
        args.Hold();
        this->Close();
    }

protected:
    void OnLoaded() override {
        _closeButton->Clicked.Add(this, [this] { this->Close(); });
        ui::UIScreen<TScreen>::OnLoaded();
    }

private:
    engine::Ref<engine::Button> _closeButton;

    FIELDS(EmptyStoreScreen, _closeButton)
};

class StoreScreen final : public EmptyStoreScreen<StoreScreen> {};
/// Subscriptions.
class VipStoreScreen final : public EmptyStoreScreen<VipStoreScreen> {};
/// Tickets for watched adverts.
class TicketsRewardScreen final : public EmptyStoreScreen<TicketsRewardScreen> {};

}  // namespace game
