#pragma once

#include "engine/images/Sprite.h"
#include "engine/time/DateTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/economy/gifts/GiftsScreenItem.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/events/location/SpecialEventLocation.h"
#include "ui/localization/LocalizedTextModule.h"

#include <string>

namespace events {

/// Small helpers that the event screens and HUD icons share.
namespace EventViews {

/// Shows the sprite at the size it was drawn in. Null hides the picture.
void ShowAtNativeSize(engine::Image& image, engine::Sprite* sprite);
/// Replaces the cell's item with the reward's. False, with an empty cell, when the catalogue lacks the item. The cell
/// has to be active and at its full size.
bool ShowRewardItem(game::GiftsScreenItem& cell, const SpecialEventReward& reward);
/// The host's portrait.
engine::Sprite* HostIcon(const SpecialEventLocation& location);
/// Puts `argument` in the place of {0}, in whichever language the text is shown.
void SetArgument(ui::LocalizedTextModule& text, std::string argument);

/// "04:05" or "03:04:05"; whole days are dropped. One second is added, so the countdown never reads zero while locked.
std::string FormatCountdown(engine::TimeSpan left);
/// The countdown to a UTC time.
void ShowCountdown(engine::Text& text, engine::DateTime unlockTime);

}  // namespace EventViews

}  // namespace events
