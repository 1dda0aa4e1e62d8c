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

/// When the game opens a shop by itself. One that is open already stays as it is.
namespace StorePrompts {

void ShowStoreScreen();
void ShowVipStoreScreen();
void ShowTicketsRewardScreen();

// At the start of a level. Each level has its offers once, if the settings want any there.
void ShowNoAdsPackScreenAtLevel(int level);
void ShowVipStoreScreenAtLevel(int level);

}  // namespace StorePrompts
}  // namespace game
