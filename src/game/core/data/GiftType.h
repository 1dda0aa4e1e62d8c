#pragma once

#include "engine/data/EnumNames.h"

namespace game {

/// The kind of gift at the end of the gift progress bar.
enum class GiftType { TempGift1, TempGift2 };
ENUM_NAMES(GiftType, TempGift1, TempGift2)

/// How the result screen shows a gift: as a picture of the thing, or as a wrapped box.
enum class GiftViewType { GiftItem, GiftBox };

}  // namespace game
