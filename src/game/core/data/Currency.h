#pragma once

#include "engine/data/EnumNames.h"

namespace game {

/// What the player earns and spends. The value is the index of the amount in the save.
enum class Currency { Gems, Stars, Tickets, Energy };
ENUM_NAMES(Currency, Gems, Stars, Tickets, Energy)

}  // namespace game
