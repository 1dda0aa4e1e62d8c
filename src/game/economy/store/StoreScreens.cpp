/*
 * Registers the store, subscription and ticket reward screens as types.
 */
#include "game/economy/store/StoreScreens.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(StoreScreen)
REGISTER_TYPE(VipStoreScreen)
REGISTER_TYPE(TicketsRewardScreen)

}  // namespace game
