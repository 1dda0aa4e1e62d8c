/*
 * Holds stateless display helpers for event views: sizing pictures, filling reward cells,
 * inserting text arguments and formatting countdowns. ShowCountdown measures the time left against
 * the UTC clock and leaves the wording to FormatCountdown.
 */
#include "meta/events/EventViews.h"

#include "engine/text/Culture.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "meta/city/characters/CharactersLibrary.h"
#include "meta/city/characters/PredefinedCustomerController.h"

#include <algorithm>
#include <utility>

namespace events {

void EventViews::ShowAtNativeSize(engine::Image& image, engine::Sprite* sprite) {
    image.SetSprite(sprite);
    if (!sprite) return;
    // The preferred sizes are read after the sprite is set, so that they belong to the new
    // picture. A null sprite leaves the old size alone.
    engine::RectOf(image).SetSize(
        {image.Sizes(engine::LayoutAxis::Horizontal).Preferred, image.Sizes(engine::LayoutAxis::Vertical).Preferred});
}

bool EventViews::ShowRewardItem(game::GiftsScreenItem& cell, const SpecialEventReward& reward) {
    // Cleared before the lookup, so a failed one can't leave the previous reward on display.
    for (game::Stuff* shown : cell.Owner().InChildren<game::Stuff>(true)) engine::Destroy(&shown->Owner());
    engine::Guid guid;
    if (!engine::Guid::TryParse(reward.RewardGuidText, guid)) return false;
    const game::Stuff* item = game::ItemsLibrary::Instance().GetStuff(guid);
    if (item) cell.Initialize(*item);
    return item != nullptr;
}

engine::Sprite* EventViews::HostIcon(const SpecialEventLocation& location) {
    const city::PredefinedCustomerController& host =
        city::CharactersLibrary::Instance().GetPredefinedCustomer(location.CharacterId());
    return host.Icon();
}

void EventViews::SetArgument(ui::LocalizedTextModule& text, std::string argument) {
    // The formatter owns its argument, since it can be called again long after this function has
    // returned.
    text.SetFormatter([argument = std::move(argument)](const engine::Culture&, const std::string& format) {
        return engine::Fill(format, {argument});
    });
    text.UpdateView(true);
}

std::string EventViews::FormatCountdown(engine::TimeSpan left) {
    // With 4 minutes and 4.3 seconds left this gives 04:05. The lower bound holds a time long past
    // at 00:00 instead of letting it go negative.
    const engine::TimeSpan shown = std::max(left + engine::TimeSpan::FromSeconds(1), engine::TimeSpan());
    const auto field = [](int value) { return engine::Culture::Invariant().Padded(value, 2); };
    return (shown.Hours() < 1 ? "" : field(shown.Hours()) + ":") + field(shown.Minutes()) + ":" +
           field(shown.Seconds());
}

void EventViews::ShowCountdown(engine::Text& text, engine::DateTime unlockTime) {
    text.SetValue(FormatCountdown(unlockTime - engine::Clock::UtcNow()));
}

}  // namespace events
