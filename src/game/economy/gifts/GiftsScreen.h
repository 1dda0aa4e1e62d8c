#pragma once

#include "ui/screens/UIScreen.h"

#include <memory>

namespace engine {
class Button;
}
namespace events {
struct SpecialEventReward;
}

namespace game {

struct GiftsScreenInput {
    int FreeItemsCount = 1;
    std::shared_ptr<const events::SpecialEventReward> ConcreteReward;  ///< none: any items
};

/// Where the player unpacks items that he doesn't have yet. They are still being wrapped: the screen can be left, and
/// that is all.
class GiftsScreen final : public ui::UIScreen<GiftsScreen, GiftsScreenInput> {
public:
    /// There are enough items left to choose from.
    static bool IsAvailable();
    void OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) override;

protected:
    void OnLoaded() override;

private:
    engine::Ref<engine::Button> _closeButton;

    FIELDS(GiftsScreen, _closeButton)
};

}  // namespace game
