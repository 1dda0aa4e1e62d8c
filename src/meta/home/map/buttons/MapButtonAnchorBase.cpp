/*
 * Registers MapButtonAnchorBase, which hands its button template to the base class.
 */
#include "meta/home/map/buttons/MapButtonAnchorBase.h"

#include "engine/data/Types.h"

namespace home {

REGISTER_TYPE(MapButtonAnchorBase)

}  // namespace home
