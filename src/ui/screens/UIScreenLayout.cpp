/*
 * Keeps the open screens in one static list and derives sorting order, camera distance and
 * back-button priority from it. Adding and removing a screen also updates its back-button handler,
 * if the input service exists.
 */
#include "ui/screens/UIScreenLayout.h"

#include "engine/core/StaticState.h"
#include "ui/screens/BaseUIScreen.h"
#include "ui/services/UserInputService.h"

#include <algorithm>

namespace ui {

static engine::StaticState<UIScreenConfig> config;
static engine::StaticState<std::vector<BaseUIScreen*>> screens;

UIScreenConfig& UIScreenLayout::Config() { return *config; }
std::vector<BaseUIScreen*> UIScreenLayout::Screens() { return *screens; }
int UIScreenLayout::Count() { return static_cast<int>(screens->size()); }

int UIScreenLayout::GetMaxOrder() {
    const auto highest = std::ranges::max_element(*screens, {}, &BaseUIScreen::Order);
    return highest == screens->end() ? config->Order : (*highest)->Order();
}

void UIScreenLayout::AddScreen(BaseUIScreen& screen) {
    // Read before the screen joins the list, so its own order doesn't count. With the default
    // config the first screen gets order 1 at distance 900, the second order 2 at 890.
    const int below = GetMaxOrder();
    screen.SetOrder(below + 1);
    screen.SetPlaneDistance(config->PlaneDistance +
                            config->PlaneDistanceStep * static_cast<float>(below - config->Order));
    screens->push_back(&screen);
    if (auto* input = UserInputService::Instance()) input->AddBackButtonHandler(screen);
}

void UIScreenLayout::RemoveScreen(BaseUIScreen& screen) {
    std::erase(*screens, &screen);
    if (auto* input = UserInputService::Instance()) input->RemoveBackButtonHandler(screen);
}

void UIScreenLayout::SendToBack(BaseUIScreen& screen) {
    // The partition is stable, so the other screens keep their order among themselves.
    std::ranges::stable_partition(*screens, [&](const BaseUIScreen* one) { return one == &screen; });
    auto* input = UserInputService::Instance();
    int order = config->Order;
    for (BaseUIScreen* one : *screens) {
        one->SetOrder(++order);
        if (!input || one == &screen) continue;
        // Adding the others again from lowest to topmost puts their handlers after that of the
        // screen sent back, which stays where it is.
        input->RemoveBackButtonHandler(*one);
        input->AddBackButtonHandler(*one);
    }
}

}  // namespace ui
