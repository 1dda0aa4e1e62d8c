#pragma once

#include "engine/data/EnumNames.h"

namespace game {

/// What waits at the end of a gift's progress bar.
enum class GiftType { TempGift1, TempGift2 };
ENUM_NAMES(GiftType, TempGift1, TempGift2)

}  // namespace game
